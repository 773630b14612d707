import { QelAlert } from '@vandrel/framework/kit/alert';
import { QelButton } from '@vandrel/framework/kit/button';
import { useText } from '@vandrel/framework/locale';
import { observer } from 'mobx-react-lite';
import type { DayPages } from './day-pages';
import type { Key } from './texts/en';

/** The way to the next page, for as long as there is one. */
export const MoreRows = observer(function MoreRows({ pages, autoId }: { pages: DayPages<any>; autoId: string }) {
  const text = useText<Key>();
  const { isNext, isLoading, hasFailed, rows, totalCount, more } = pages;
  if (!isNext) return null;
  return (
    <div className="schedule-more">
      {hasFailed && <QelAlert status="ERROR" text="app.time.schedule.moreFailed" />}
      <small role="status">{text('app.time.schedule.shown', rows.length, totalCount)}</small>
      <QelButton text="app.time.schedule.more" loading={isLoading} autoId={autoId} onClick={() => void more()} />
    </div>
  );
});
