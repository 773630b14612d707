import { type Day, type DayRange, daysFrom } from '@vandrel/core/day';
import { BigDecimal } from '@vandrel/framework/big-decimal';
import { openDrawer } from '@vandrel/framework/drawers';
import { DataError } from '@vandrel/framework/errors';
import { qelBigDecimalToCurrency } from '@vandrel/framework/money';
import type { Place } from '@vandrel/framework/place';
import { keepScreenState, keptScreenState } from '@vandrel/framework/way-back';
import type { TimeAccount } from '@vandrel/time/account';
import { dayEndWallClock, dayStartWallClock, displayDuration } from '@vandrel/time/clock';
import { measuredTransactions } from '@vandrel/time/codes';
import type { TimePreference } from '@vandrel/time/records';
import { isNotNil } from 'es-toolkit';
import {
  type FigureName,
  type FigureVisibility,
  figureVisibilityIn,
  hourFigures,
  hubFigures,
} from './figures';
import { hubLoad } from './hub-load';
import { firstDayOfWeek, periodOf } from './periods';

/** One of two weeks, or any range of days. */
export interface SummaryPeriod {
  kind: 'currentWeek' | 'lastWeek' | 'custom';
  /** Only for a custom period. Otherwise both days are empty. */
  days: DayRange;
}
export const noDays: DayRange = { from: '', to: '' };
export const summaryDaysOf = ({ kind, days }: SummaryPeriod, firstDay: number): DayRange =>
  kind === 'custom' ? days : periodOf(kind, firstDay);

export type HubFigure = (typeof hubFigures)[number];

/** One type of hours, or the estimated earnings, with the value of each day. */
export interface BreakdownRow {
  figure: HubFigure;
  total: string;
  days: readonly { day: Day; value: string }[];
}
type Breakdown = readonly BreakdownRow[];
/** Missing if the service has no data for the day. */
type Value = number | null | undefined;

export interface ShownSummary {
  account: TimeAccount;
  firstDay: number;
  choice: FigureVisibility;
  duration: SummaryPeriod;
  rows: Breakdown;
}

/** Returns the sum as text. It is empty if a value is missing, as the sum would be wrong. */
function sumText(name: FigureName, values: readonly Value[], preference: TimePreference): string {
  if (!values.every(isNotNil)) return '';
  const sum = values.reduce((total, value) => total.plus(new BigDecimal(value)), BigDecimal.ZERO);
  return name === 'estimatedEarnings'
    ? qelBigDecimalToCurrency(sum)
    : displayDuration(sum.asNumber(), preference);
}

/** Loads the figures for each day. Earnings are included only if the company may see them. */
export async function loadBreakdown(
  account: TimeAccount,
  { from, to }: DayRange,
): Promise<Breakdown> {
  const transaction = measuredTransactions.ADMIN_HUB_LOAD_TIME_SUMMARY_DRAWER;
  const range = { fromDate: dayStartWallClock(from), toDate: dayEndWallClock(to) };
  const [answer, preference, features] = await Promise.all([
    account.call('ADMIN.HUB.GET_TIME_TOTALS_BY_DAY', range, { transaction }),
    account.preference(),
    account.features(),
  ]);
  const days = daysFrom(from, to);
  const { totalEarnings, ...otherFields } = answer;
  const seesEarnings =
    totalEarnings !== undefined && features.has('ADMINUNIFICATIONHUBINDEVELOPMENT');
  const figures = hubFigures.filter(({ name }) => name !== 'estimatedEarnings' || seesEarnings);

  // Some versions of the service use other field names, but always the same order. Fields that
  // aren't lists of hours are skipped.
  const hasKnownNames = hourFigures.some(({ responseField }) => answer[responseField]);
  const listsInOrder = hasKnownNames ? [] : Object.values(otherFields).filter(Array.isArray);

  const rows = figures.flatMap((figure, figureIndex): BreakdownRow | readonly [] => {
    const values = answer[figure.responseField] ?? listsInOrder[figureIndex];
    if (values?.length !== days.length) return [];
    const dayText = (value: Value) =>
      value === 0 ? '–' : sumText(figure.name, [value], preference);
    return {
      figure,
      total: sumText(figure.name, values, preference),
      days: days.map((day, dayIndex) => ({ day, value: dayText(values[dayIndex]) })),
    };
  });
  if (rows.length === 0) throw new DataError('Data not updated.');
  return rows;
}

const screenStateKey = 'time.hub.summed';

/**
 * The state of the summary card, for a week or a chosen range of days. The choice isn't saved: each
 * visit starts with the current week.
 */
export class TimeSummary {
  private duration: SummaryPeriod = { kind: 'currentWeek', days: noDays };
  private place: Place | undefined;
  private readonly hub = hubLoad((account) => this.loadSummary(account));
  readonly load = this.hub.load;

  connect(place: Place) {
    this.place = place;
    this.duration = keptScreenState<SummaryPeriod>(screenStateKey, place) ?? this.duration;
    return this.hub.connect(place);
  }

  open({ rows, ...shown }: ShownSummary) {
    const onSave = (duration: SummaryPeriod) => {
      this.duration = duration;
      keepScreenState(screenStateKey, this.place!, duration);
    };
    const id = 'vandrel.app.time.admin.drawers.OverviewHubDrawers.TimeSummaryDrawer';
    openDrawer(id, { ...shown, offeredFigures: rows.map(({ figure }) => figure), onSave });
  }

  private async loadSummary(account: TimeAccount): Promise<ShownSummary> {
    const { duration } = this;
    const [firstDay, preference] = await Promise.all([
      firstDayOfWeek(account),
      account.preference(),
    ]);
    const rows = await loadBreakdown(account, summaryDaysOf(duration, firstDay));
    return {
      account,
      firstDay,
      choice: figureVisibilityIn(preference, 'DetailedBreakdown'),
      duration,
      rows,
    };
  }
}
