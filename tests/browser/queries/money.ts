export default {
  'pages/fs/incomedaily/views/views': 'id=2',
  'pages/fs/incomedaily/edit/edit': 'id=2',
}
