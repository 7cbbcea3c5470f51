import { FunnelChart, PieChart } from 'echarts/charts'
import { LegendComponent, TitleComponent, TooltipComponent } from 'echarts/components'
import { init, use } from 'echarts/core'
import { SVGRenderer } from 'echarts/renderers'

// Only the charts that the app uses. This file is fetched when the first one is shown.
use([FunnelChart, PieChart, LegendComponent, TitleComponent, TooltipComponent, SVGRenderer])

export const createChart = (box: HTMLElement) => init(box, undefined, { renderer: 'svg' })
