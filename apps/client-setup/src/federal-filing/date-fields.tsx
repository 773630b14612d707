import type { EditForm } from '@vandrel/framework/edit-form';
import { dateFormat } from '@vandrel/framework/kit/dates';
import { QelField } from '@vandrel/framework/kit/field';
import { useText } from '@vandrel/framework/locale';
import { isEqual } from 'es-toolkit';
import {
  type DateOption,
  type FilingDateOptions,
  type MonthOfYear,
  type QuarterOfYear,
  recommendedValueInYear,
} from './filing-dates';
import { type FilingForm, paysByMonth, wageForm } from './filing-form';
import type { Key } from './texts/en';

interface DateFieldProps {
  edit: EditForm<FilingForm>;
  form: FilingForm;
  dates: FilingDateOptions;
}

interface YearFieldProps extends DateFieldProps {
  name: 'signingFilingYear' | 'depositYear' | 'taxYearW2And1099';
  label: Key;
  error: Key;
  /**
   * Returns the quarter or month that is stored with the chosen year. Other forms ask for it, and
   * the previous one may belong to another year.
   */
  partIn?(year: number): Partial<FilingForm>;
}

const YearField = ({ edit, form, dates, name, partIn, ...field }: YearFieldProps) => (
  <DateField<number>
    {...field}
    name={name}
    options={dates.years}
    value={form[name]}
    write={String}
    onChange={(year) => edit.change({ [name]: year, ...partIn?.(year) })}
  />
);

/** Quarterly forms start with a quarter, all others with a year. */
export function FilingStartField(props: DateFieldProps) {
  const text = useText<Key>();
  const { edit, form, dates } = props;
  const { signingFilingYear: year, signingFilingQuarter: quarter } = form;
  const field = {
    name: 'signingFilingYear',
    label: 'setup.filing.start',
    error: 'setup.filing.startMissing',
  } as const;
  if (wageForm(form) !== '941')
    return (
      <YearField
        {...props}
        {...field}
        partIn={(one) => ({
          signingFilingQuarter: recommendedValueInYear(dates.quarters, one)?.quarter,
        })}
      />
    );
  return (
    <DateField<QuarterOfYear>
      {...field}
      options={dates.quarters}
      value={year && quarter && { quarter, year }}
      write={(one) => text(`setup.filing.quarters.${one.quarter}`, one.year)}
      onChange={(chosen) =>
        edit.change({ signingFilingYear: chosen.year, signingFilingQuarter: chosen.quarter })
      }
    />
  );
}

export function DepositField(props: DateFieldProps) {
  const { edit, form, dates } = props;
  const { depositMonth: month, depositYear: year } = form;
  const field = {
    name: 'depositYear',
    label: 'setup.filing.deposit',
    error: 'setup.filing.depositMissing',
  } as const;
  if (!paysByMonth(form))
    return (
      <YearField
        {...props}
        {...field}
        partIn={(one) => ({ depositMonth: recommendedValueInYear(dates.months, one)?.month })}
      />
    );
  return (
    <DateField<MonthOfYear>
      {...field}
      options={dates.months}
      value={year && month && { month, year }}
      write={(one) =>
        dateFormat({ month: 'short', year: 'numeric' }).format(new Date(one.year, one.month - 1))
      }
      onChange={(chosen) => edit.change({ depositMonth: chosen.month, depositYear: chosen.year })}
    />
  );
}

export const TaxYearField = (props: DateFieldProps) => (
  <YearField
    {...props}
    name="taxYearW2And1099"
    label="setup.filing.taxYear"
    error="setup.filing.taxYearMissing"
  />
);

interface ChoiceProps<V> {
  name: keyof FilingForm;
  label: Key;
  error: Key;
  options: readonly DateOption<V>[];
  value: V | 0 | undefined;
  write(value: V): string;
  onChange(value: V): void;
}

function DateField<V>({ name, label, error, options, value, write, onChange }: ChoiceProps<V>) {
  const text = useText<Key>();
  // A saved value stays selectable, even if it is no longer offered.
  const isOffered = !value || options.some((option) => isEqual(option.value, value));
  const all = isOffered ? options : [{ value, recommended: false }, ...options];
  return (
    <QelField
      name={name}
      label={label}
      error={error}
      required
      empty="setup.filing.choose"
      value={value ? `${all.findIndex((option) => isEqual(option.value, value))}` : ''}
      options={all.map((option, index) => [
        index,
        option.recommended
          ? text('setup.filing.recommended', write(option.value))
          : write(option.value),
      ])}
      onChange={(at) => at && onChange(all[Number(at)]!.value)}
    />
  );
}
