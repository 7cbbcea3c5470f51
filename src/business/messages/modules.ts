import type { GlyphName } from '@/components/glyphs'
import type { RemindModule } from '@/util/remindStore'

/** The modules whose reminders have a list of their own. */
export const remindLists: { type: RemindModule; title: string; icon: GlyphName; right: string }[] = [
  { type: 'fs', title: '记账', icon: 'iconqianbi', right: '记账.value' },
  { type: 'psi', title: '进销存', icon: 'iconqiandai', right: '进销存.value' },
  { type: 'crm', title: '客户关系', icon: 'iconkehu', right: '客户关系.value' },
  { type: 'oa', title: '办公协同', icon: 'iconOA', right: '办公协同.value' },
  { type: 'hr', title: '人事', icon: 'iconhr', right: '人事.value' },
  {
    type: 'apv',
    title: '审批',
    icon: 'iconshenpi',
    right: '人事审批管理.value|财务审批管理.value|其它审批管理.value|审批.value',
  },
]
