import { onPhone, system } from './device'
import { told } from './told'

/** Runs when a home-screen shortcut has opened the app. Only iOS has them. */
export async function onShortcut(run: (type: string) => unknown) {
  if (system !== 'ios') return
  if (!onPhone) {
    const type = told()?.shortcut
    return type && run(type)
  }
  const [{ App }, { phone }] = await Promise.all([import('@capacitor/app'), import('./phone/phonePlugin')])
  const take = async () => {
    const { type } = await phone.takeShortcut()
    if (type) run(type)
  }
  await App.addListener('appStateChange', ({ isActive }) => isActive && take())
  await take()
}
