import { mapKeys } from 'es-toolkit';
import { Tracker, tracked } from '../tracking/tracking';

/**
 * The custom dimensions that most analytics events have. Analytics knows them by number, code by
 * name.
 */
const dimensionNumbers = {
  /** Identifies the event in the firm's analytics. */
  eventId: 5,
  area: 31,
  /** The page on which the user is. */
  where: 32,
  /** The drawer, card or tile that contains the control. */
  inside: 107,
  /** The page that the user's action opens. */
  leadsTo: 92,
  /** The kind of control, such as "Button" or "Link". */
  control: 34,
  controlText: 170,
  outcome: 33,
  /** The text of a question or notice. */
  message: 70,
  /** The text or the value that the user has chosen. */
  chosen: 35,
  /** What the screen shows at that moment, usually as a number or as text such as "4 Reviews". */
  shown: 93,
  total: 99,
  status: 147,
  person: 167,
  workflow: 200,
  /** What the event is about, by its kind or title. */
  subject: 75,
  recordId: 152,
  /** A name, text or value that the other dimensions don't cover. */
  detail: 127,
  /** Several counts in one text, such as "3 Tags, 2 People". */
  summary: 154,
  /** Tags, types or people that are selected, as one text. */
  selection: 199,
  /** Whether a checkbox or setting is on, as text. */
  option: 172,
  /** The screen from which this one was opened. */
  source: 185,
  /** The step of a wizard. */
  step: 151,
  view: 168,
  template: 163,
  frequency: 187,
  /** Whether a search or filter is active, as text. */
  searchPresence: 122,
  previousFilters: 136,
  noticeText: 106,
  checkDate: 116,
  /** A number of days or hours, with its unit. */
  timeSpan: 68,
  fileFormat: 74,
  employmentType: 186,
} as const;
type Named = keyof typeof dimensionNumbers;

/**
 * Dimensions without a name are given by number: `91` is sent as "dimension91", `'05'` as
 * "dimension05". The values in `unnumbered` are sent under their own names, even if a dimension has
 * the same name.
 */
export type Dimensions = Readonly<Record<string, unknown>> & {
  readonly [Taken in (typeof dimensionNumbers)[Named]]?: never;
};

/**
 * What one call reports: an event with its `action`, the end of a timer, or the time between two
 * marks. `start` and `mark` alone send nothing: they begin a measurement for a later call.
 */
export type AnalyticsRecord = Dimensions &
  (
    | { action: string }
    | { start: string }
    | { stop: string }
    | { mark: string }
    | { measure: string; since: string; mark: string }
  );

type Row =
  | AnalyticsRecord
  | readonly AnalyticsRecord[]
  | ((...args: any[]) => AnalyticsRecord | readonly AnalyticsRecord[]);

export type Analytics<Rows> = {
  [Method in keyof Rows]: Rows[Method] extends (...args: infer A) => unknown
    ? (...args: A) => void
    : () => void;
};

/**
 * Creates the analytics methods of an area from a table. Each entry contains what the method
 * reports, or a function that returns it. `common` is added to every record that doesn't set the
 * same values itself. The methods never throw, so callers don't need to handle errors.
 *
 *     export const punches = analytics({ category: 'Time', area: 'Time card' }, {
 *       open: { action: 'Open Punch', eventId: 'TAA:0101:20240101' },
 *       save: (count: number) => ({ action: 'Save Punch', shown: `${count} Punches` }),
 *     });
 */
export function analytics<const Rows extends Record<string, Row>>(
  common: Dimensions | (() => Dimensions),
  rows: Rows,
): Analytics<Rows> {
  const emit = (row: Row, args: unknown[]) => {
    void tracked(() => {
      const reported = typeof row === 'function' ? row(...args) : row;
      const shared = typeof common === 'function' ? common() : common;
      for (const record of [reported].flat()) send({ ...shared, ...record });
    });
  };
  const methods = Object.entries(rows).map(([method, row]) => [
    method,
    (...args: unknown[]) => emit(row, args),
  ]);
  return Object.fromEntries(methods);
}

/** Creates the same methods as a service class, for callers that inject it by name. */
export function analyticsService<const Rows extends Record<string, Row>>(
  registeredName: string,
  common: Dimensions | (() => Dimensions),
  rows: Rows,
): { new (): Analytics<Rows>; readonly registeredName: string } {
  const methods = analytics(common, rows);
  return class {
    static readonly registeredName = registeredName;
    constructor() {
      Object.assign(this, methods);
    }
  } as { new (): Analytics<Rows>; readonly registeredName: string };
}

/**
 * Waits for `work`, then reports whether it succeeded: `await trackOutcome(service.save(note),
 * (isDone) => noteReports.save(isDone))`.
 */
export async function trackOutcome<T>(
  work: Promise<T>,
  report: (isDone: boolean, answer?: T) => void,
): Promise<T> {
  try {
    const answer = await work;
    report(true, answer);
    return answer;
  } catch (error) {
    report(false);
    throw error;
  }
}
export const outcome = (isDone: boolean) => (isDone ? 'Success' : 'Fail');
/** The dimensions for the user's answer to the question about unsaved changes. */
export const leaveAnswerDimensions = (stays: boolean) => ({
  label: stays ? 'Continue Editing' : 'Abandon Edits',
  controlText: stays ? 'Stay' : 'Leave',
});

function send({
  action,
  start,
  stop,
  measure,
  since,
  mark,
  unnumbered,
  ...dimensions
}: Record<string, any>) {
  const numbered = mapKeys(dimensions, (_, name) => {
    const number = dimensionNumbers[name as Named] ?? name;
    return /^\d+$/.test(`${number}`) ? `dimension${number}` : name;
  });
  const record = { ...numbered, ...unnumbered };
  if (action) Tracker.events.fire(action, record);
  if (start) Tracker.marks.start(start, record);
  if (stop) Tracker.marks.stop(stop, record);
  if (mark) Tracker.marks.set(mark, { category: record['category'] });
  if (measure) Tracker.marks.measure(measure, since, mark, record);
}

/**
 * Returns which kinds of characters a search text contains. Analytics gets this instead of the
 * text, which may be personal.
 */
export function characterTypeOf(text: string): string | null {
  const hasLetters = /[a-z]/i.test(text);
  const hasDigits = /\d/.test(text);
  if (hasLetters) return hasDigits ? 'Alphanumeric' : 'Alpha';
  return hasDigits ? 'Numeric' : null;
}
