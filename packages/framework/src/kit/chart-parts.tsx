import { Pie, PieChart, Sector } from 'recharts';
import { textScale } from '../device/device';
import type { ChartFigures } from './chart';
import { useDrawingWidth } from './chart-width';

// In pixels, at the browser's normal text size.
const size = 200;

/**
 * A ring chart that shows the parts of a whole. The page lists their names and values beside it.
 */
export function ChartParts({ rows }: ChartFigures) {
  const { place, width } = useDrawingWidth();
  const height = textScale() * size;
  return (
    <div ref={place} className="qel-chart-drawing">
      {width > 0 && (
        <PieChart width={width} height={height} accessibilityLayer={false}>
          <Pie
            data={rows.map(({ values }) => ({ value: values[0] }))}
            dataKey="value"
            innerRadius="55%"
            outerRadius="95%"
            startAngle={90}
            endAngle={-270}
            isAnimationActive={false}
            // The parts can't take the focus, because a click on them does nothing.
            rootTabIndex={-1}
            shape={({ index, ...sector }) => <Sector {...sector} data-part={index} />}
          />
        </PieChart>
      )}
    </div>
  );
}
