/**
 * Pairs archive editing pages with the field they edit.
 */
export default {
  'pages/hr/archives/edit/edit': 'field=address',
  'pages/hr/archives/detailEdit/detailEdit': 'field=staffeducation&index=0',
}
