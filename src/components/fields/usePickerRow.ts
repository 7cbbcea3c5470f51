import { computed } from 'vue'
import { toast } from '@/platform/dialogs'

/** The props of every field that opens a picker. */
export interface PickerRowProps {
  label: string
  placeholder?: string
  required?: boolean
  /** The field only shows its value. */
  readonly?: boolean
  /** If set, a tap shows this message and doesn't open the picker. */
  refuse?: string | false
}

/** The props of such a field's row: `<FieldRow v-bind="row" :value="shown" />`. */
export function usePickerRow(props: PickerRowProps, open: () => unknown) {
  const onClick = () => (props.refuse ? toast(props.refuse) : open())
  return computed(() => {
    const { label, placeholder, required, readonly } = props
    return { button: true, label, placeholder, required, readonly, onClick }
  })
}
