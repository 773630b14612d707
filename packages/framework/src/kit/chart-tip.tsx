import type { ChartFigures } from './chart';

/** The tooltip of a chart, with the values of the row under the pointer. */
export const ChartTip = ({
  row,
  series,
  format,
}: Pick<ChartFigures, 'series' | 'format'> & { row: ChartFigures['rows'][number] | undefined }) =>
  row && (
    <dl className="qel-chart-tip">
      {series.map((name, index) => (
        <div key={index}>
          <dt data-series={index}>{name}</dt>
          <dd>{format(row.values[index]!)}</dd>
        </div>
      ))}
    </dl>
  );
