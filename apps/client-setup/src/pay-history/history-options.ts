import { type Day, quarterOf, yearOf } from '@vandrel/core/day';
import { range } from 'es-toolkit';
import { type PayHistory, type PayHistoryOption, payHistoryOptions } from './history-service';

export interface OptionFields {
  option: PayHistoryOption | '';
  /** Keeps its value while the user looks at the other options. */
  quarterStartDate: Day;
}

const { PAY_WILL_USE_CURRENT, PAY_HAS_NOT_PAID, PAY_WILL_NOT_USE } = payHistoryOptions;
/** The first day on which a client can choose to start next year. */
const octoberFirst = '-10-01';

/**
 * Returns the options that can be chosen. Starting next year is only possible from October on,
 * unless it is already saved.
 */
export const optionsOn = (now: Day, saved?: PayHistoryOption): PayHistoryOption[] =>
  [PAY_WILL_USE_CURRENT, PAY_HAS_NOT_PAID, PAY_WILL_NOT_USE].filter(
    (option) => option !== PAY_WILL_NOT_USE || option === saved || now.slice(4) >= octoberFirst,
  );

/**
 * Returns the first days of the quarters in which the firm can take over payroll. In the first
 * quarter of a year, there is only one to choose.
 */
export function quarterStartDates(now: Day, saved: Day = ''): Day[] {
  const presentQuarter = quarterOf(now);
  const quarters = presentQuarter === 1 ? [1] : range(presentQuarter, 5);
  const starts = quarters.map((quarter) => {
    const firstMonth = `${quarter * 3 - 2}`.padStart(2, '0');
    return `${yearOf(now)}-${firstMonth}-01`;
  });
  return saved && !starts.includes(saved) ? [saved, ...starts] : starts;
}

export function fieldsOf(saved: PayHistory | undefined, now: Day): OptionFields {
  const choices = quarterStartDates(now, saved?.quarterStartDate);
  const onlyChoice = choices.length === 1 ? choices[0]! : '';
  return {
    option: saved?.option ?? '',
    quarterStartDate: saved?.quarterStartDate ?? onlyChoice,
  };
}

/** Returns the record that the service expects. */
export const historyOf = (option: PayHistoryOption, quarterStartDate: Day, now: Day): PayHistory =>
  option === PAY_WILL_USE_CURRENT
    ? { option, quarterStartDate, quarter: quarterOf(quarterStartDate) }
    : { option, year: yearOf(now) };

/** Returns the year that the answer is about. It stays the same after New Year's Day. */
export const yearOfHistory = ({ year, quarterStartDate }: PayHistory, now: Day): number =>
  year ?? yearOf(quarterStartDate ?? now);
