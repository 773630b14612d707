import { emailsIn } from '@vandrel/people/person';
import type { WorkerPhone, WorkerWithPendingChange } from '@vandrel/people/records';
import { compact } from 'es-toolkit';

type Communication = WorkerWithPendingChange['communication'];

/**
 * Returns the best phone number of a person: the primary one, or else a mobile phone, or else any
 * other. Work numbers come first.
 */
export function phoneFor(communication: Communication): WorkerPhone | undefined {
  const all = compact(communication?.telecom ?? []);
  const atWork = all.filter(({ usageType }) => usageType === 'WORK');
  const likely = atWork.length > 0 ? atWork : all;
  return (
    all.find(({ primary }) => primary) ?? likely.find(({ type }) => type === 'MOBILE') ?? likely[0]
  );
}

export function emailFor(communication: Communication): string | undefined {
  const all = emailsIn(communication);
  return (all.find(({ usageType }) => usageType === 'WORK') ?? all[0])?.emailAddress;
}
