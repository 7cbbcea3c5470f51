/** The first document of each kind still waits for its review. */
export default Object.fromEntries(
  ['sales', 'salesReturn', 'stock', 'stockReturn'].flatMap((kind) => [
    [`pages/psi/${kind}/views/views`, 'id=1'],
    [`pages/psi/${kind}/edit/edit`, 'id=1'],
  ]),
)
