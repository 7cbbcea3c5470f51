/** The states of a reviewed document, as the service words them. */
export const stateColours: Record<string, 'green' | 'yellow' | 'red' | 'grey'> = {
  已审核: 'green',
  未审核: 'grey',
  已驳回: 'yellow',
  已作废: 'red',
}
