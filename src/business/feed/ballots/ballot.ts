import { uri } from '@/platform/uri'
import { orEmpty } from '@/util/empty'
import type { Ids } from '@/util/ids'
import { ajaxawait, getQuietly, getRecord, unwrap } from '@/util/request'
import type { Faced } from '../talk/FaceGrid.vue'
import { dataOf, deletedText, type Forum, type Post, type PostReply } from '../talk/post'
import { sendFollow } from '../talk/usePostActions'

export interface VotingOption {
  id: number
  option: string
  /** Undefined if the user may not see the results. */
  count?: number
  percent?: number
  staffids: string
}
export interface BallotRecord extends Post {
  /** The question. */
  title: string
  remark: string
  /** The ballot has begun, and hasn't ended. */
  start: boolean
  endtime: string
  /** How many options one person may choose. */
  options: number
  votingoptions: VotingOption[]
  votercount: number
  sendrange: { name: string }[]
  sendrangestr: string
  voterrangestr: string
  voterresultrangestr: string
  remindlasttime: string
  praisearr: Faced[]
  praisecur: boolean
  isfollow: boolean
  followstaffid: Ids
  /**
   * Whether the user may vote now, open the voting page, see the results after voting, add options, and delete the
   * ballot.
   */
  voting: boolean
  seeviewbtn: boolean
  seeresults: boolean
  allowedit: boolean
  allowdelete: boolean
}

/** Fills in the texts and lists that the service has left empty. */
export function complete(ballot: BallotRecord) {
  const empty = {
    title: '',
    voterrangestr: '',
    voterresultrangestr: '',
    votingoptions: [],
    sendrange: [],
    praisearr: [],
  }
  return Object.assign(ballot, orEmpty(ballot, empty))
}
export const readBallot = async (id: string) => complete(await getRecord<BallotRecord>('/api/Ballot/get', { id }))
export const rangeNames = ({ sendrange }: BallotRecord) => sendrange.map(({ name }) => name).join(',')

export const ballotPage = '/pages/ballot/detail/detail'

export async function toggleFollow(ballot: BallotRecord) {
  const isfollow = !ballot.isfollow
  const followstaffid = await sendFollow(isfollow, {
    url: uri`/api/Ballot/Follow?id=${ballot.id}&isfollow=${isfollow}`,
  })
  Object.assign(ballot, { isfollow, followstaffid })
}

interface PraiseAnswer {
  count: number
  praisearr: Faced[] | null
}
export async function togglePraise(ballot: BallotRecord) {
  const praisecur = !ballot.praisecur
  const url = uri`/api/Ballot/Praise?id=${ballot.id}&praise=${praisecur}`
  const { count, praisearr } = unwrap(await ajaxawait<PraiseAnswer>({ url }))
  Object.assign(ballot, { praisecur, praisecount: count, praisearr: praisearr ?? [] })
}

export const ballotForum: Forum = {
  readReplies: async (id) => dataOf(await getQuietly<PostReply[] | null>('/api/Ballot/GetReply', { id })) ?? [],
  replyUrl: '/api/Ballot/Reply',
  confirms: false,
  presetsScore: false,
  deleteReply: (id) => ajaxawait({ url: uri`/api/Ballot/ReplyDelete?id=${id}` }),
  deletedText,
  isPraised: ({ praisecur }) => !!praisecur,
  async togglePraise(reply) {
    const praise = !reply.praisecur
    const answer = await ajaxawait<PraiseAnswer>({ url: uri`/api/Ballot/PraiseReply?id=${reply.id}&Praise=${praise}` })
    reply.praisecount = unwrap(answer).count
    reply.praisecur = praise
  },
  presetRemindUrl: '/api/ballot/remind',
  customRemindPage: '/pages/ballot/customremind/customremind',
}

/** The people who have chosen an option. Their pictures can't be tapped. */
export async function readVoters({ staffids }: VotingOption): Promise<Faced[]> {
  const url = uri`/api/Ballot/StaffDetails?ids=${staffids ?? ''}`
  const voters = dataOf(await ajaxawait<Faced[] | null>({ url, quiet: true })) ?? []
  return voters.map(({ name, face }) => ({ name, face }))
}
