/*
 * Answers the choosers of the screens: lists of people, narrowed by what the request says, and the
 * tree of regions. The regions are built once when the module loads, while people and departments
 * are read at each request. The people routes share list, which turns a test on a person into
 * short rows with the department's name.
 */
import { areaList } from '@vant/area-data'
import type { Ask, MakeArea, Person } from '../../frame/company'
import { liesUnder } from '../../frame/tree'

const places = (list: Record<string, string>) => Object.entries(list).map(([id, name]) => ({ id: Number(id), name }))
/**
 * The codes nest by their digits: 330106 rounds down to the city 330100 with a size of 100, and
 * 330000 with a size of 10000 is the province.
 */
const under = (id: number, size: number) => Math.floor(id / size) * size
const cities = places(areaList.city_list)
const regions = {
  province: places(areaList.province_list).map((row) => ({
    ...row,
    city: cities.filter(({ id }) => under(id, 10000) === row.id),
  })),
  area: places(areaList.county_list).map((row) => ({ ...row, pid: under(row.id, 100) })),
}

/** Who may be chosen where, and the regions. */
const choosers: MakeArea = (company) => {
  const department = (id: number) => company.departments.rows.find((row) => row.id === id)?.name ?? ''
  const list = (may: (person: Person) => boolean = () => true) =>
    company.people.rows
      .filter(may)
      .map(({ id, name, departmentid }) => ({ id, name, department: department(departmentid) }))
  // Only the module CRM asks for a right; for any other moduleid everybody passes.
  const inModule = (ask: Ask) => (person: Person) =>
    ask.text('moduleid') !== 'CRM' || company.may(person, '客户关系.客户.查看')
  return {
    routes: {
      'GET Common/City': () => regions,
      'GET hr/staff/all': (ask) => list(({ id }) => ask.text('oneself') !== 'false' || id !== ask.me.id),
      // nobody is above themselves
      'GET hr/staff/SuperiorId': (ask) => list(({ id }) => id !== ask.int('id')),
      'GET hr/Staff/AllowBelonger': () => list(),
      'POST hr/Staff/GetList': (ask) => {
        const within = ({ departmentid }: Person) =>
          liesUnder(company.departments, departmentid, ask.int('departmentid'))
        return { rows: list((person) => within(person) && inModule(ask)(person)) }
      },
    },
  }
}
export default choosers
