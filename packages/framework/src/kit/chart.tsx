import './chart.css';
import { type ComponentType, startTransition, useEffect, useState } from 'react';
import { afterPaint } from '../after-paint/after-paint';
import { useOwnText } from '../texts/texts';
import { Tracker } from '../tracking/tracking';
import { QelButton } from './button';
import { type KitProps, outerProps } from './kit-props';

export interface ChartRow {
  text: string;
  /** One for each series, in their order. */
  values: readonly number[];
}
export interface ChartFigures {
  rows: readonly ChartRow[];
  /** What is set side by side. */
  series: readonly string[];
  /** As people read a value. */
  format(value: number): string;
}

/** What draws them comes in a script of its own, with the library. */
const kinds = {
  columns: () => import('./chart-columns').then(({ ChartColumns }) => ChartColumns),
  /** Over time: a row for each moment. */
  lines: () => import('./chart-lines').then(({ ChartLines }) => ChartLines),
  /** Of a whole: a row for each part, with one series. */
  parts: () => import('./chart-parts').then(({ ChartParts }) => ChartParts),
};
export type ChartKind = keyof typeof kinds;
const ready: { [K in ChartKind]?: ComponentType<ChartFigures> } = {};

/** For a screen that still waits for its figures: what draws them comes meanwhile. */
export async function prepareChart(kind: ChartKind): Promise<void> {
  try {
    ready[kind] ??= await kinds[kind]();
  } catch (error) {
    // The table says the same.
    Tracker.errors.log(error);
  }
}

export interface QelChartProps extends Omit<KitProps, 'children'>, ChartFigures {
  kind: ChartKind;
  /** What it shows, for a screen reader. */
  label: string;
  /** A table of the page says the same, and tells its parts apart: no legend, and no table of its own. */
  isOnlyDrawing?: boolean;
}

/** Figures drawn, or as a table: until the drawing is here, for screen readers, and for whoever wants to read them exactly. */
export function QelChart({ kind, label, isOnlyDrawing, autoId, className, hidden, ...figures }: QelChartProps) {
  const own = useOwnText();
  const [isReady, setIsReady] = useState(false);
  const [wantsTable, setWantsTable] = useState(false);
  useEffect(() => {
    // Drawing takes a moment, also where the code is here: until then one can read, so the table has to be on the screen first.
    const draw = () => startTransition(() => setIsReady(true));
    void prepareChart(kind).then(afterPaint).then(draw);
  }, [kind]);
  const Drawing = isReady && !wantsTable && ready[kind];
  if (isOnlyDrawing)
    return (
      <div {...outerProps('qel-chart', { autoId, className, hidden })} data-kind={kind} aria-hidden="true">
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
    {series.map((name, at) => (
      <li key={at} data-series={at}>
        {name}
      </li>
    ))}
  </ul>
);

const PartsLegend = ({ rows, format }: ChartFigures) => (
  <ul className="qel-chart-legend">
    {rows.map(({ text, values }, at) => (
      <li key={at} data-part={at}>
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
        {series.map((name, at) => (
          <th key={at} scope="col">
            {name}
          </th>
        ))}
      </tr>
    </thead>
    <tbody>
      {rows.map(({ text, values }, row) => (
        <tr key={row}>
          <th scope="row">{text}</th>
          {values.map((value, at) => (
            <td key={at}>{format(value)}</td>
          ))}
        </tr>
      ))}
    </tbody>
  </table>
);
