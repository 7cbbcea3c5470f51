/** The first character of each letter in the browser's own pinyin order. No syllable begins with I, U or V. */
const starts = [...'吖八嚓咑妸沷旮哈丌咔垃妈拏喔妑七呥仨他屲夕丫帀']
const letters = [...'ABCDEFGHJKLMNOPQRSTWXYZ']
/** A cache of initials. It starts with the characters that are read differently as surnames. */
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
/** "A" to "Z" as the name is read, or "#". */
export function initial(name?: string) {
  const character = String.fromCodePoint(name?.trimStart().codePointAt(0) ?? 35)
  let letter = known.get(character)
  if (!letter) known.set(character, (letter = lookUp(character)))
  return letter
}
/** The browser takes a while to fetch its pinyin order: best done while something else is waited for. */
export const prepareInitials = () => void initial('李')

export interface LetterGroup<Row> {
  letter: string
  rows: Row[]
}
/** Under the letters that have any; within a letter as they came. */
export function byLetter<Row extends { name: string }>(rows: Row[]): LetterGroup<Row>[] {
  const groups = new Map<string, Row[]>(indexLetters.map((letter) => [letter, []]))
  for (const row of rows) groups.get(initial(row.name))!.push(row)
  return [...groups].filter(([, group]) => group.length).map(([letter, group]) => ({ letter, rows: group }))
}
