import { CartesianGrid, Line, LineChart, Tooltip, XAxis, YAxis } from 'recharts';
import { textScale } from '../device/device';
import type { ChartFigures } from './chart';
import { scaleOf, tickText } from './chart-scale';
import { ChartTip } from './chart-tip';
import { useDrawingWidth } from './chart-width';

// In pixels, at the browser's normal text size.
const height = 200;
const axis = { tick: { fill: 'currentcolor' }, axisLine: false, tickLine: false } as const;

export function ChartLines({ rows, series, format }: ChartFigures) {
  const { place, width } = useDrawingWidth();
  const { max, ticks } = scaleOf(rows.flatMap(({ values }) => values));
  const tick = (value: number) => (value < 1_000 ? format(value) : tickText(value));
  return (
    <div ref={place} className="qel-chart-drawing">
      {width > 0 && (
        <LineChart
          data={rows}
          width={width}
          height={textScale() * height}
          margin={{ top: 8, right: 16, bottom: 0, left: 0 }}
          accessibilityLayer={false}
        >
          <CartesianGrid vertical={false} />
          <XAxis {...axis} dataKey="text" interval="preserveStartEnd" minTickGap={16} />
          <YAxis {...axis} domain={[0, max]} ticks={[...ticks]} tickFormatter={tick} width="auto" />
          <Tooltip
            isAnimationActive={false}
            content={({ active, activeIndex }) => (
              <ChartTip
                row={active ? rows[Number(activeIndex)] : undefined}
                series={series}
                format={format}
              />
            )}
          />
          {series.map((_, index) => (
            <Line
              key={index}
              className={`qel-chart-line-${index}`}
              dataKey={(row: ChartFigures['rows'][number]) => row.values[index]}
              dot={false}
              isAnimationActive={false}
            />
          ))}
        </LineChart>
      )}
    </div>
  );
}
