import { type Day, quarterOf, yearOf } from '@vandrel/core/day';
import { type PayHistory, type PayHistoryOption, payHistoryOptions } from './history-service';

export interface OptionFields {
  option: PayHistoryOption | '';
  /** Stays while somebody looks at the other options. */
  quarterStartDate: Day;
}

const { PAY_WILL_USE_CURRENT, PAY_HAS_NOT_PAID, PAY_WILL_NOT_USE } = payHistoryOptions;
const lateInYear = '-10-01';

/** To begin next year is no choice before October. */
export const optionsOn = (now: Day, saved?: PayHistoryOption): PayHistoryOption[] =>
  [PAY_WILL_USE_CURRENT, PAY_HAS_NOT_PAID, PAY_WILL_NOT_USE].filter(
    (option) => option !== PAY_WILL_NOT_USE || option === saved || now.slice(4) >= lateInYear,
  );

/** The first days of those in which the firm can take over. Early in the year nobody has to choose. */
export function quarterStartDates(now: Day, saved: Day = ''): Day[] {
  const present = quarterOf(now);
  const left = ([1, 2, 3, 4] as const).filter((quarter) => quarter >= present);
  const starts = (present === 1 ? [1] : left).map((quarter) => `${yearOf(now)}-${`${quarter * 3 - 2}`.padStart(2, '0')}-01`);
  return saved && !starts.includes(saved) ? [saved, ...starts] : starts;
}

export function fieldsOf(saved: PayHistory | undefined, now: Day): OptionFields {
  const [first, ...others] = quarterStartDates(now, saved?.quarterStartDate);
  return { option: saved?.option ?? '', quarterStartDate: saved?.quarterStartDate ?? (others.length === 0 ? first! : '') };
}

/** As the service takes it. */
export const historyOf = (option: PayHistoryOption, quarterStartDate: Day, now: Day): PayHistory =>
  option === PAY_WILL_USE_CURRENT ? { option, quarterStartDate, quarter: quarterOf(quarterStartDate) } : { option, year: yearOf(now) };

/** Which year an answer is about: after New Year’s Day it still says the same. */
export const yearOfHistory = ({ year, quarterStartDate }: PayHistory, now: Day): number => year ?? yearOf(quarterStartDate ?? now);
