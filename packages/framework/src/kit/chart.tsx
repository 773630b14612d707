import './chart.css';
import { type ComponentType, startTransition, useEffect, useState } from 'react';
import { afterPaint } from '../after-paint/after-paint';
import { useOwnText } from '../texts/texts';
import { Tracker } from '../tracking/tracking';
import { QelButton } from './button';
import { type KitProps, outerProps } from './kit-props';

export interface ChartRow {
  text: string;
  /** One value for each series, in the same order. */
  values: readonly number[];
}
export interface ChartFigures {
  rows: readonly ChartRow[];
  series: readonly string[];
  /** Returns the value as users read it, such as an amount of money. */
  format(value: number): string;
}

/**
 * Each kind of chart has its own script, which is loaded with the chart library when it is needed.
 */
const kinds = {
  columns: () => import('./chart-columns').then(({ ChartColumns }) => ChartColumns),
  /** Changes over time, with one row for each point in time. */
  lines: () => import('./chart-lines').then(({ ChartLines }) => ChartLines),
  /** The parts of a whole, with one row for each part and a single series. */
  parts: () => import('./chart-parts').then(({ ChartParts }) => ChartParts),
};
export type ChartKind = keyof typeof kinds;
const ready: { [K in ChartKind]?: ComponentType<ChartFigures> } = {};

/** Loads the script of a chart while its screen still waits for the data. */
export async function prepareChart(kind: ChartKind): Promise<void> {
  try {
    ready[kind] ??= await kinds[kind]();
  } catch (error) {
    // The user needs no error message, because the table shows the same values.
    Tracker.errors.log(error);
  }
}

export interface QelChartProps extends Omit<KitProps, 'children'>, ChartFigures {
  kind: ChartKind;
  /** Describes the chart for screen readers. */
  label: string;
  /**
   * True if the page already has a table with the same values and colours. The chart then has no
   * legend and no table.
   */
  isOnlyDrawing?: boolean;
}

/**
 * A chart, or a table with the same values. The table is shown until the chart is ready, or if the
 * user chooses it. Screen readers always get the table.
 */
export function QelChart({
  kind,
  label,
  isOnlyDrawing,
  autoId,
  className,
  hidden,
  ...figures
}: QelChartProps) {
  const own = useOwnText();
  const [isReady, setIsReady] = useState(false);
  const [wantsTable, setWantsTable] = useState(false);
  useEffect(() => {
    // Drawing the chart takes a moment, even if its script is loaded. As a transition, it lets the
    // browser show the table first.
    const draw = () => startTransition(() => setIsReady(true));
    void prepareChart(kind).then(afterPaint).then(draw);
  }, [kind]);
  const Drawing = isReady && !wantsTable && ready[kind];
  if (isOnlyDrawing)
    return (
      <div
        {...outerProps('qel-chart', { autoId, className, hidden })}
        data-kind={kind}
        aria-hidden="true"
      >
        {Drawing && <Drawing {...figures} />}
      </div>
    );
  return (
    <div {...outerProps('qel-chart', { autoId, className, hidden })} data-kind={kind}>
      {Drawing && (
        <div aria-hidden="true">
          {kind === 'parts' ? <PartsLegend {...figures} /> : <Legend series={figures.series} />}
          <Drawing {...figures} />
        </div>
      )}
      <div className={Drawing ? 'sr-only' : 'qel-chart-table'}>
        <FigureTable label={label} {...figures} />
      </div>
      <QelButton
        kind="tertiary"
        size="small"
        text={own(wantsTable ? 'qel.core.chart.drawing' : 'qel.core.chart.table')}
        disabled={!isReady || !ready[kind]}
        onClick={() => setWantsTable(!wantsTable)}
      />
    </div>
  );
}

const Legend = ({ series }: Pick<ChartFigures, 'series'>) => (
  <ul className="qel-chart-legend">
    {series.map((name, index) => (
      <li key={index} data-series={index}>
        {name}
      </li>
    ))}
  </ul>
);

const PartsLegend = ({ rows, format }: ChartFigures) => (
  <ul className="qel-chart-legend">
    {rows.map(({ text, values }, index) => (
      <li key={index} data-part={index}>
        {text} <strong>{format(values[0]!)}</strong>
      </li>
    ))}
  </ul>
);

const FigureTable = ({ label, rows, series, format }: ChartFigures & { label: string }) => (
  <table className="zrt-table">
    <caption className="sr-only">{label}</caption>
    <thead>
      <tr>
        <td />
        {series.map((name, index) => (
          <th key={index} scope="col">
            {name}
          </th>
        ))}
      </tr>
    </thead>
    <tbody>
      {rows.map(({ text, values }, row) => (
        <tr key={row}>
          <th scope="row">{text}</th>
          {values.map((value, index) => (
            <td key={index}>{format(value)}</td>
          ))}
        </tr>
      ))}
    </tbody>
  </table>
);
