import { useController } from '@vandrel/framework/controller';
import { QelLoad } from '@vandrel/framework/kit/load';
import { QelSkeleton } from '@vandrel/framework/kit/skeleton';
import { loadOnce } from '@vandrel/framework/load';
import type { ReactNode } from 'react';
import type { Page } from '../page';

function Shown({
  ask,
  ...more
}: {
  ask(): Promise<string>;
  skeleton?: ReactNode;
  maxRetries?: number;
}) {
  const { load } = useController(() => loadOnce(ask));
  return (
    <QelLoad className="zrt-flex" load={load} {...more}>
      {(text) => <p>{text}</p>}
    </QelLoad>
  );
}

export const page: Page = {
  states: {
    Loading: () => <Shown ask={() => new Promise(() => undefined)} />,
    'Loading, in the shape of what comes': () => (
      <Shown
        ask={() => new Promise(() => undefined)}
        skeleton={<QelSkeleton tabs={3} rows={4} />}
      />
    ),
    Loaded: () => <Shown ask={async () => 'No one is late or absent.'} />,
    Failed: () => <Shown ask={() => Promise.reject(new Error('No connection'))} />,
    'Failed, with no other try': () => (
      <Shown ask={() => Promise.reject(new Error('No connection'))} maxRetries={0} />
    ),
  },
};
