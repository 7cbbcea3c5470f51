/**
 * Pairs some general pages with their query strings.
 */
export default {
  'pages/main/main': 'isabout=true',
  'pages/news/list/list': 'type=fs&title=记账',
  'pages/search/searchDetail': 'type=address',
}
