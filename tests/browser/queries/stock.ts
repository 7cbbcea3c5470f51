/**
 * Pairs stock pages with their query strings. Chinese values stand in them as plain text, not
 * percent-encoded as in the feed's records.
 */
export default {
  'pages/psi/goods/views/views': 'id=1',
  'pages/psi/goods/edit/edit': 'id=1',
  'pages/psi/goodsType/edit/edit': 'id=2',
  'pages/psi/warehouse/views/views': 'id=1',
  'pages/psi/warehouse/edit/edit': 'id=1',
  'pages/psi/InventoryAllocation/views/views': 'id=1',
  'pages/psi/InventoryCheck/views/views': 'id=1',
  'pages/psi/InventorySearch/detail/detail': 'goodid=1&type=全部',
  'pages/psi/GoodsInventorySearch/detail/detail': 'id=1&type=全部&name=杭州总仓',
  'pages/psi/InventoryWarning/views/views': 'id=13&warehouseid=1',
}
