import type { StoredFile } from '@/util/files/file'

/** One step of an approval's flow. */
export interface FlowEntry {
  createpersonname: string
  apvstate: string
  createddatetime: string
  remarks: string
  files: StoredFile[] | null
  icon: string
}
/** An approval, as the list and the detail read it. The flags say what the viewer may do. */
export interface ApprovalRecord {
  id: number
  applyid: number
  applyname: string
  /** Who filed it, perhaps for somebody else. */
  createpersonname: string
  createddatetime: string
  /** The type's name. */
  type: string
  /** The type's code. */
  modular: string
  apvicon: string
  number: string
  state: string
  /** 1: a revocation waits for its decision; 2: it was refused. */
  isrevoke: number
  approverid: number
  approvername: string
  /** The copies' range in short, and in full. */
  sendrangestr: string
  sendrangename: string | null
  remarks: string
  files: StoredFile[] | null
  approver: FlowEntry[] | null
  /** Decide. */
  allowedit: boolean
  /** Withdraw. */
  allowrevoke: boolean
  /** Ask to revoke what was agreed. */
  successrevoke: boolean
  allowdel: boolean
  allowchangeapprover: boolean
}

/** Somebody has to decide it, or its revocation. */
export const isWaiting = ({ state, isrevoke }: ApprovalRecord) => state === '待审批' || isrevoke === 1
