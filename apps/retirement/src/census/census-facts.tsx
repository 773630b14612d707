import { useDates } from '@vandrel/framework/kit/dates';
import { Fact, Facts } from '@vandrel/framework/kit/facts';
import { QelStatusIndicator } from '@vandrel/framework/kit/status-indicator';
import { useText } from '@vandrel/framework/locale';
import { maskedToLastDigits } from '@vandrel/framework/rights';
import { formatDigits } from '../shared/digits-input';
import type { CensusField, CensusForm } from './census-form';
import { digitShapes } from './fields';
import { type CensusRow, shownRowsOf } from './rows';
import type { Key } from './texts/en';

interface CensusFactsProps {
  form: CensusForm;
  rows: readonly CensusRow[];
  /** The fields that the plan needs, but that are empty. */
  missing?: readonly CensusField[];
}

/** Shows the plan's data about an employee, and marks what is missing. */
export function CensusFacts({ form, rows, missing = [] }: CensusFactsProps) {
  const text = useText<Key>();
  const dates = useDates();
  const valueText = (row: CensusRow): string => {
    const value = form[row.name];
    switch (row.kind) {
      case 'day':
        return dates.day(value);
      case 'phone':
        return formatDigits(value, digitShapes.phone);
      case 'number':
        return maskedToLastDigits(value);
      case 'choice': {
        const [, textKey] = row.options.find(([code]) => code === value) ?? [];
        return textKey ? text(textKey) : '';
      }
      default:
        return value;
    }
  };
  const missingMark = <QelStatusIndicator statusType="WARNING" text="census.missing" />;
  return (
    <Facts>
      {shownRowsOf(rows, form).map((row) => (
        <Fact key={row.name} label={`census.field.${row.name}` satisfies Key}>
          {valueText(row) || (missing.includes(row.name) ? missingMark : '—')}
        </Fact>
      ))}
    </Facts>
  );
}
