import { computed } from 'vue'
import { toast } from '@/platform/dialogs'

/** What every field takes that opens a picker. */
export interface PickerRowProps {
  label: string
  placeholder?: string
  required?: boolean
  /** Shows what was chosen, and opens nothing. */
  readonly?: boolean
  /** A toast that is shown in place of opening the picker. */
  refuse?: string | false
}

/** What such a field binds to its `FieldRow`: `<FieldRow v-bind="row" :value="shown" />`. */
export function usePickerRow(props: PickerRowProps, open: () => unknown) {
  const onClick = () => (props.refuse ? toast(props.refuse) : open())
  return computed(() => {
    const { label, placeholder, required, readonly } = props
    return { button: true, label, placeholder, required, readonly, onClick }
  })
}
