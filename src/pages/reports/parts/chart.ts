import { toThousands } from '@/common/numbers'
import { barValue, type Target } from './reports'
import type { Amount } from '@/common/cal'

export type Bar = Record<string, Amount> & { engineeringName?: string }

/** Projects of a page of the chart. */
export const perPage = 10

/** A project's name beside its bars, in lines of four characters, and a rule below it. All are equally high. */
export function axisLabel(name: string) {
  const letters = [...name]
  if (!letters.length) return ''
  const lines = [letters.slice(0, 4), letters.slice(4, 8), letters.length > 11 ? [...letters.slice(8, 11), '...'] : letters.slice(8)]
  return [...lines.map((line) => (line.length ? `{text|${line.join('')}}` : '{emptyBox|}')), '{line|}'].join('\n')
}

/** For those that have none of their own. */
const otherColours = ['#fac858', '#ee6666', '#fc8452', '#ea7ccc', '#8a8f99']
export const barColour = ({ circleColor }: Target, index: number) => circleColor || otherColours[index % otherColours.length]!

/** How high the chart must be at least: beside each project's bars stand three lines of its name. */
export const neededHeight = (targets: readonly Target[]) => perPage * Math.max(64, 16 * targets.length + 12) + axisHeight
const axisHeight = 28

const figure = (value: number) => (value ? toThousands(value, 0) : '')

/** What is drawn. Few projects get no thicker bars than many: empty places make up for them. */
export function chartOption(rows: readonly Bar[], targets: readonly Target[]) {
  const bars: Bar[] = [...rows, ...Array.from({ length: perPage - rows.length }, () => ({}))]
  const longest = Math.max(0, ...targets.flatMap(({ prop }) => rows.map((bar) => figure(barValue(bar[prop])).length)))
  return {
    tooltip: { trigger: 'axis', axisPointer: { type: 'shadow' }, confine: true },
    // The figure of a bar that reaches the end stands behind it.
    grid: { top: 0, left: 15, right: 12 + 7 * longest, bottom: axisHeight },
    xAxis: { type: 'value', splitNumber: 3, splitLine: { show: true, lineStyle: { type: 'dashed', width: 1 } } },
    yAxis: {
      type: 'category',
      // From the top, as the list has them.
      inverse: true,
      axisTick: { show: false },
      axisLine: { show: true, lineStyle: { width: 2, opacity: 0.2 } },
      data: bars.map(({ engineeringName = '' }) => engineeringName),
      axisLabel: {
        interval: 0,
        formatter: axisLabel,
        rich: {
          text: { align: 'left', lineHeight: 18 },
          emptyBox: { height: 13, width: 1 },
          line: { height: 1, width: 50, backgroundColor: '#7a88a3' },
        },
      },
    },
    series: targets.map((target, index) => ({
      name: target.label,
      type: 'bar',
      showBackground: true,
      backgroundStyle: { color: 'rgba(180, 180, 180, 0.1)' },
      label: { show: true, position: 'right', formatter: ({ value }: { value: number }) => figure(value) },
      itemStyle: { color: barColour(target, index) },
      data: bars.map((bar) => barValue(bar[target.prop])),
    })),
  }
}
