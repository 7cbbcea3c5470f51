/** The first character of each letter when the browser sorts by pinyin. No syllable begins with I, U or V. */
const starts = [...'吖八嚓咑妸沷旮哈丌咔垃妈拏喔妑七呥仨他屲夕丫帀']
const letters = [...'ABCDEFGHJKLMNOPQRSTWXYZ']
/** The initials that are known already. At first these are characters that are pronounced differently as surnames. */
const known = new Map(
  '单S曾Z仇Q解X区O查Z翟Z乐Y种C覃Q召S秘B折S繁P祭Z乜N粘N钭T蔚Y澹T么Y'
    .match(/../gu)!
    .map(([name, letter]) => [name, letter]),
)
const indexLetters = [...'ABCDEFGHIJKLMNOPQRSTUVWXYZ#']

let order: Intl.Collator | undefined
function lookUp(character: string) {
  const latin = character.normalize('NFKD')[0].toUpperCase()
  if (/[A-Z]/.test(latin)) return latin
  if (!/\p{Script=Han}/u.test(character)) return '#'
  order ??= new Intl.Collator('zh-CN-u-co-pinyin')
  return letters[starts.findLastIndex((start) => order!.compare(start, character) <= 0)] ?? '#'
}
/** The first letter of a name's pinyin, or "#" if it has none. */
export function initial(name?: string) {
  const character = String.fromCodePoint(name?.trimStart().codePointAt(0) ?? 35)
  let letter = known.get(character)
  if (!letter) known.set(character, (letter = lookUp(character)))
  return letter
}
/** The first sorting by pinyin takes the browser a while. Call this while the user waits for something else. */
export const prepareInitials = () => void initial('李')

export interface LetterGroup<Row> {
  letter: string
  rows: Row[]
}
/** Groups people by their initials. Letters without people are left out. */
export function byLetter<Row extends { name: string }>(rows: Row[]): LetterGroup<Row>[] {
  const groups = new Map<string, Row[]>(indexLetters.map((letter) => [letter, []]))
  for (const row of rows) groups.get(initial(row.name))!.push(row)
  return [...groups].filter(([, group]) => group.length).map(([letter, group]) => ({ letter, rows: group }))
}
