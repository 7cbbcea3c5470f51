import prettier from 'eslint-config-prettier'
import vue from 'eslint-plugin-vue'
import ts from 'typescript-eslint'

/** Imports run one way, from the screens down to the phone. */
const layers = ['platform', 'util', 'composables', 'components', 'business', 'pages']
const oneWay = layers.map((layer, at) => ({
  files: [`src/${layer}/**`],
  rules: {
    'no-restricted-imports': [
      'error',
      {
        patterns: layers.slice(at + 1).map((above) => ({
          group: [`@/${above}/**`, `**/../${above}/**`],
          message: `${layer} stands below ${above}`,
        })),
      },
    ],
  },
}))

export default ts.config(
  { ignores: ['dist', 'android', 'ios'] },
  ts.configs.recommended,
  vue.configs['flat/recommended'],
  prettier,
  {
    languageOptions: { parserOptions: { parser: ts.parser } },
    rules: {
      'vue/multi-word-component-names': 'off',
      'vue/require-default-prop': 'off',
      'vue/prop-name-casing': 'off',
      'vue/no-v-html': 'error',
      '@typescript-eslint/no-unused-vars': ['error', { argsIgnorePattern: '^_', varsIgnorePattern: '^_' }],
    },
  },
  ...oneWay,
)
