import { Pie, PieChart, Sector } from 'recharts';
import { textScale } from '../device/device';
import type { ChartFigures } from './chart';
import { useDrawingWidth } from './chart-width';

// In pixels, where nobody has enlarged the text.
const size = 200;

/** The parts of a whole, as a ring. Their names and figures stand beside it. */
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
            // Nothing happens where somebody presses a part.
            rootTabIndex={-1}
            shape={({ index, ...sector }) => <Sector {...sector} data-part={index} />}
          />
        </PieChart>
      )}
    </div>
  );
}
