import type { CapacitorConfig } from '@capacitor/cli'
import { loadEnv } from 'vite'

const settings = loadEnv('production', __dirname, '')

const config: CapacitorConfig = {
  appId: settings.APP_ID,
  appName: settings.VITE_APP_NAME,
  webDir: 'dist',
  zoomEnabled: false,
  ios: { scrollEnabled: false },
  // from Android 15 on, the page would else lie under the system's bars and the keyboard
  android: { adjustMarginsForEdgeToEdge: 'auto' },
  plugins: {
    Keyboard: { resizeOnFullScreen: true },
    StatusBar: { overlaysWebView: false, style: 'DARK', backgroundColor: '#28c0c6' },
    LocalNotifications: { smallIcon: 'ic_notification', iconColor: '#28c0c6' },
    // while the app is open, it notifies by itself
    PushNotifications: { presentationOptions: [] },
    LiveUpdate: {
      publicKey: settings.VITE_UPDATE_KEY,
      readyTimeout: 20_000,
      autoDeleteBundles: true,
      httpTimeout: 60_000,
    },
  },
}
export default config
