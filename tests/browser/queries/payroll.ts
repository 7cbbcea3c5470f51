/**
 * Pairs wage and payroll pages with queries; months are written as "2026-04".
 */
export default {
  'pages/hr/wage/detail/detail': 'id=100001',
  'pages/hr/staffManage/salaryBenefits/detail/detail': 'id=100001',
  'pages/hr/staffManage/salaryBenefits/payrolls/payrolls': 'id=1&month=2026-04',
  'pages/hr/staffManage/accumulationFund/payrolls/payrolls': 'id=1&month=2026-04',
}
