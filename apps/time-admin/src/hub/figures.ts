import type { TimeTotals } from '@vandrel/time/operations';
import type { TimePreference } from '@vandrel/time/records';
import type { Key } from './texts/en';

interface FigureDefinition<Member> {
  name: string;
  /** The field in the service's response. */
  member: Member;
  text: Key;
  /** The last part of the names of the preferences that say where this figure is shown. */
  preference: string;
  analyticsName: string;
}

const chart = 'vandrel.app.time.admin.tile.overviewHub.comparingHours.card.content.chart';

/** The types of hours, in the order in which all cards show them. */
export const hourFigures = [
  {
    name: 'workedHours',
    member: 'totalActualSeconds',
    text: `${chart}.worked.label`,
    preference: 'Worked',
    analyticsName: 'Worked',
  },
  {
    name: 'scheduledHours',
    member: 'totalScheduledSeconds',
    text: `${chart}.scheduled.label`,
    preference: 'Scheduled',
    analyticsName: 'Scheduled',
  },
  {
    name: 'unplannedHours',
    member: 'totalUnscheduledSeconds',
    text: `${chart}.unplanned.label`,
    preference: 'Unplanned',
    analyticsName: 'Unplanned',
  },
  {
    name: 'timeOffHours',
    member: 'totalTimeOffSeconds',
    text: `${chart}.timeOff.label`,
    preference: 'TimeOff',
    analyticsName: 'Time off',
  },
  {
    name: 'overtimeHours',
    member: 'totalOvertimeSeconds',
    text: `${chart}.overtime.label`,
    preference: 'Overtime',
    analyticsName: 'Overtime',
  },
  {
    name: 'regularHours',
    member: 'totalRegularSeconds',
    text: `${chart}.regular.label`,
    preference: 'Regular',
    analyticsName: 'Regular',
  },
] as const satisfies readonly FigureDefinition<keyof TimeTotals>[];

/** All types of hours, and the estimated earnings. */
export const hubFigures = [
  ...hourFigures,
  {
    name: 'estimatedEarnings',
    member: 'totalEarnings',
    text: 'vandrel.app.time.admin.hub.earnings',
    preference: 'Earnings',
    analyticsName: 'Estimated earnings',
  },
] as const satisfies readonly FigureDefinition<keyof TimeTotals | 'totalEarnings'>[];

export type HourFigureName = (typeof hourFigures)[number]['name'];
export type FigureName = (typeof hubFigures)[number]['name'];
export type FigureVisibility<Name extends FigureName = FigureName> = Record<Name, boolean>;

type Place = 'Graph' | 'DetailedBreakdown';
const isShownAtFirst = (name: FigureName) => name !== 'timeOffHours';

export function figureVisibilityIn(preference: TimePreference, place: Place): FigureVisibility {
  const entries = hubFigures.map(({ name, preference: end }) => [
    name,
    preference[`QuonTimeAdminShow${place}${end}`] ?? isShownAtFirst(name),
  ]);
  return Object.fromEntries(entries) as FigureVisibility;
}

export function preferenceFor(
  choice: Partial<FigureVisibility>,
  place: Place,
): Partial<TimePreference> {
  const chosen = hubFigures.filter(({ name }) => choice[name] !== undefined);
  return Object.fromEntries(
    chosen.map(({ name, preference }) => [`QuonTimeAdminShow${place}${preference}`, choice[name]]),
  );
}

export const visibleFiguresOf = <F extends { name: FigureName }>(
  all: readonly F[],
  choice: Partial<FigureVisibility>,
): F[] => all.filter(({ name }) => choice[name]);

/** Returns for example "Overtime hours" or "Estimated earnings". */
export const longAnalyticsNameOf = ({ name, analyticsName }: (typeof hubFigures)[number]) =>
  name === 'estimatedEarnings' ? analyticsName : `${analyticsName} hours`;
