import { defineComponent, type VNode } from 'vue'

/**
 * Draws a list's slot for one row, as a component of its own. So the row is drawn again only when something that it
 * shows has changed, and not with every further page of the list.
 */
export default defineComponent(
  <Row>(props: { row: Row; index: number; draw: (props: { row: Row; index: number }) => unknown }) =>
    () =>
      props.draw({ row: props.row, index: props.index }) as VNode[],
  // eslint-disable-next-line vue/require-prop-types -- they are typed above
  { props: ['row', 'index', 'draw'] },
)
