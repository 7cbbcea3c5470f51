import { anyoneIn } from '@/business/document/handlers'

/** What the module's `ChoiceField`s choose from, to be bound to them. */
export const models = { url: '/api/fa/AssetModel/list', params: { IsUse: true } }
export const areas = { url: '/api/fa/AssetArea/list', params: { UseState: 1 } }
export const suppliers = { url: '/api/fa/Supplier/list', what: '供应商' }

/** The same in a filter, where nothing chosen means all. */
const all = { placeholder: '全部' }
export const anyModel = { ...models, ...all }
export const anyArea = { ...areas, ...all }
export const anySupplier = { ...suppliers, ...all }
export const anyAccount = { url: '/api/fa/Account/list', ...all }
export const anyPerson = anyoneIn('FA')
