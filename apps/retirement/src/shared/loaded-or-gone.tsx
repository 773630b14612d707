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
  /** Reads it anew. */
  find(): Promise<T | undefined>;
  /** Where all of them are. */
  listPageId: RetirementPageId;
  children(one: NonNullable<T>): ReactNode;
}

/** What a page was opened for, as long as it is there. */
export function LoadedOrGone<T>({ find, listPageId, follows, children }: LoadedOrGoneProps<T>) {
  const { load } = useController(() => loadOnce(async () => (await find()) || null, { follows }));
  return (
    <QelLoad className="quon-layout-macro-col-one" load={load} skeleton={<QelSkeleton className="zrt-container" />}>
      {(one) =>
        one ? (
          children(one)
        ) : (
          <QelEmptyStateMessage className="zrt-container" title="retirement.gone">
            <QelButton text={pageOf(listPageId).label} onClick={() => openApp(listPageId)} />
          </QelEmptyStateMessage>
        )
      }
    </QelLoad>
  );
}
