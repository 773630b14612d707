import { QelStatusIndicator } from '@vandrel/framework/kit/status-indicator';
import type { Person } from '@vandrel/people/person';
import type { Key } from '../texts/en';

/** The statuses of the service, and `USER` for a person who only has an account. */
export const statusTexts = {
  ACTIVE: 'people.status.active',
  LEAVE: 'people.status.leave',
  PENDING: 'people.status.pending',
  USER: 'people.status.user',
  TERMINATED: 'people.status.left',
  TRANSFERRED: 'people.status.moved',
} as const satisfies Record<string, Key>;

const looks: Record<string, string> = {
  ACTIVE: 'SUCCESS',
  PENDING: 'INFORMATION',
  LEAVE: 'WARNING',
};

/** Other names of the same statuses, which some services use. */
const statusAliases: Readonly<Record<string, string>> = {
  INACTIVE: 'LEAVE',
  PENDING_EMPLOYMENT: 'PENDING',
  IN_PROGRESS: 'PENDING',
};

export function statusIn({ worker }: Pick<Person, 'worker'>): string {
  if (!worker) return 'USER';
  const { statusType = '' } = worker.currentStatus ?? {};
  return statusAliases[statusType] ?? statusType;
}

/**
 * Returns the name of a person's status. A status that isn't known is shown as the service sends
 * it.
 */
export function statusText(person: Person): string {
  const status = statusIn(person);
  return Object.hasOwn(statusTexts, status)
    ? statusTexts[status as keyof typeof statusTexts]
    : status;
}

export function PersonStatus({ row }: { row: Person }) {
  const text = statusText(row);
  return text && <QelStatusIndicator statusType={looks[statusIn(row)] ?? 'WAITING'} text={text} />;
}
