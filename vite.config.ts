import vue from '@vitejs/plugin-vue'
import icons from 'unplugin-icons/vite'
import { defineConfig } from 'vite'

/**
 * Each page is a file of its own, and so is what only few pages need. What many share comes as one: a page is there
 * sooner than with thirty small files.
 */
const groups = [
  {
    name: 'window',
    test: /node_modules\/(@vue|vue)\/|\/src\/(App|main|app\.config|platform\/(address|device|dialogs|http|pages|storage)\.ts)|\/src\/window\/(PageStack|PageLayer|TabBar|Dialogs)|\/src\/util\/(session\/(account|session)|people\/directory|ids|pause|request)|\/src\/composables\/(useAction|usePullDown|useRecord)|\/src\/components\/\w+\/(BlankState|Guide|LineInput|NoNetwork|PageFrame|PullMark|RetryBar|TitleBar)/,
    priority: 2,
  },
  {
    name: 'controls',
    test: /\/src\/(components|composables|util|business\/document)\//,
    minShareCount: 6,
    priority: 1,
  },
]

export default defineConfig({
  plugins: [vue({ template: { transformAssetUrls: false } }), icons({ compiler: 'vue3', scale: 1 })],
  resolve: { alias: { '@': new URL('./src', import.meta.url).pathname } },
  // found at the start, so that no page makes the development server load everything again
  optimizeDeps: { entries: ['src/**/*.{ts,vue}'] },
  build: {
    // many phones in China have no newer web view
    target: ['chrome90', 'safari15'],
    modulePreload: { polyfill: false },
    rolldownOptions: { output: { codeSplitting: { groups } } },
  },
})
