/*
 * Builds the routes that offer, file and show requests, one pair per type where a form exists.
 * Filing runs from the right to file, through the type's reader, to requests.file; the detail
 * route sends back what the reader made.
 */
import { refuseIf } from '../../frame/checks'
import type { Area, Company } from '../../frame/company'
import type { Reader } from './fields'
import { matters } from './matters'
import { personnel } from './personnel'
import type { Requests } from './requests'
import { applicantsOf, approversOf, asCandidate, besides, mayFile, typeOf, types, type FormCode } from './types'

/** The hub, the pickers of every form, and each type's filing and detail. */
export function forms(company: Company, requests: Requests) {
  const people = personnel(company, requests)
  // The type demands a reader for every form code, so a new form doesn't compile until it has one.
  const readers: Record<FormCode, Reader> = { ...people.readers, ...matters }
  const codes = Object.keys(readers) as FormCode[]

  const routes: Area['routes'] = {
    ...people.routes,
    'POST apv/Approval/ApvPerssion': ({ me }) =>
      Object.fromEntries(codes.map((code) => [code, { isshow: mayFile(company, me, code), type: typeOf(code).name }])),
    'GET apv/Approval/ApplyStaff': (ask) => {
      const { code } = typeOf(ask.text('apvType'))
      return applicantsOf(company, ask.me, code).map((person) => asCandidate(company, person))
    },
    'GET apv/Approval/ApproverPerson': (ask) => {
      typeOf(ask.text('ApvType'))
      const approvers = approversOf(company, company.people.get(ask.int('ApplyId')).id)
      const offered = ask.flag('oneself') ? approvers : besides(ask.me.id, approvers)
      return offered.map((person) => asCandidate(company, person))
    },
  }
  for (const modular of codes)
    routes[`POST apv/${modular}/create`] = (ask) => {
      const applicant = company.people.get(ask.int('ApplyId'))
      // includes compares by identity, so the applicant must be the very object that applicantsOf
      // lists. The check precedes the reader, which relies on the applicant.
      refuseIf([
        !mayFile(company, ask.me, modular) || !applicantsOf(company, ask.me, modular).includes(applicant),
        '没有权限',
      ])
      const details = readers[modular](ask, applicant)
      return { id: requests.file(ask.me, { ...requests.read(ask, applicant.id), modular, details }).id }
    }
  // Runs over all types and not just `codes`, so a type without a form still has a detail page.
  for (const { code } of types)
    routes[`GET apv/${code}/GetDetails`] = (ask) => {
      const { modular, applyid, createddatetime, remarks, details } = requests.take(ask)
      // An id of another type counts as missing, as its details would have the wrong shape for
      // this page.
      refuseIf([modular !== code, '数据不存在'])
      return { ...details, applyname: company.nameOf(applyid), createddatetime, remarks }
    }
  return routes
}
