import { QelStatusIndicator } from '@vandrel/framework/kit/status-indicator';
import type { Person } from '@vandrel/people/person';
import type { Key } from '../texts/en';

/** As the services name them, and somebody who only signs in. */
export const statusTexts = {
  ACTIVE: 'people.status.active',
  LEAVE: 'people.status.leave',
  PENDING: 'people.status.pending',
  USER: 'people.status.user',
  TERMINATED: 'people.status.left',
} as const satisfies Record<string, Key>;

const looks: Record<string, string> = { ACTIVE: 'SUCCESS', PENDING: 'INFORMATION', LEAVE: 'WARNING' };

export const statusIn = ({ worker }: Person): string => (worker ? (worker.currentStatus?.statusType ?? '') : 'USER');

/** One that isn't known says its own name. */
export function PersonStatus({ row }: { row: Person }) {
  const status = statusIn(row);
  const text = Object.hasOwn(statusTexts, status) ? statusTexts[status as keyof typeof statusTexts] : status;
  return text && <QelStatusIndicator statusType={looks[status] ?? 'WAITING'} text={text} />;
}
