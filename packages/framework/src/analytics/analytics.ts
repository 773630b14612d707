import { mapKeys } from 'es-toolkit';
import { Tracker, tracked } from '../tracking/tracking';

/**
 * A number is sent as that dimension: `31` as "dimension31", `'05'` as "dimension05". What most of them say: `5` which definition of the event
 * it follows, `31` the area, `32` where somebody is, `92` where that leads, `107` in which drawer, card or tile, `34` by which kind of control,
 * `170` what that says, `33` how it ended, `70` the question or message, `93` how many are shown, `99` of how many, `200` as part of what.
 */
export type Dimensions = Readonly<Record<string, unknown>>;

/**
 * What one call reports: an event under its `action`, the end of a timer, or the time from one mark to another that is
 * set now. `start` and `mark` alone prepare for a later one.
 */
export type Report = Dimensions &
  ({ action: string } | { start: string } | { stop: string } | { mark: string } | { measure: string; since: string; mark: string });

type Row = Report | readonly Report[] | ((...args: any[]) => Report | readonly Report[]);

export type Analytics<Rows> = {
  [Method in keyof Rows]: Rows[Method] extends (...args: infer A) => unknown ? (...args: A) => void : () => void;
};

/**
 * The analytics of an area as a table: under each method's name what it reports, or what makes that of the arguments.
 * `common` stands in every record that does not say otherwise. No call ever fails, so none has to be guarded.
 *
 *     export const punches = analytics({ category: 'Time', 31: 'Time card' }, {
 *       open: { action: 'Open Punch', 5: 'TAA:0101:20240101' },
 *       save: (count: number) => ({ action: 'Save Punch', 93: `${count} Punches` }),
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

/** Reports how it ends, too: `await reported(service.save(note), (isDone) => noteReports.save(isDone))`. */
export async function reported<T>(work: Promise<T>, report: (isDone: boolean, answer?: T) => void): Promise<T> {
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
export const leaveAnswer = (stays: boolean) => ({ label: stays ? 'Continue Editing' : 'Abandon Edits', 170: stays ? 'Stay' : 'Leave' });

function send({ action, start, stop, measure, since, mark, ...dimensions }: Record<string, any>) {
  const record = mapKeys(dimensions, (_, name) => (/^\d+$/.test(name) ? `dimension${name}` : name));
  if (action) Tracker.events.fire(action, record);
  if (start) Tracker.marks.start(start, record);
  if (stop) Tracker.marks.stop(stop, record);
  if (mark) Tracker.marks.set(mark, { category: record['category'] });
  if (measure) Tracker.marks.measure(measure, since, mark, record);
}

/** What somebody has searched for, without telling it. */
export function stringType(text: string): string | null {
  const hasLetters = /[a-z]/i.test(text);
  const hasDigits = /\d/.test(text);
  if (hasLetters) return hasDigits ? 'Alphanumeric' : 'Alpha';
  return hasDigits ? 'Numeric' : null;
}
