import type { ChartFigures } from './chart';

/** What a drawing says of the row under the pointer. */
export const ChartTip = ({
  row,
  series,
  format,
}: Pick<ChartFigures, 'series' | 'format'> & { row: ChartFigures['rows'][number] | undefined }) =>
  row && (
    <dl className="qel-chart-tip">
      {series.map((name, at) => (
        <div key={at}>
          <dt data-series={at}>{name}</dt>
          <dd>{format(row.values[at]!)}</dd>
        </div>
      ))}
    </dl>
  );
