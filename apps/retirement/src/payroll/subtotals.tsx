import { QelCard } from '@vandrel/framework/kit/card';
import { Fact, Facts } from '@vandrel/framework/kit/facts';
import { testId } from '@vandrel/quon/test-ids';
import { amountText } from '../shared/typed-cell';

interface Subtotal {
  /** Ends its id for tests and automation. */
  name: string;
  /** A key or a ready text. */
  label: string;
  /** Left out without one. */
  value: string | undefined;
}

interface SubtotalSummaryProps {
  title: string;
  subtotals: readonly Subtotal[];
  totalLabel?: string;
  total?: number | undefined;
  autoId: string;
}

/** What a payroll comes to, by kind. */
export const SubtotalSummary = ({ title, subtotals, totalLabel, total, autoId }: SubtotalSummaryProps) => (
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
