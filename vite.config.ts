import { fileURLToPath } from 'node:url'
import vue from '@vitejs/plugin-vue'
import icons from 'unplugin-icons/vite'
import { defineConfig } from 'vite'

/** What most lists, forms and views are made of. What these import comes with them. */
const controls = `
  useFilter useForm useSave useLeave usePagedList useBatch suggest keyOf
  FormPage LoadedView MoreMenu MenuRows ListPage ListRow SearchList InfoRow TotalsBand SummaryHead AttachmentViews
  TextField OptionField DateField PeriodField ChipsField ChoiceField StaffField TreeField SwitchField RowList
  PeriodFilter AttachmentField`

/**
 * Each page is a file of its own, and so is what only few pages need. Three files are shared: all that it takes to
 * sign in, what goes on beside the pages, and the controls. A page is there sooner with one such file than with thirty
 * small ones.
 */
const groups = [
  { name: 'window', test: /\/src\/(main\.ts|pages\/main\/|pages\/account\/login\/)/, priority: 3 },
  { name: 'launch', test: /\/src\/window\/Background/, priority: 2 },
  {
    name: 'controls',
    test: new RegExp(`/src/(components|composables|util)/(\\w+/)?(${controls.trim().split(/\s+/).join('|')})\\.`),
    priority: 1,
  },
]

export default defineConfig({
  plugins: [
    vue({ template: { transformAssetUrls: false }, features: { optionsAPI: false } }),
    icons({ compiler: 'vue3', scale: 1 }),
  ],
  resolve: { alias: { '@': fileURLToPath(new URL('./src', import.meta.url)) } },
  // found at the start, so that no page makes the development server load everything again
  optimizeDeps: { entries: ['src/**/*.{ts,vue}'] },
  build: {
    // many phones in China have no newer web view
    target: ['chrome90', 'safari15'],
    modulePreload: { polyfill: false },
    // by default the licences of the parts lie in a hidden folder, which Android's packages leave out
    license: { fileName: 'static/licenses.txt' },
    rolldownOptions: { output: { codeSplitting: { groups } } },
  },
})
