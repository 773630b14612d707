import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { isStaff } from '@vandrel/framework/runtime-config';
import type { ReactNode } from 'react';
import { ids } from './ids';
import type { Linked } from './records';
import { can } from './remote';
import type { Key } from './texts/en';

interface OnlyLinkedProps {
  of: Linked | undefined;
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

/** What is behind a link, for those who were given it. Others are told whom to ask. */
export const OnlyLinked = ({ of, rel, children }: OnlyLinkedProps) => (can(of, rel) ? children : <NoAccess />);
