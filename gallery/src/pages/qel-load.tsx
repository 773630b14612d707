import { useController } from '@vandrel/framework/controller';
import { QelLoad } from '@vandrel/framework/kit/load';
import { loadOnce } from '@vandrel/framework/load';
import type { Page } from '../page';

function Shown({ ask }: { ask(): Promise<string> }) {
  const { load } = useController(() => loadOnce(ask));
  return (
    <QelLoad className="zrt-flex" load={load}>
      {(text) => <p>{text}</p>}
    </QelLoad>
  );
}

export const page: Page = {
  states: {
    Loading: () => <Shown ask={() => new Promise(() => undefined)} />,
    Loaded: () => <Shown ask={async () => 'Nobody is late or absent.'} />,
    Failed: () => <Shown ask={() => Promise.reject(new Error('No connection'))} />,
  },
};
