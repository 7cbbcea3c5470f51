/*
 * Creates one feed and one set of ballots for the company, so the feed's route groups work on the
 * same items. A demo company gets its content before the routes are handed out. Catching up sends
 * the due reminders of both.
 */
import type { MakeArea } from '../../frame/company'
import { joined } from '../../frame/joined'
import { named } from '../../frame/lookups'
import { actions, scores } from './actions'
import { ballotRoutes, makeBallots } from './ballots'
import { seedBallots, seedFeed } from './demo'
import { makeFeed } from './items'
import { lists } from './lists'
import { publishing, remindTimes } from './publishing'

/** The work feed and the ballots. */
const area: MakeArea = (company) => {
  const feed = makeFeed(company)
  const ballots = makeBallots(company)
  if (company.demo) {
    seedFeed(feed)
    seedBallots(ballots)
  }
  return {
    ...joined(publishing(feed), lists(feed), actions(feed), ballotRoutes(ballots)),
    catchUp: () => [feed, ballots].forEach(({ talk }) => talk.sendDue()),
    lookups: { enumerations: { 'oa.Score': scores, 'oa.oaremindtime': named(Object.keys(remindTimes).join(' ')) } },
  }
}
export default area
