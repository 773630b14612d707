import type { TimeTotals } from '@vandrel/time/operations';
import type { TimePreference } from '@vandrel/time/records';
import type { Key } from './texts/en';

interface Figure<Member> {
  name: string;
  /** Of the service's answer. */
  member: Member;
  text: Key;
  /** The end of the preferences that say where it is shown. */
  preference: string;
  /** As the statistics know it. */
  said: string;
}

const chart = 'vandrel.app.time.admin.tile.overviewHub.comparingHours.card.content.chart';

/** The hours of a company by their kinds, in the order in which they stand everywhere. */
export const hourFigures = [
  { name: 'workedHours', member: 'totalActualSeconds', text: `${chart}.worked.label`, preference: 'Worked', said: 'Worked' },
  { name: 'scheduledHours', member: 'totalScheduledSeconds', text: `${chart}.scheduled.label`, preference: 'Scheduled', said: 'Scheduled' },
  {
    name: 'unplannedHours',
    member: 'totalUnscheduledSeconds',
    text: `${chart}.unplanned.label`,
    preference: 'Unplanned',
    said: 'Unplanned',
  },
  { name: 'timeOffHours', member: 'totalTimeOffSeconds', text: `${chart}.timeOff.label`, preference: 'TimeOff', said: 'Time off' },
  { name: 'overtimeHours', member: 'totalOvertimeSeconds', text: `${chart}.overtime.label`, preference: 'Overtime', said: 'Overtime' },
  { name: 'regularHours', member: 'totalRegularSeconds', text: `${chart}.regular.label`, preference: 'Regular', said: 'Regular' },
] as const satisfies readonly Figure<keyof TimeTotals>[];

/** With what they cost. */
export const figures = [
  ...hourFigures,
  {
    name: 'estimatedEarnings',
    member: 'totalEarnings',
    text: 'vandrel.app.time.admin.hub.earnings',
    preference: 'Earnings',
    said: 'Estimated earnings',
  },
] as const satisfies readonly Figure<keyof TimeTotals | 'totalEarnings'>[];

export type HourFigureName = (typeof hourFigures)[number]['name'];
export type FigureName = (typeof figures)[number]['name'];
/** What somebody has chosen to see. */
export type Choice<Name extends FigureName = FigureName> = Record<Name, boolean>;

type Place = 'Graph' | 'DetailedBreakdown';
const isShownAtFirst = (name: FigureName) => name !== 'timeOffHours';

export function choiceIn(preference: TimePreference, place: Place): Choice {
  const entries = figures.map(({ name, preference: end }) => [name, preference[`QuonTimeAdminShow${place}${end}`] ?? isShownAtFirst(name)]);
  return Object.fromEntries(entries) as Choice;
}

export function preferenceFor(choice: Partial<Choice>, place: Place): Partial<TimePreference> {
  const chosen = figures.filter(({ name }) => choice[name] !== undefined);
  return Object.fromEntries(chosen.map(({ name, preference }) => [`QuonTimeAdminShow${place}${preference}`, choice[name]]));
}

export const chosenOf = <F extends { name: FigureName }>(all: readonly F[], choice: Partial<Choice>): F[] =>
  all.filter(({ name }) => choice[name]);

/** "Overtime hours", "Estimated earnings". */
export const spoken = ({ name, said }: (typeof figures)[number]) => (name === 'estimatedEarnings' ? said : `${said} hours`);
