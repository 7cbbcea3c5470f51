import { readdirSync } from 'node:fs'
import prettier from 'eslint-config-prettier'
import vue from 'eslint-plugin-vue'
import ts from 'typescript-eslint'

const forbid = (files, patterns) => ({ files: [files], rules: { 'no-restricted-imports': ['error', { patterns }] } })
const foldersIn = (path) => readdirSync(new URL(path, import.meta.url))

/** Imports run one way, from the screens down to the phone. */
const layers = ['platform', 'util', 'composables', 'components', 'business', 'pages']
const layersAbove = (layer) =>
  layers.slice(layers.indexOf(layer) + 1).map((above) => ({
    group: [`@/${above}/**`, `**/../${above}/**`],
    message: `${layer} stands below ${above}`,
  }))
const oneWay = layers.map((layer) => forbid(`src/${layer}/**`, layersAbove(layer)))

/** Areas don't import each other, but for these, which the others stand on. A page may use several areas. */
const bases = ['document', 'goods', 'approval/form', 'personnel']
const appAreas = foldersIn('./src/business/')
const appAreasApart = appAreas.flatMap((area) => {
  const allowed = bases.filter((base) => !base.startsWith(area))
  /** `wayOut` is how a relative path leaves the area from there. */
  const apart = (files, wayOut) =>
    forbid(`src/business/${area}/${files}`, [
      ...layersAbove('business'),
      {
        regex: `^@/business/(?!(${allowed.join('|')})/)`,
        message: `An area imports only from itself, by a relative path, and from ${allowed.join(', ')}`,
      },
      { regex: `^${wayOut}`, message: 'What lies outside the area is imported as @/…' },
    ])
  return [apart('*', '\\.\\./'), apart('*/**', '\\.\\./\\.\\./')]
})

const serverAreas = foldersIn('./server/areas/')
const serverAreasApart = serverAreas.map((area) =>
  forbid(`server/areas/${area}/**`, [
    {
      regex: `^(\\.\\./)+(areas/)?(${serverAreas.filter((other) => other !== area).join('|')})(/|$)`,
      message: "An area reaches another through the company's tables, facts and calls",
    },
  ]),
)

/** A value enters a query only by `uri`, which escapes it: an id out of a link must not add to a request. */
const queries = [
  {
    selector:
      ':not(TaggedTemplateExpression) > TemplateLiteral > TemplateElement[tail=false][value.raw=/[?&](\\w+=)?$/]',
    message: 'Put the values into the query with uri`…`',
  },
  {
    selector: 'BinaryExpression[operator="+"] > Literal[value=/[?&](\\w+=)?$/], Property > Literal[value=/[?&]\\w+=$/]',
    message: 'Put the value into the query with uri`…?id=${id}`',
  },
  {
    selector: 'TaggedTemplateExpression[tag.name="uri"] CallExpression[callee.name="encodeURIComponent"]',
    message: 'uri`…` escapes it already',
  },
]

const londonsDay = {
  selector: 'MemberExpression[property.name="toISOString"]',
  message: "It tells London's day, which until eight in the morning is yesterday: use `today` or the `format` of dayjs",
}

/** In a template no rule knows that `confirm` answers later: without `await` it always counts as yes. */
const questions = {
  selector: ':not(AwaitExpression) > CallExpression[callee.name="confirm"]',
  message: 'Ask in the script, and await the answer',
}

/** `times` is the third argument of `route`. */
const passingRoutes = {
  selector:
    'CallExpression:matches([callee.property.name="route"][arguments.length=3], [callee.property.name=/^unroute/])',
  message: 'Use `bend`: what the app asks while Playwright removes a route can hang',
}

export default ts.config(
  { ignores: ['dist', 'android', 'ios', '.cache'] },
  ts.configs.recommended,
  vue.configs['flat/recommended'],
  prettier,
  {
    languageOptions: { parserOptions: { parser: ts.parser } },
    rules: {
      'vue/multi-word-component-names': 'off',
      'vue/require-default-prop': 'off',
      'vue/prop-name-casing': 'off',
      // a group of fields writes into the form that it is given
      'vue/no-mutating-props': ['error', { shallowOnly: true }],
      'vue/no-v-html': 'error',
      'vue/no-undef-components': 'error',
      '@typescript-eslint/no-unused-vars': ['error', { argsIgnorePattern: '^_', varsIgnorePattern: '^_' }],
    },
  },
  {
    files: ['src/**'],
    languageOptions: { parserOptions: { project: './tsconfig.lint.json', extraFileExtensions: ['.vue'] } },
    rules: {
      '@typescript-eslint/no-floating-promises': 'error',
      // a question in a condition without `await` always counts as yes
      '@typescript-eslint/no-misused-promises': ['error', { checksVoidReturn: false }],
      'no-restricted-syntax': ['error', ...queries, londonsDay],
      'vue/no-restricted-syntax': ['error', ...queries, londonsDay, questions],
    },
  },
  { files: ['tests/browser/**'], rules: { 'no-restricted-syntax': ['error', passingRoutes] } },
  ...oneWay,
  ...appAreasApart,
  ...serverAreasApart,
)
