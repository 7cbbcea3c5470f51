/** "科目明细(2)": the lines of a document are numbered where there are several. */
export const numberedHeading =
  (word: string, [open, close] = '()') =>
  (index: number, count: number) =>
    count > 1 ? word + open + (index + 1) + close : word
