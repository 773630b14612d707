import { useDates } from '@vandrel/framework/kit/dates';
import { Fact, Facts } from '@vandrel/framework/kit/facts';
import { QelStatusIndicator } from '@vandrel/framework/kit/status-indicator';
import { useText } from '@vandrel/framework/locale';
import { maskedToLastDigits } from '@vandrel/framework/rights';
import { formatDigits } from '../shared/digits-input';
import type { CensusField, CensusForm } from './census-form';
import { digitShapes } from './fields';
import type { CensusRow } from './rows';
import type { Key } from './texts/en';

interface KnownProps {
  form: CensusForm;
  rows: readonly CensusRow[];
  /** The fields that the plan needs, but that are empty. */
  missing?: readonly CensusField[];
}

/** Shows the plan's data about an employee, and marks what is missing. */
export function CensusFacts({ form, rows, missing = [] }: KnownProps) {
  const text = useText<Key>();
  const dates = useDates();
  const write = (row: CensusRow): string => {
    const value = form[row.name];
    switch (row.kind) {
      case 'day':
        return dates.day(value);
      case 'phone':
        return formatDigits(value, digitShapes.phone);
      case 'number':
        return maskedToLastDigits(value);
      case 'choice': {
        const option = row.options.find(([code]) => code === value);
        return option ? text(option[1]) : '';
      }
      default:
        return value;
    }
  };
  return (
    <Facts>
      {rows
        .filter(({ isAsked }) => isAsked?.(form) ?? true)
        .map((row) => (
          <Fact key={row.name} label={`census.field.${row.name}` satisfies Key}>
            {write(row) ||
              (missing.includes(row.name) ? (
                <QelStatusIndicator statusType="WARNING" text="census.missing" />
              ) : (
                '—'
              ))}
          </Fact>
        ))}
    </Facts>
  );
}
