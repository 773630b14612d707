import type { Entry } from './entry';
import type { Key } from './texts/en';

/** What is wrong with an entry, once somebody has gone on from it: keys and ready texts. */
export function faultTextsOf(entry: Entry): string[] {
  const faults = entry.isLeft ? new Set(Object.values(entry.faults)) : [];
  const keys = [...faults].map((fault): Key => `app.time.timesheet.fault.${fault}`);
  return entry.rejection ? [entry.rejection, ...keys] : keys;
}
