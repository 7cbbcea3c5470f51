import { getRecord, noRecord } from '@/util/request'

export type PayrollFigures = Awaited<ReturnType<typeof readFigures>>

/** The sums of a sheet and of the month before. Their names are those that the approval sends them with. */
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
