/*
 * Keeps the employment contracts and leads them through their states. A contract is drawn up as
 * 待签署 and becomes 已签署 when its owner signs; 已过期 isn't stored but worked out from the end date
 * whenever a state is asked for. `read` checks a sent form, and `inState` finds a contract and
 * refuses it unless it is in the state that the step needs. An expired contract can be renewed,
 * which puts it back to 待签署, or ended as 已终止.
 */
import dayjs from 'dayjs'
import { isInAskedDepartment, needOwnOr, termsOf } from '../../data/employment'
import { isAsked, refuseIf } from '../../frame/checks'
import { paged, Refusal, type Ask, type Company, type MakeArea, type Row } from '../../frame/company'
import { nameIn } from '../../frame/lookups'
import { sum } from '../../frame/records'
import { contractText, fixedTerm, templates } from './texts'

interface Contract extends Row {
  staffid: number
  typeid: number
  /** The template. */
  contractid: number
  startdate: string
  enddate: string
  worklocation: string
  contractwage: number
  /** A signed one expires by itself. */
  state: '待签署' | '已签署' | '已终止'
}
const keepers = ['人事.电子合同.查看', '人事.员工档案.查看']

/** Everybody has one, in the order of the staff ids. Two have run out, and the newest colleague hasn't signed yet. */
const demo = (company: Company) =>
  company.people.rows.slice(0, 12).map((person): Omit<Contract, 'id'> => {
    const { hired, fixedwage } = termsOf(company, person)
    const lapsed = [5, 8].includes(person.id)
    // The lapsed ones end at today's date shifted by -10 and -16. The others end on an anniversary
    // of the hiring: after 4 full years that is year 6, and the contract starts in year 3. For
    // somebody hired this year the start would fall a year before the hiring, so it is moved up to
    // that day below.
    const end = lapsed
      ? dayjs(company.today(-person.id * 2))
      : dayjs(hired).add(dayjs(company.today()).diff(hired, 'year') + 2, 'year')
    const start = end.subtract(3, 'year').format('YYYY-MM-DD')
    const contractid = person.isadmin ? 3 : person.position.includes('销售') ? 2 : 1
    return {
      ...{ staffid: person.id, typeid: templateOf(contractid).typeid, contractid, worklocation: '杭州市西湖区' },
      startdate: start < hired ? hired : start,
      enddate: end.format('YYYY-MM-DD'),
      contractwage: sum(fixedwage.map(({ amount }) => amount)),
      state: person.id === 12 ? '待签署' : '已签署',
    }
  })

/**
 * Refuses an unknown id, so callers can use the result without a check.
 */
function templateOf(id: number) {
  const template = templates.find((other) => other.id === id)
  if (!template) throw new Refusal('请选择合同')
  return template
}

/** Employment contracts: personnel draws them up, their owner signs. */
const staffContract: MakeArea = (company) => {
  const table = company.table<Contract>(company.demo ? demo(company) : [])
  // Gives 0 where other calls give the owner's staff id, as these routes have no owner to let
  // through.
  const needKeeper = (ask: Ask) => needOwnOr(company, ask, 0, ...keepers)
  // The dates compare as text, which works because they are written year first. The last day still
  // counts as in force, and contracts of other types don't run out, whatever end date they hold.
  const isOver = ({ typeid, enddate }: Pick<Contract, 'typeid' | 'enddate'>) =>
    typeid === fixedTerm && enddate < company.today()
  // Only a signed contract expires: an unsigned one past its end date stays 待签署, an ended one 已终止.
  const stateOf = (contract: Contract) => (contract.state === '已签署' && isOver(contract) ? '已过期' : contract.state)
  const typeOf = (typeid: number) => nameIn(company.lookup('categories', 32), typeid)
  const row = (contract: Contract) => ({ ...contract, type: typeOf(contract.typeid), state: stateOf(contract) })
  // Newest first. `filter` has made a new array, so `reverse` leaves the table's order alone.
  const contractsOf = (id: number) => table.rows.filter(({ staffid }) => staffid === id).reverse()

  function read(ask: Ask) {
    const [typeid, startdate, enddate] = [ask.int('TypeId'), ask.text('StartDate'), ask.text('EndDate')]
    const worklocation = ask.text('WorkLocation').trim()
    const contractwage = Number(ask.text('ContractWage'))
    // Stands apart because `templateOf` below refuses by itself while the next list is still being
    // built, and its message would come before this one.
    refuseIf([!typeOf(typeid), '请选择合同类型'])
    // The template has to belong to the chosen type. An end date equal to the start is refused for
    // a fixed term and not looked at otherwise. A wage that isn't a number gives NaN, which fails
    // `> 0` too.
    refuseIf(
      [templateOf(ask.int('ContractId')).typeid !== typeid, '请选择合同'],
      [!worklocation, '请输入工作地点'],
      [!startdate || (typeid === fixedTerm && enddate <= startdate), '合同结束日期必须晚于开始日期'],
      [!(contractwage > 0), '请输入正确的合同工资'],
    )
    return {
      typeid,
      contractid: ask.int('ContractId'),
      startdate,
      enddate,
      worklocation,
      contractwage,
      state: '待签署' as const,
    }
  }
  // Compares the worked-out state, so 已过期 can be asked for. Callers write to the contract that it
  // returns.
  function inState(ask: Ask, state: ReturnType<typeof stateOf>) {
    const contract = table.get(ask.int('id'))
    refuseIf([stateOf(contract) !== state, '合同状态已变化，不能执行该操作'])
    return contract
  }

  return {
    routes: {
      'POST HR/StaffContract/list': (ask) => {
        needKeeper(ask)
        // Copied first, since `reverse` would turn the table itself around.
        const rows = [...table.rows].reverse().flatMap((contract) => {
          const person = company.people.get(contract.staffid)
          if (!isAsked(ask, 'TypeId', contract.typeid) || !isInAskedDepartment(company, ask, person)) return []
          const departmentname = company.departments.rows.find(({ id }) => id === person.departmentid)?.name ?? ''
          return {
            id: contract.id,
            staffid: person.id,
            name: person.name,
            departmentname,
            type: typeOf(contract.typeid),
          }
        })
        return paged(rows, ask)
      },
      'GET hr/StaffContract/GetContractData': (ask) => {
        // Here `id` is that of the employee, not of a contract.
        needOwnOr(company, ask, ask.int('id'), ...keepers)
        return contractsOf(ask.int('id')).map(row)
      },
      'GET hr/StaffContract/views': (ask) => {
        // Read before the right is checked, because the contract tells who its owner is.
        const contract = table.get(ask.int('Id'))
        needOwnOr(company, ask, contract.staffid, ...keepers)
        const template = templateOf(contract.contractid)
        const content = contractText(template, {
          ...contract,
          firm: company.name,
          staff: company.nameOf(contract.staffid),
        })
        return { ...row(contract), contractname: template.name, content }
      },
      'POST hr/StaffContract/Create': (ask) => {
        needKeeper(ask)
        table.add({ ...read(ask), staffid: company.people.get(ask.int('StaffId')).id })
      },
      'POST hr/StaffContract/Edit': (ask) => {
        needKeeper(ask)
        // A renewal overwrites the expired contract under the same id. `read` sets it to 待签署, so
        // it has to be signed again.
        const contract = inState(ask, ask.flag('IsRenew') ? '已过期' : '待签署')
        const fresh = read(ask)
        // Without this, a renewed contract could be over before it is signed. Ending today is
        // still accepted.
        refuseIf([ask.flag('IsRenew') && isOver(fresh), '续签合同的结束日期不能早于今天'])
        Object.assign(contract, fresh)
      },
      'GET hr/StaffContract/SignAndEnd': (ask) => {
        const signs = ask.flag('isSign')
        // Personnel can't sign for somebody else, whatever their rights; ending a contract is
        // theirs alone.
        if (signs) refuseIf([table.get(ask.int('id')).staffid !== ask.me.id, '合同只能由本人签署'])
        else needKeeper(ask)
        inState(ask, signs ? '待签署' : '已过期').state = signs ? '已签署' : '已终止'
      },
      'POST hr/setting/ContractTemplate/List': (ask) => {
        needKeeper(ask)
        const rows = templates
          .filter(({ typeid }) => typeid === ask.int('TypeId'))
          .map(({ id, name }) => ({ id, name }))
        return paged(rows, ask)
      },
      'GET hr/setting/ContractTemplate/GetTplData': (ask) => {
        needKeeper(ask)
        return { content: contractText(templateOf(ask.int('Id')), { firm: company.name }) }
      },
      /** For the staff records: has that person a contract in force? */
      'CALL hr/Contract/IsSigned': (ask) =>
        contractsOf(ask.int('id')).some((contract) => stateOf(contract) === '已签署'),
    },
  }
}
export default staffContract
