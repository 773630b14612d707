import { BigDecimal } from '@vandrel/framework/big-decimal';
import { translator } from '@vandrel/framework/locale';
import { qelBigDecimalToCurrency } from '@vandrel/framework/money';
import type { TimeAccount } from '@vandrel/time/account';
import { dayStartWallClock, displayDuration } from '@vandrel/time/clock';
import type { InsightsData, InsightsHighlights, PendingTimeOff } from '@vandrel/time/operations';
import type { PeriodSelection, ShownPeriod } from '@vandrel/time/period-navigator';
import type { TimePreference } from '@vandrel/time/records';
import type { SummaryMeasurements } from './summary-measurements';
import type { Key } from './texts/en';

const textOf = translator<Key>();

export interface Insights {
  data: InsightsData;
  highlights: InsightsHighlights;
  /** Undefined if the user can't see time off. */
  pending: PendingTimeOff | undefined;
  selection: PeriodSelection;
}

interface InsightsOptions {
  account: TimeAccount;
  measurements: SummaryMeasurements;
  canSeeTimeOff: boolean;
}

export async function loadInsights(
  { account, measurements, canSeeTimeOff }: InsightsOptions,
  { from, to, selection }: ShownPeriod,
): Promise<Insights> {
  const range = { FromDate: dayStartWallClock(from), ToDate: dayStartWallClock(to) };
  const [data, highlights, pending] = await Promise.all([
    measurements.call(account, 'ADMIN.TIMECARD.GET_TIMECARD_SUMMARY_INSIGHTS_DATA', range),
    measurements.call(account, 'ADMIN.TIMECARD.GET_TIMECARD_SUMMARY_INSIGHTS_DATA_HIGHLIGHTS', {
      ...range,
      PeriodSelection: selection,
    }),
    canSeeTimeOff
      ? measurements.call(account, 'ADMIN.TIMEOFF.GET_PENDING_TIMEOFF_REQUESTS_INSIGHTS', range)
      : undefined,
  ]);
  return { data, highlights, pending, selection };
}

interface InsightsChip {
  id: string;
  /** A text key or a ready text. */
  description: string;
  value: string;
  icon?: 'arrow-long-up' | 'arrow-long-down';
  subtext: string;
}
export interface InsightsSection {
  title: Key;
  chips: readonly InsightsChip[];
}

const textPrefix = 'vandrel.app.time.cards.insights';
const mask = '•••••';

/** A figure of the period, and its value in the previous period. */
interface ComparedFigure {
  current: number | undefined;
  previous: number | undefined;
  percent: number | null | undefined;
  format(figure: number): string;
  isMasked?: boolean;
  wasMasked?: boolean;
}

/**
 * Returns the comparison, such as "+11.1% (4.00) · 36.00 previous pay period". Empty if there is
 * nothing to compare with.
 */
function comparedText(
  { current, previous, percent, format, isMasked = false, wasMasked = false }: ComparedFigure,
  previousPeriodText: string,
): string {
  if (current === undefined || previous === undefined || (wasMasked && !isMasked)) return '';
  const plus = percent != null && percent > 0 ? '+' : '';
  const percentText = percent == null || isMasked ? '—' : `${plus}${percent}%`;
  const difference = Math.abs(current - previous);
  // If nothing has changed, or if the value has fallen to 0, the percentage is enough.
  const isPercentEnough =
    !isMasked &&
    (percent === 0 || percent === -100) &&
    (difference === 0 || difference === previous);
  // A small decrease can be rounded to 0%, so the difference shows the minus sign.
  const minus = percent != null && current < previous ? '-' : '';
  const shownDifference = isMasked ? mask : `${minus}${format(difference)}`;
  return textOf(
    `${textPrefix}.compared`,
    percentText,
    isPercentEnough ? '' : `(${shownDifference}) `,
    wasMasked ? mask : format(previous),
    previousPeriodText,
  );
}

function valueTextOf({ current, format, isMasked }: ComparedFigure): string {
  if (isMasked) return mask;
  return current === undefined ? '—' : format(current);
}

const iconOf = ({ current, previous, isMasked, wasMasked }: ComparedFigure) => {
  if (
    current === undefined ||
    previous === undefined ||
    isMasked ||
    wasMasked ||
    previous === current
  )
    return undefined;
  return previous > current ? 'arrow-long-down' : 'arrow-long-up';
};

export function insightsSections(
  { data, highlights, pending, selection }: Insights,
  preference: TimePreference,
  canSeeAdjustments: boolean,
): InsightsSection[] {
  const { CurrentPeriod: current, PriorPeriod: previous } = highlights;
  const previousPeriodText = textOf(`${textPrefix}.before.${selection}`);
  const time = (seconds: number) => displayDuration(seconds, preference);
  const money = (amount: number) => qelBigDecimalToCurrency(new BigDecimal(amount));
  const chip = (id: string, description: Key, figure: ComparedFigure): InsightsChip => ({
    id,
    description,
    value: valueTextOf(figure),
    icon: iconOf(figure),
    subtext: comparedText(figure, previousPeriodText),
  });
  const adjustments = {
    current: current?.TotalPayAdjustments,
    previous: previous?.TotalPayAdjustments,
    percent: highlights.TotalPayAdjustmentsPercentChange,
    format: money,
    isMasked: current?.ContainsMasking,
    wasMasked: previous?.ContainsMasking,
  };
  const period = [
    chip('paidHours', `${textPrefix}.paidHours`, {
      current: current?.TotalPaidSeconds,
      previous: previous?.TotalPaidSeconds,
      percent: highlights.TotalPaidPercentChange,
      format: time,
    }),
    chip('overtime', `${textPrefix}.overtime`, {
      current: current?.TotalOTSeconds,
      previous: previous?.TotalOTSeconds,
      percent: highlights.TotalOTPercentChange,
      format: time,
    }),
    ...(canSeeAdjustments
      ? [chip('payAdjustments', `${textPrefix}.payAdjustments`, adjustments)]
      : []),
    chip('activeTimeCards', `${textPrefix}.activeTimeCards`, {
      current: current?.TotalActiveTimecards,
      previous: previous?.TotalActiveTimecards,
      percent: highlights.TotalActiveTimecardsPercentChange,
      format: String,
    }),
  ];
  const { Users = [], HasLaborLevelsDefined, ManagerApprovalRole } = data;
  const unapprovedByManager = Users.filter((one) => one.MgrUnapprovalIn || one.MgrUnapprovalOut);
  const unapprovedByEmployee = Users.filter((one) => one.EmpUnapprovalIn || one.EmpUnapprovalOut);
  const withoutOrganization = Users.filter((one) => one.MissingLaborLevels);
  const counts = {
    managerApprovals: ManagerApprovalRole == null ? 0 : unapprovedByManager.length,
    employeeApprovals: unapprovedByEmployee.length,
    pendingTimeOff: pending?.PendingRequests?.length ?? 0,
    missingOrganization: HasLaborLevelsDefined ? withoutOrganization.length : 0,
  };
  const attention = (Object.keys(counts) as (keyof typeof counts)[])
    .filter((id) => counts[id] > 0)
    .map((id) => ({
      id,
      description: `${textPrefix}.${id}` satisfies Key,
      value: `${counts[id]}`,
      subtext: '',
    }));
  return [
    { title: `${textPrefix}.attention`, chips: attention },
    { title: `${textPrefix}.period`, chips: period },
  ];
}
