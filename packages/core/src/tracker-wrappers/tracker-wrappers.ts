import { isPlainObject, mapValues } from 'es-toolkit';
import { globalPattern } from '../global-pattern/global-pattern';
import { mergeDeep } from '../merge-deep/merge-deep';
import type { StopTimer, Tracker, TrackingData } from '../trackers/trackers';

export type Replacement = readonly [pattern: string | RegExp, replacement: string];

/**
 * Replaces text in a copy of the record before `fn` gets it. It changes strings and the names of
 * nested members, or only the names if `namesOnly` is set. Each rule works on the result of the
 * previous one.
 */
export function withReplacement<R extends object, A extends unknown[], T>(
  fn: (record: R, ...rest: A) => T,
  rules: readonly Replacement[],
  namesOnly = false,
): (record: R, ...rest: A) => T {
  const replaced = (text: string) =>
    rules.reduce((left, [pattern, by]) => left.replaceAll(globalPattern(pattern), by), text);

  const rewritten = (value: unknown): unknown => {
    if (typeof value === 'string') return namesOnly ? value : replaced(value);
    if (Array.isArray(value)) return value.map(rewritten);
    if (!isPlainObject(value)) return value;
    return Object.fromEntries(
      Object.entries(value).map(([name, member]) => [replaced(name), rewritten(member)]),
    );
  };

  return (record, ...rest) => fn(mapValues(record, rewritten) as R, ...rest);
}

export interface TimingNode {
  label: string;
  count: number;
  start: number;
  stop: number;
  duration: number;
  data: TrackingData & { children: TimingNode[] };
}
export type NestedTimer = [stop: StopTimer, nest: (label: string) => NestedTimer];
export type TimingTreeTracker = Omit<Tracker, 'start'> & { start(label: string): NestedTimer };

/**
 * Adds nested timers. The record of the outer timer lists the inner ones as `children`, if they
 * were stopped before it.
 */
export function withTimingTree(tracker: Tracker): TimingTreeTracker {
  return {
    ...tracker,
    start(label) {
      const stopTimer = tracker.start(label);
      const children: TimingNode[] = [];
      let allData: TrackingData = {};
      const stop: StopTimer = (data) => {
        allData = mergeDeep(allData, data);
        stopTimer({ children, ...allData });
      };
      return [stop, nestIn(children)];
    },
  };
}

const nestIn =
  (siblings: TimingNode[]) =>
  (label: string): NestedTimer => {
    const start = Date.now();
    const children: TimingNode[] = [];
    let count = 0;
    const stop: StopTimer = (data) => {
      const now = Date.now();
      count += 1;
      siblings.push({
        label,
        count,
        start,
        stop: now,
        duration: now - start,
        data: mergeDeep({ children }, data) as TimingNode['data'],
      });
    };
    return [stop, nestIn(children)];
  };
