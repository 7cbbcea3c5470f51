/*
 * Pins down the feed's rules on who may still act on a post, how texts are cut, how weeks are
 * written and how a poster is laid out. Posts are bare object literals cast to the feed's types,
 * so a case holds just the fields that matter to its rule. Permission is asked on behalf of user
 * 1.
 */
import { expect, test } from 'vitest'
import { weekText } from '@/business/feed/forms/reportPeriods'
import { shorten, type FeedItem } from '@/business/feed/items/item'
import { layOut } from '@/business/feed/poster/layout'
import { includesMe, type Post } from '@/business/feed/talk/post'
import { actionFields, allowcomment, allowconfirm, executeList, newComment } from '@/business/feed/talk/replying'
import { account } from '@/util/session/account'

/**
 * The spread stands last, so a case can override the defaults: id 1, work still open, no score.
 */
const executor = (own: object) => ({
  createpersonid: 1,
  createpersonname: '甲',
  isfinish: false,
  iscancel: false,
  score: 0,
  ...own,
})

// A task needs an open row of the user's own; a directive needs state 0 and the user's whole id in
// executorid, which may be a number or a comma list. So '11,1' passes and '11,21' does not.
test.each([
  [{ modular: 'task', executor: [executor({})] }, true, false],
  [{ modular: 'task', executor: [executor({ isfinish: true })], allowcomment: true }, false, true],
  [{ modular: 'task', executor: [executor({ iscancel: true }), executor({ createpersonid: 11 })] }, false, false],
  [{ modular: 'task', executor: null }, false, false],
  [{ modular: 'directive', executorid: 1, state: 0 }, true, false],
  [{ modular: 'directive', executorid: 1, state: 1 }, false, false],
  [{ modular: 'directive', executorid: '11,1', state: 0 }, true, false],
  [{ modular: 'directive', executorid: '11,21', state: 0 }, false, false],
  [{ modular: 'report', allowcomment: true }, false, true],
  [{ modular: 'share', allowcomment: true, executor: [executor({})] }, false, false],
  [{ allowcomment: true }, false, false],
])('%j: may be confirmed %s, commented %s', (post, confirms, comments) => {
  expect([allowconfirm(post as Post, 1), allowcomment(post as Post)]).toEqual([confirms, comments])
})

test('only finished work without a score is offered for scoring, and scored', () => {
  // Row one is unfinished and row three already has a score, which leaves id 2. The choice '1,2'
  // is filtered again when it is sent, so id 1 drops out.
  const rows = [executor({}), executor({ createpersonid: 2, isfinish: true }), executor({ isfinish: true, score: 1 })]
  const task = { modular: 'task', executor: rows } as Post
  expect(executeList(task)).toEqual([{ id: 2, name: '甲' }])
  // since they were chosen, the first has been scored
  expect(actionFields('comment', task, { ...newComment(), executors: '1,2' })).toMatchObject({ StaffId: ['2'] })
})

test('a list of ids holds the user only by the whole id', () => {
  // includesMe takes the user from this shared account object, so the id is set before the call.
  account.id = 1
  expect(['11,21', '11,1', '', null].map(includesMe)).toEqual([false, true, false, false])
})

test('a row is cut after 100 characters', () => {
  const row = { remarks: '字'.repeat(100), summary: '字'.repeat(101), plan: null } as unknown as FeedItem
  // The row is changed in place; exactly 100 characters stay whole, 101 become 100 and three dots,
  // and null becomes an empty text.
  shorten(row)
  expect(row).toMatchObject({ remarks: '字'.repeat(100), summary: `${'字'.repeat(100)}...`, plan: '' })
})

test('weeks run from Monday to Sunday', () => {
  // A Set merges equal texts, so one entry proves that Monday, Wednesday and Sunday give the same
  // week.
  expect(new Set(['2024-05-06', '2024-05-08', '2024-05-12'].map(weekText))).toEqual(new Set(['2024/05/06~2024/05/12']))
})

/**
 * Each character counts as wide as its font size, which makes the line breaks predictable without
 * a canvas.
 */
const poster = (detail: string) =>
  layOut({ name: '分享', time: '2026-05-12', detail }, '站', 375, (text, size) => text.length * size)

// Between 10 and 30 lines the height grows by 20 a line, from 430 to 830; one line and three share
// 415. In the last case, at twenty characters a line, the closing bracket would open the second
// line, which the final check forbids.
test.each([
  ['A&B', 1, 415],
  ['字'.repeat(200), 10, 430],
  ['行\r\n'.repeat(29) + '行', 30, 830],
  [`${'字'.repeat(18)}（字）。${'！'.repeat(30)}`, 3, 415],
])('a poster draws all of its text above its foot (%#)', (detail, count, height) => {
  const laid = poster(detail)
  // Two lines before and two after do not belong to the detail.
  const text = laid.lines.slice(2, -2)
  expect([text.length, laid.height]).toEqual([count, height])
  expect(text.map((line) => line.text).join('')).toBe(detail.replace(/\s/g, ''))
  expect(text.at(-1)!.y).toBeLessThan(laid.height - 95)
  expect(text.filter((line) => /^[）。]/.test(line.text))).toEqual([])
})
