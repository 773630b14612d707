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

interface FilingDateProps {
  edit: EditForm<FilingForm>;
  form: FilingForm;
  dates: FilingDateOptions;
}

interface YearFieldProps extends FilingDateProps {
  name: 'signingFilingYear' | 'depositYear' | 'taxYearW2And1099';
  label: Key;
  error: Key;
  /**
   * Returns the quarter or month that is stored with the chosen year. Other forms ask for it, and
   * the previous one may belong to another year.
   */
  periodIn?(year: number): Partial<FilingForm>;
}

const YearField = ({ edit, form, dates, name, periodIn, ...field }: YearFieldProps) => (
  <DateField<number>
    {...field}
    name={name}
    options={dates.years}
    value={form[name]}
    write={String}
    onChange={(year) => edit.change({ [name]: year, ...periodIn?.(year) })}
  />
);

/** Quarterly forms start with a quarter, all others with a year. */
export function FilingStartField(props: FilingDateProps) {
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
        periodIn={(chosenYear) => ({
          signingFilingQuarter: recommendedValueInYear(dates.quarters, chosenYear)?.quarter,
        })}
      />
    );
  return (
    <DateField<QuarterOfYear>
      {...field}
      options={dates.quarters}
      value={year && quarter && { quarter, year }}
      write={(option) => text(`setup.filing.quarters.${option.quarter}`, option.year)}
      onChange={(chosen) =>
        edit.change({ signingFilingYear: chosen.year, signingFilingQuarter: chosen.quarter })
      }
    />
  );
}

export function DepositField(props: FilingDateProps) {
  const { edit, form, dates } = props;
  const { depositMonth: month, depositYear: year } = form;
  const field = {
    name: 'depositYear',
    label: 'setup.filing.deposit',
    error: 'setup.filing.depositMissing',
  } as const;
  const format = dateFormat({ month: 'short', year: 'numeric' });
  if (!paysByMonth(form))
    return (
      <YearField
        {...props}
        {...field}
        periodIn={(chosenYear) => ({
          depositMonth: recommendedValueInYear(dates.months, chosenYear)?.month,
        })}
      />
    );
  return (
    <DateField<MonthOfYear>
      {...field}
      options={dates.months}
      value={year && month && { month, year }}
      write={(option) => format.format(new Date(option.year, option.month - 1))}
      onChange={(chosen) => edit.change({ depositMonth: chosen.month, depositYear: chosen.year })}
    />
  );
}

export const TaxYearField = (props: FilingDateProps) => (
  <YearField
    {...props}
    name="taxYearW2And1099"
    label="setup.filing.taxYear"
    error="setup.filing.taxYearMissing"
  />
);

interface DateOptionsProps<V> {
  name: keyof FilingForm;
  label: Key;
  error: Key;
  options: readonly DateOption<V>[];
  value: V | 0 | undefined;
  write(value: V): string;
  onChange(value: V): void;
}

function DateField<V>(props: DateOptionsProps<V>) {
  const { name, label, error, options, value, write, onChange } = props;
  const text = useText<Key>();
  // A saved value stays selectable, even if it is no longer offered.
  const isOffered = !value || options.some((option) => isEqual(option.value, value));
  const allOptions = isOffered ? options : [{ value, recommended: false }, ...options];
  const chosenIndex = allOptions.findIndex((option) => isEqual(option.value, value));
  return (
    <QelField
      name={name}
      label={label}
      error={error}
      required
      empty="setup.filing.choose"
      value={value ? `${chosenIndex}` : ''}
      options={allOptions.map((option, index) => [
        index,
        option.recommended
          ? text('setup.filing.recommended', write(option.value))
          : write(option.value),
      ])}
      onChange={(index) => index && onChange(allOptions[Number(index)]!.value)}
    />
  );
}
