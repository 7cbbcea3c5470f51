import vue from '@vitejs/plugin-vue'
import icons from 'unplugin-icons/vite'
import { defineConfig } from 'vite'

export default defineConfig({
  plugins: [vue({ template: { transformAssetUrls: false } }), icons({ compiler: 'vue3', scale: 1 })],
  resolve: { alias: { '@': new URL('./src', import.meta.url).pathname } },
  // found at the start, so that no page makes the development server load everything again
  optimizeDeps: { entries: ['src/**/*.{ts,vue}'] },
  build: { target: 'es2022', modulePreload: { polyfill: false } },
})
