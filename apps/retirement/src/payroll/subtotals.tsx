import { QelCard } from '@vandrel/framework/kit/card';
import { Fact, Facts } from '@vandrel/framework/kit/facts';
import { testId } from '@vandrel/quon/test-ids';
import { amountText } from '../shared/typed-cell';

interface Subtotal {
  /** The last part of its test id. */
  name: string;
  /** A text key or a text. */
  label: string;
  /** Without a value, the row is hidden. */
  value: string | undefined;
}

interface SubtotalSummaryProps {
  title: string;
  subtotals: readonly Subtotal[];
  totalLabel?: string;
  total?: number | undefined;
  autoId: string;
}

/** Shows the totals of a payroll by type. */
export const SubtotalSummary = ({
  title,
  subtotals,
  totalLabel,
  total,
  autoId,
}: SubtotalSummaryProps) => (
  <QelCard header={title} autoId={autoId}>
    <Facts align="end" className="retirement-payroll-facts">
      {subtotals.map(({ name, label, value }) => (
        <Fact key={name} label={label}>
          {value && <span data-testid={testId(autoId, name)}>{value}</span>}
        </Fact>
      ))}
      {totalLabel && (
        <Fact label={totalLabel} isTotal>
          {amountText(total)}
        </Fact>
      )}
    </Facts>
  </QelCard>
);
