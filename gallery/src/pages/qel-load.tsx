/*
 * Shows how a loaded text looks while loading, when it has arrived and after a failure.
 * `LoadedText` hands `loadText` to `loadOnce` and draws its result through `QelLoad`; the states
 * differ in the promise they pass and in a few props.
 */
import { useController } from '@vandrel/framework/controller';
import { QelLoad } from '@vandrel/framework/kit/load';
import { QelSkeleton } from '@vandrel/framework/kit/skeleton';
import { loadOnce } from '@vandrel/framework/load';
import type { ReactNode } from 'react';
import type { Page } from '../page';

interface LoadedTextProps {
  loadText(): Promise<string>;
  skeleton?: ReactNode;
  maxRetries?: number;
}
/**
 * Splits off `loadText`; the optional props go on to `QelLoad` unchanged, and those a state leaves
 * out aren't passed at all.
 */
function LoadedText({ loadText, ...loadProps }: LoadedTextProps) {
  const { load } = useController(() => loadOnce(loadText));
  return (
    <QelLoad className="zrt-flex" load={load} {...loadProps}>
      {(text) => <p>{text}</p>}
    </QelLoad>
  );
}

export const page: Page = {
  states: {
    // The promise never settles, which keeps this state loading.
    Loading: () => <LoadedText loadText={() => new Promise(() => undefined)} />,
    'Loading, with a skeleton': () => (
      <LoadedText
        loadText={() => new Promise(() => undefined)}
        skeleton={<QelSkeleton tabs={3} rows={4} />}
      />
    ),
    Loaded: () => <LoadedText loadText={async () => 'No one is late or absent.'} />,
    Failed: () => <LoadedText loadText={() => Promise.reject(new Error('No connection'))} />,
    'Failed, without a retry': () => (
      <LoadedText loadText={() => Promise.reject(new Error('No connection'))} maxRetries={0} />
    ),
  },
};
