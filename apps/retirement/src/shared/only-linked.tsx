import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { isStaff } from '@vandrel/framework/runtime-config';
import type { ReactNode } from 'react';
import { ids } from './ids';
import type { Linked } from './records';
import { can } from './remote';
import type { Key } from './texts/en';

interface OnlyLinkedProps {
  record: Linked | undefined;
  rel: string;
  children: ReactNode;
}

export const NoAccess = () => (
  <QelEmptyStateMessage
    className="zrt-container"
    autoId={ids.CLOSED}
    icon="lock-locked"
    title="retirement.closed"
    description={(isStaff() ? 'retirement.closedToStaff' : 'retirement.closedText') satisfies Key}
  />
);

/** Shows its content only if the user has the link. Otherwise, it says whom to ask for access. */
export const OnlyLinked = ({ record, rel, children }: OnlyLinkedProps) =>
  can(record, rel) ? children : <NoAccess />;
