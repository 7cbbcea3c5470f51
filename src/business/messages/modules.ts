import type { GlyphName } from '@/components/display/glyphs'
import type { RemindModule } from '@/util/remind/remindStore'

/** The modules whose reminders have a list of their own. */
export const remindLists: { type: RemindModule; title: string; icon: GlyphName }[] = [
  { type: 'fs', title: '记账', icon: 'iconqianbi' },
  { type: 'psi', title: '进销存', icon: 'iconqiandai' },
  { type: 'crm', title: '客户关系', icon: 'iconkehu' },
  { type: 'oa', title: '办公协同', icon: 'iconOA' },
  { type: 'hr', title: '人事', icon: 'iconhr' },
  { type: 'apv', title: '审批', icon: 'iconshenpi' },
]
