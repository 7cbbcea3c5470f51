/** The heading of a document's line. If there are several, it has a number: "科目明细(2)". */
export const numberedHeading =
  (word: string, [open, close] = '()') =>
  (index: number, count: number) =>
    count > 1 ? word + open + (index + 1) + close : word
