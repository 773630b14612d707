import { useController } from '@vandrel/framework/controller';
import { openApp } from '@vandrel/framework/global-state';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { QelLoad } from '@vandrel/framework/kit/load';
import { QelSkeleton } from '@vandrel/framework/kit/skeleton';
import { type LoadOptions, loadOnce } from '@vandrel/framework/load';
import type { ReactNode } from 'react';
import { pageOf, type RetirementPageId } from './pages';

export interface LoadedOrGoneProps<T> extends LoadOptions {
  /** Loads the current record. */
  find(): Promise<T | undefined>;
  /** The page with the list of all records. */
  listPageId: RetirementPageId;
  children(record: NonNullable<T>): ReactNode;
}

/**
 * Shows the record that a page was opened for. If it no longer exists, it says so, and links to the
 * list.
 */
export function LoadedOrGone<T>({ find, listPageId, follows, children }: LoadedOrGoneProps<T>) {
  const { load } = useController(() => loadOnce(async () => (await find()) || null, { follows }));
  return (
    <QelLoad
      className="quon-layout-macro-col-one"
      load={load}
      skeleton={<QelSkeleton className="zrt-container" />}
    >
      {(record) =>
        record ? (
          children(record)
        ) : (
          <QelEmptyStateMessage className="zrt-container" title="retirement.gone">
            <QelButton text={pageOf(listPageId).label} onClick={() => openApp(listPageId)} />
          </QelEmptyStateMessage>
        )
      }
    </QelLoad>
  );
}
