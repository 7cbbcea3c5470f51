/*
 * Checks what leaves the app: numbers to dial, mail addresses, pictures and texts to share, and
 * the contacts that come in from the address book. Calls and mails are read from `location.href`,
 * the others from the functions in `phone`, which replace the plugins.
 */
import { expect, test, vi } from 'vitest'
import { readContacts } from '@/platform/addressBook'
import { share } from '@/platform/share'
import { call, mail } from '@/platform/talk'

/**
 * Hoisted, as the mocks below are set up before the imports and refer to it.
 */
const phone = vi.hoisted(() => ({ requestPermissions: vi.fn(), getContacts: vi.fn(), share: vi.fn() }))
vi.mock('@/platform/device', () => ({ onPhone: true }))
vi.mock('@/platform/phone/filesOnPhone', () => ({ share: phone.share }))
vi.mock('@capacitor-community/contacts', () => ({ Contacts: phone }))

// Full-width digits become plain ones, and an extension follows a comma, which is a pause in
// dialling. "#" and "?" are encoded, since in an address they would begin a fragment or further
// mail fields such as bcc.
test.each([
  ['+86 138-0000-0001', 'tel:+8613800000001', call],
  ['（０５７１）８８００１１００', 'tel:057188001100', call],
  ['0571-88001100转802', 'tel:057188001100,802', call],
  ['0571-88001100 ext. 802#', 'tel:057188001100,802%23', call],
  ['li@example.com?bcc=x@example.com', 'mailto:li@example.com%3Fbcc%3Dx%40example.com', mail],
])('%s leaves as %s', (typed, address, reach) => {
  reach(typed)
  expect(location.href).toBe(address)
})

test('the address book gives first numbers without blanks, or says why it gives none', async () => {
  // Holds for one call only, so the next reading of the address book meets the answer set after
  // it.
  phone.requestPermissions.mockResolvedValueOnce({ contacts: 'prompt-with-rationale' })
  await expect(readContacts()).rejects.toThrow('获取通讯录对象失败:没有访问通讯录的权限')

  phone.requestPermissions.mockResolvedValue({ contacts: 'granted' })
  phone.getContacts.mockRejectedValueOnce(new Error('cursor closed'))
  await expect(readContacts()).rejects.toThrow('获通讯录失败')

  // Only the first number is taken, without its blank. A contact with neither name nor numbers
  // still gives a row, of empty texts.
  const phones = [{ number: '137 0000 0001' }, { number: '010 1234' }]
  phone.getContacts.mockResolvedValue({ contacts: [{ name: { display: '钱多' }, phones }, {}] })
  expect(await readContacts()).toEqual([
    { name: '钱多', mobile: '13700000001' },
    { name: '', mobile: '' },
  ])
})

test.each([
  ['image/jpeg', '分享.jpeg'],
  ['image/svg+xml', '分享.svg'],
  ['text/html', '分享.png'], // what iOS takes a download for
])('a picture of the type %s is shared as %s', async (type, name) => {
  await share({ picture: new Blob(['picture'], { type }) })
  // The ending comes from the type, without what follows a "+"; a type that is no picture gets
  // png.
  expect(phone.share.mock.lastCall![1].name).toBe(name)
})

test('a share that fails says so; giving up is no failure', async () => {
  // Used up in this order: the first share is cancelled and ends quietly, the second fails and has
  // to say why.
  phone.share.mockRejectedValueOnce(new Error('Share canceled')).mockRejectedValueOnce(new Error('no app'))
  await share({ text: '你好' })
  await expect(share({ text: '你好' })).rejects.toThrow('分享失败：no app')
})
