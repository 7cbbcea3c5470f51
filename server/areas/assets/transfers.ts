/*
 * Moves assets between areas. Each line leaves one batch and either enters an existing batch of
 * the target area or opens a new one there. Reading a request checks both ends of every line; when
 * the transfer takes effect the destinations are checked again, the quantities are booked out, and
 * then each line is booked in or branched off. Stock and batch numbers come from the shared
 * register.
 */
import { isAsked, isKnown, refuseIf } from '../../frame/checks'
import type { Area, Ask } from '../../frame/company'
import { demoTransfers } from './demo'
import { assetDocuments, linesOf } from './documents'
import type { Deed, Line, Register } from './register'

/** `inboundid` is the batch that the assets leave. */
interface TransferLine extends Line {
  /**
   * Chooses the destination: when true, a new batch is opened under `batchnumber`; otherwise the
   * units go to the batch `inboundinid`.
   */
  isbatch: boolean
  inboundinid: number
  batchnumber: string
  /**
   * Kept and shown with the line, but it has no part in the booking, which goes by `quantity`.
   */
  fixquantity: number
}
export interface Transfer {
  areaoutid: number
  areainid: number
  lines: TransferLine[]
}

export function transfers(register: Register): Area {
  const { company, areas, intakes, batch, titleOf } = register

  // A new number must be free in the register and among the other new batches of the same
  // transfer, since none of those exist yet. An existing destination must lie in the target area
  // and hold the same model.
  function checkDestinations({ areainid, lines }: Transfer) {
    for (const line of lines) {
      if (line.isbatch) {
        const twice = lines.some((other) => other !== line && other.isbatch && other.batchnumber === line.batchnumber)
        refuseIf(
          [!line.batchnumber, '请填写新的批次号'],
          [twice || register.isTaken(line.batchnumber), `批次号${line.batchnumber}已存在`],
        )
        // A new batch has no destination to look up yet, and batch() would refuse the line.
        continue
      }
      const into = batch(line.inboundinid)
      refuseIf(
        [into.assetareaid !== areainid, `${titleOf(into.id)}不在调入区域`],
        [into.assetmodelid !== batch(line.inboundid).assetmodelid, `${titleOf(into.id)}与调出资产的型号不一致`],
      )
    }
  }
  // The app's `inboundoutid` becomes `inboundid`, so the lines fit the register's shared checks.
  // `isbatch` counts as true just for a real boolean, not for the text "true".
  function read(ask: Ask): Transfer {
    const transfer = {
      areaoutid: ask.int('areaoutid'),
      areainid: ask.int('areainid'),
      lines: linesOf<TransferLine & { inboundoutid: number }>(ask, 'detail').map((line) => ({
        inboundid: Number(line.inboundoutid),
        quantity: line.quantity,
        isbatch: line.isbatch === true,
        inboundinid: Number(line.inboundinid),
        batchnumber: String(line.batchnumber ?? '').trim(),
        fixquantity: Number(line.fixquantity),
      })),
    }
    refuseIf(
      [!isKnown(areas, transfer.areaoutid), '请选择调出区域'],
      [!isKnown(areas, transfer.areainid), '请选择调入区域'],
      [transfer.areaoutid === transfer.areainid, '调出区域与调入区域不能相同'],
    )
    // Comes before checkDestinations, which compares models and relies on the source batch being
    // known.
    register.checkLines(transfer.lines, { area: transfer.areaoutid })
    checkDestinations(transfer)
    return transfer
  }
  /** A new batch is like the one that it comes from, but nobody has paid for it a second time. */
  function branchOff({ inboundid, batchnumber, quantity }: TransferLine, assetareaid: number, deed: Deed) {
    intakes.add({
      ...batch(inboundid),
      ...{ batchnumber, number: batchnumber, quantity, assetareaid },
      ...{ source: '调拨', accounts: [], remarks: `由${deed.number}调入` },
    })
  }

  return assetDocuments<Transfer>(register, {
    ...{ entity: 'AssetAllocation', right: '资产调拨', source: '调出' },
    moves: true,
    read,
    demo: () => demoTransfers(company),
    // Moving 4 of 10 leaves 6 in the source. An existing destination gets a booking of +4. A new
    // batch gets none, because its own quantity is already 4 and a booking would make it 8.
    effect(transfer, deed) {
      checkDestinations(transfer) // a new batch's number may have been taken since
      register.handle(deed, transfer.lines, -1)
      for (const line of transfer.lines)
        if (line.isbatch) branchOff(line, transfer.areainid, deed)
        else register.handle({ ...deed, source: '调入' }, [{ ...line, inboundid: line.inboundinid }], 1)
    },
    where: ({ areaoutid, areainid }, ask) => isAsked(ask, 'areaoutid', areaoutid) && isAsked(ask, 'areainid', areainid),
    shown: ({ areaoutid, areainid, lines }) => ({
      areaoutname: areas.get(areaoutid).name,
      areainname: areas.get(areainid).name,
      detail: lines.map(({ inboundid, isbatch, ...line }, i) => {
        // Both the source batch and the line have a batch number. The source's is taken out here
        // and sent as batchoutnumber, so `batchnumber` in the row stays that of the new batch.
        const { modelname, batchnumber, ...described } = register.described(inboundid)
        return {
          ...{ id: i + 1, ...described, ...line },
          inboundoutid: inboundid,
          inboundoutname: modelname,
          batchoutnumber: batchnumber,
          isbatch: String(isbatch),
          inboundinname: isKnown(intakes, line.inboundinid) ? titleOf(line.inboundinid) : '',
        }
      }),
    }),
  })
}
