/*
 * Shows a list that grows page by page, and its loading and failed states. `Pages` asks the given
 * function for rows, `days.rows` is drawn as cards, and `MoreRows` gets the same object to offer
 * the next page.
 */
import { useController } from '@vandrel/framework/controller';
import { MoreRows } from '@vandrel/framework/kit/more-rows';
import { QelCardList } from '@vandrel/framework/kit/rows';
import { type PageQuery, Pages } from '@vandrel/framework/pages';
import { observer } from 'mobx-react-lite';
import type { Page } from '../page';

const weekdays = ['Monday', 'Tuesday', 'Wednesday', 'Thursday', 'Friday', 'Saturday', 'Sunday'];

/**
 * `observer` draws the component again when the observable rows change; without it, rows that
 * arrive later would not appear.
 */
const Days = observer(function Days({
  load = async () => weekdays,
}: {
  load?(query: PageQuery): Promise<string[]>;
}) {
  const days = useController(
    () =>
      new Pages(async (query) => {
        // Cuts three days from the full list: `skip` 0 gives Monday to Wednesday, and 6 gives
        // Sunday alone. `total` is 7, the full length.
        const all = await load(query);
        return { rows: all.slice(query.skip, query.skip + 3), total: all.length };
      }),
  );
  return (
    <div className="zrt-flex">
      <QelCardList>
        {days.rows.map((day) => (
          <li key={day}>{day}</li>
        ))}
      </QelCardList>
      <MoreRows pages={days} />
    </div>
  );
});

export const page: Page = {
  states: {
    'Several pages': () => <Days />,
    Loading: () => <Days load={() => new Promise(() => undefined)} />,
    Failed: () => <Days load={() => Promise.reject(new Error('No connection'))} />,
  },
};
