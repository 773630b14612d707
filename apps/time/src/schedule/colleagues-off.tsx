import { standardFormatName } from '@vandrel/core/person-name';
import { useController } from '@vandrel/framework/controller';
import { QelCard } from '@vandrel/framework/kit/card';
import { QelLoad } from '@vandrel/framework/kit/load';
import { QelRows } from '@vandrel/framework/kit/rows';
import { useText } from '@vandrel/framework/locale';
import { startOf } from '@vandrel/time/clock';
import type { ColleagueOff } from '@vandrel/time/operations';
import { observer } from 'mobx-react-lite';
import { DayPages } from './day-pages';
import { MoreRows } from './more-rows';
import type { DayProps } from './own-day';
import type { Key } from './texts/en';

function colleaguesOff({ account, selectedDate }: DayProps) {
  const pages = new DayPages<ColleagueOff>((skip) =>
    account.call('Employee.GetDayDetailsOfOthers', { Date: startOf(selectedDate) }, { query: { skip } }),
  );
  const connect = () => {
    void pages.first.run();
    return pages.end;
  };
  return { pages, connect };
}

/** Who is off on a day. Why is nobody's business. */
export const ColleaguesOff = observer(function ColleaguesOff(props: DayProps) {
  const text = useText<Key>();
  const { pages } = useController(() => colleaguesOff(props));
  return (
    <QelCard header={text('app.time.schedule.off')} autoId="othersTimeOffDetails">
      <QelLoad load={pages.first} header="app.time.schedule.offFailed">
        {() => null}
      </QelLoad>
      {pages.first.state === 'loaded' && pages.rows.length === 0 && <p>{text('app.time.schedule.offNone')}</p>}
      <QelRows className="schedule-people">
        {pages.rows.map(({ UserID, StartDateTime, FirstName, LastName }) => (
          <li key={`${UserID} ${StartDateTime}`}>
            <span>{standardFormatName(FirstName, undefined, LastName)}</span>
          </li>
        ))}
      </QelRows>
      <MoreRows pages={pages} autoId="othersTimeOffDetails.more" />
    </QelCard>
  );
});
