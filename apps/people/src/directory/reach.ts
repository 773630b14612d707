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
  const candidates = atWork.length > 0 ? atWork : all;
  const primaryPhone = all.find(({ primary }) => primary);
  const mobilePhone = candidates.find(({ type }) => type === 'MOBILE');
  return primaryPhone ?? mobilePhone ?? candidates[0];
}

export function emailFor(communication: Communication): string | undefined {
  const emails = emailsIn(communication);
  const workEmail = emails.find(({ usageType }) => usageType === 'WORK');
  const email = workEmail ?? emails[0];
  return email?.emailAddress;
}
