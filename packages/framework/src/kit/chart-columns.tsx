import { Bar, BarChart, CartesianGrid, Tooltip, XAxis, YAxis } from 'recharts';
import { textScale } from '../device/device';
import type { ChartFigures } from './chart';
import { scaleOf, tickText } from './chart-scale';
import { ChartTip } from './chart-tip';
import { useDrawingWidth } from './chart-width';

// In pixels, at the browser's normal text size.
const height = 267;
/**
 * In pixels. In a narrower chart the names would overlap, so the columns are drawn as horizontal
 * bars.
 */
const leastWidth = 480;
const flatRow = 52;
const flatAxis = 30;
const axis = { tick: { fill: 'currentcolor' }, axisLine: false, tickLine: false } as const;

/**
 * A chart with two or more columns per row, side by side. It uses neither the animation nor the
 * legend of the chart library.
 */
export function ChartColumns({ rows, series, format }: ChartFigures) {
  const { place, width } = useDrawingWidth();
  const scale = textScale();
  const isFlat = width < leastWidth * scale;
  const chartHeight = isFlat ? rows.length * flatRow + flatAxis : height;
  const { max, ticks } = scaleOf(rows.flatMap(({ values }) => values));
  const values = {
    ...axis,
    type: 'number',
    domain: [0, max],
    ticks: [...ticks],
    tickFormatter: tickText,
  } as const;
  const names = { ...axis, type: 'category', dataKey: 'text', interval: 0 } as const;
  return (
    <div ref={place} className="qel-chart-drawing">
      {width > 0 && (
        <BarChart
          data={rows}
          width={width}
          height={scale * chartHeight}
          layout={isFlat ? 'vertical' : 'horizontal'}
          // The last number of a horizontal axis is centred below its end. Without room for half of
          // it, the library leaves out other numbers, too.
          margin={{ top: 8, right: isFlat ? scale * 20 : 8, bottom: 0, left: 0 }}
          barCategoryGap="14%"
          barGap="9%"
          accessibilityLayer={false}
        >
          <CartesianGrid horizontal={!isFlat} vertical={isFlat} />
          {isFlat ? (
            <XAxis {...values} interval="equidistantPreserveStart" />
          ) : (
            <XAxis {...names} />
          )}
          {isFlat ? (
            <YAxis {...names} width="auto" />
          ) : (
            <YAxis {...values} interval={0} width="auto" />
          )}
          <Tooltip
            isAnimationActive={false}
            // On a phone, the tooltip has no room beside the names.
            position={isFlat ? { x: 0 } : undefined}
            content={({ active, activeIndex }) => (
              <ChartTip
                row={active ? rows[Number(activeIndex)] : undefined}
                series={series}
                format={format}
              />
            )}
          />
          {series.map((_, index) => (
            <Bar
              key={index}
              className={`qel-chart-series-${index}`}
              dataKey={(row: ChartFigures['rows'][number]) => row.values[index]}
              isAnimationActive={false}
            />
          ))}
        </BarChart>
      )}
    </div>
  );
}
