import { defineComponent, type VNode } from 'vue'

/**
 * Draws one row of a list. As each row is a component of its own, Vue draws only those again that have changed, not the
 * whole list with each further page.
 */
export default defineComponent(
  <Row>(props: { row: Row; index: number; draw: (props: { row: Row; index: number }) => unknown }) =>
    () =>
      props.draw({ row: props.row, index: props.index }) as VNode[],
  // eslint-disable-next-line vue/require-prop-types -- they are typed above
  { props: ['row', 'index', 'draw'] },
)
