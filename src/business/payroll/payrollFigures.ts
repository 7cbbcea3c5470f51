import { getRecord, noRecord } from '@/util/request'

export type PayrollFigures = Awaited<ReturnType<typeof readFigures>>

/** A sheet's sums beside those of the month before, under the names by which its approval sends them back. */
export async function readFigures(Id: string) {
  const info = await getRecord<Record<string, number>>('/api/hr/StaffManage/SalaryBenefits/GetSalaryApproverInfo', {
    Id,
  })
  if (!info.salarybenefitsid) throw noRecord()
  return {
    SalaryBenefitsId: info.salarybenefitsid,
    Num: info.num,
    TotalPay: info.totalpay,
    FinalPaying: info.finalpaying,
    Company: info.company,
    Personal: info.personal,
    Cost: info.cost,
    LastMothNum: info.lastmothnum,
    LastMothTotalPay: info.lastmothtotalpay,
    LastMothFinalPaying: info.lastmothfinalpaying,
    LastMothCompany: info.lastmothcompany,
    LastMothCost: info.lastmothcost,
    LastMothPersonal: info.lastmothpersonal,
  }
}
