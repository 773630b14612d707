import type { TimeTotals } from '@vandrel/time/operations';
import type { TimePreference } from '@vandrel/time/records';
import type { Key } from './texts/en';

interface FigureDefinition<ResponseField> {
  name: string;
  responseField: ResponseField;
  text: Key;
  /** The last part of the names of the preferences that say where this figure is shown. */
  preferenceSuffix: string;
  analyticsName: string;
}

const chart = 'vandrel.app.time.admin.tile.overviewHub.comparingHours.card.content.chart';

/** The types of hours, in the order in which all cards show them. */
export const hourFigures = [
  {
    name: 'workedHours',
    responseField: 'totalActualSeconds',
    text: `${chart}.worked.label`,
    preferenceSuffix: 'Worked',
    analyticsName: 'Worked',
  },
  {
    name: 'scheduledHours',
    responseField: 'totalScheduledSeconds',
    text: `${chart}.scheduled.label`,
    preferenceSuffix: 'Scheduled',
    analyticsName: 'Scheduled',
  },
  {
    name: 'unplannedHours',
    responseField: 'totalUnscheduledSeconds',
    text: `${chart}.unplanned.label`,
    preferenceSuffix: 'Unplanned',
    analyticsName: 'Unplanned',
  },
  {
    name: 'timeOffHours',
    responseField: 'totalTimeOffSeconds',
    text: `${chart}.timeOff.label`,
    preferenceSuffix: 'TimeOff',
    analyticsName: 'Time off',
  },
  {
    name: 'overtimeHours',
    responseField: 'totalOvertimeSeconds',
    text: `${chart}.overtime.label`,
    preferenceSuffix: 'Overtime',
    analyticsName: 'Overtime',
  },
  {
    name: 'regularHours',
    responseField: 'totalRegularSeconds',
    text: `${chart}.regular.label`,
    preferenceSuffix: 'Regular',
    analyticsName: 'Regular',
  },
] as const satisfies readonly FigureDefinition<keyof TimeTotals>[];

/** All types of hours, and the estimated earnings. */
export const hubFigures = [
  ...hourFigures,
  {
    name: 'estimatedEarnings',
    responseField: 'totalEarnings',
    text: 'vandrel.app.time.admin.hub.earnings',
    preferenceSuffix: 'Earnings',
    analyticsName: 'Estimated earnings',
  },
] as const satisfies readonly FigureDefinition<keyof TimeTotals | 'totalEarnings'>[];

export type HourFigureName = (typeof hourFigures)[number]['name'];
export type FigureName = (typeof hubFigures)[number]['name'];
export type FigureVisibility<Name extends FigureName = FigureName> = Record<Name, boolean>;

type Place = 'Graph' | 'DetailedBreakdown';
const isShownAtFirst = (name: FigureName) => name !== 'timeOffHours';

export function figureVisibilityIn(preference: TimePreference, place: Place): FigureVisibility {
  const entries = hubFigures.map(({ name, preferenceSuffix }) => [
    name,
    preference[`QuonTimeAdminShow${place}${preferenceSuffix}`] ?? isShownAtFirst(name),
  ]);
  return Object.fromEntries(entries) as FigureVisibility;
}

export function preferenceFor(
  choice: Partial<FigureVisibility>,
  place: Place,
): Partial<TimePreference> {
  const changedFigures = hubFigures.filter(({ name }) => choice[name] !== undefined);
  return Object.fromEntries(
    changedFigures.map(({ name, preferenceSuffix }) => [
      `QuonTimeAdminShow${place}${preferenceSuffix}`,
      choice[name],
    ]),
  );
}

export const visibleFiguresOf = <F extends { name: FigureName }>(
  all: readonly F[],
  choice: Partial<FigureVisibility>,
): F[] => all.filter(({ name }) => choice[name]);

/** Returns for example "Overtime hours" or "Estimated earnings". */
export const longAnalyticsNameOf = ({ name, analyticsName }: (typeof hubFigures)[number]) =>
  name === 'estimatedEarnings' ? analyticsName : `${analyticsName} hours`;
