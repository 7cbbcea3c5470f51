import { FunnelChart, PieChart } from 'echarts/charts'
import { LegendComponent, TitleComponent, TooltipComponent } from 'echarts/components'
import { init, use } from 'echarts/core'
import { SVGRenderer } from 'echarts/renderers'

// Only what the app draws; the file is fetched when a chart is first shown.
use([FunnelChart, PieChart, LegendComponent, TitleComponent, TooltipComponent, SVGRenderer])

export const createChart = (box: HTMLElement) => init(box, undefined, { renderer: 'svg' })
