import { mapKeys } from 'es-toolkit';
import { Tracker, tracked } from '../tracking/tracking';

/** The dimensions that most events have, by what they say. */
const dimensionNumbers = {
  /** By this the firm's statistics know the event. */
  eventId: 5,
  area: 31,
  /** Where somebody is, */
  where: 32,
  /** in which drawer, card or tile, */
  inside: 107,
  /** and where what they do leads. */
  leadsTo: 92,
  /** "Button", "Link" … */
  control: 34,
  controlText: 170,
  outcome: 33,
  /** A question or a notice. */
  message: 70,
  chosen: 35,
  shown: 93,
  total: 99,
  status: 147,
  person: 167,
  /** What it is a part of. */
  workflow: 200,
} as const;
type Named = keyof typeof dimensionNumbers;

/** Others go by their number: `74` is sent as "dimension74", `'05'` as "dimension05". */
export type Dimensions = Readonly<Record<string, unknown>> & { readonly [Taken in (typeof dimensionNumbers)[Named]]?: never };

/**
 * What one call reports: an event under its `action`, the end of a timer, or the time from one mark to another that is
 * set now. `start` and `mark` alone prepare for a later one.
 */
export type AnalyticsRecord = Dimensions &
  ({ action: string } | { start: string } | { stop: string } | { mark: string } | { measure: string; since: string; mark: string });

type Row = AnalyticsRecord | readonly AnalyticsRecord[] | ((...args: any[]) => AnalyticsRecord | readonly AnalyticsRecord[]);

export type Analytics<Rows> = {
  [Method in keyof Rows]: Rows[Method] extends (...args: infer A) => unknown ? (...args: A) => void : () => void;
};

/**
 * The analytics of an area as a table: under each method's name what it reports, or what makes that of the arguments.
 * `common` stands in every record that does not say otherwise. No call ever fails, so none has to be guarded.
 *
 *     export const punches = analytics({ category: 'Time', area: 'Time card' }, {
 *       open: { action: 'Open Punch', eventId: 'TAA:0101:20240101' },
 *       save: (count: number) => ({ action: 'Save Punch', shown: `${count} Punches` }),
 *     });
 */
export function analytics<const Rows extends Record<string, Row>>(common: Dimensions | (() => Dimensions), rows: Rows): Analytics<Rows> {
  const emit = (row: Row, args: unknown[]) => {
    void tracked(() => {
      const reports = [typeof row === 'function' ? row(...args) : row].flat();
      for (const report of reports) send({ ...(typeof common === 'function' ? common() : common), ...report });
    });
  };
  const methods = Object.entries(rows).map(([method, row]) => [method, (...args: unknown[]) => emit(row, args)]);
  return Object.fromEntries(methods);
}

/** The same as a service, for callers that know it by name. */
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

/** Reports how it ends, too: `await trackOutcome(service.save(note), (isDone) => noteReports.save(isDone))`. */
export async function trackOutcome<T>(work: Promise<T>, report: (isDone: boolean, answer?: T) => void): Promise<T> {
  try {
    const answer = await work;
    report(true, answer);
    return answer;
  } catch (error) {
    report(false);
    throw error;
  }
}
/** That, as it is written in reports. */
export const outcome = (isDone: boolean) => (isDone ? 'Success' : 'Fail');
/** How the question about unsaved work was answered. */
export const leaveAnswerDimensions = (stays: boolean) => ({
  label: stays ? 'Continue Editing' : 'Abandon Edits',
  controlText: stays ? 'Stay' : 'Leave',
});

function send({ action, start, stop, measure, since, mark, ...dimensions }: Record<string, any>) {
  const record = mapKeys(dimensions, (_, name) => {
    const number = dimensionNumbers[name as Named] ?? name;
    return /^\d+$/.test(`${number}`) ? `dimension${number}` : name;
  });
  if (action) Tracker.events.fire(action, record);
  if (start) Tracker.marks.start(start, record);
  if (stop) Tracker.marks.stop(stop, record);
  if (mark) Tracker.marks.set(mark, { category: record['category'] });
  if (measure) Tracker.marks.measure(measure, since, mark, record);
}

/** What somebody has searched for, without telling it. */
export function characterTypeOf(text: string): string | null {
  const hasLetters = /[a-z]/i.test(text);
  const hasDigits = /\d/.test(text);
  if (hasLetters) return hasDigits ? 'Alphanumeric' : 'Alpha';
  return hasDigits ? 'Numeric' : null;
}
