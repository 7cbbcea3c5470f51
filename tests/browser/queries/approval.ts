import { approvalTypes } from '../../../src/business/approval/types'

/** The demo has one request of each type, in the hub's order; the attendance's appeals follow. */
const ids = [...approvalTypes.map(({ code }) => code), 'attendabnormal'].map((code, i) => [
  `pages/apv/detail/${code}/${code}`,
  `id=${i + 1}`,
])

export default {
  ...Object.fromEntries(ids),
  'pages/apv/detail/Agree/Agree': 'id=6&type=薪资调整&isrevoke=0&applyid=4',
  'pages/apv/detail/Revoke/Revoke': 'id=10&type=费用报销&applyid=1',
}
