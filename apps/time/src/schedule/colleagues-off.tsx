import { standardFormatName } from '@vandrel/core/person-name';
import { useController } from '@vandrel/framework/controller';
import { QelCard } from '@vandrel/framework/kit/card';
import { MoreRows } from '@vandrel/framework/kit/more-rows';
import { QelCardList } from '@vandrel/framework/kit/rows';
import { useText } from '@vandrel/framework/locale';
import { Pages } from '@vandrel/framework/pages';
import { dayStartWallClock } from '@vandrel/time/clock';
import { observer } from 'mobx-react-lite';
import type { DayProps } from './own-day';
import type { Key } from './texts/en';

const colleaguesOff = ({ account, selectedDate }: DayProps) =>
  new Pages(({ skip }) =>
    account.page(
      'Employee.GetDayDetailsOfOthers',
      { Date: dayStartWallClock(selectedDate) },
      { query: { skip } },
    ),
  );

/** Lists the colleagues who are off on a day. The reason is private, so it isn't shown. */
export const ColleaguesOff = observer(function ColleaguesOff(props: DayProps) {
  const text = useText<Key>();
  const pages = useController(() => colleaguesOff(props));
  return (
    <QelCard header="app.time.schedule.off" autoId="othersTimeOffDetails">
      {pages.isEmpty && <p>{text('app.time.schedule.offNone')}</p>}
      <QelCardList className="schedule-people">
        {pages.rows.map(({ UserID, StartDateTime, FirstName, LastName }) => (
          <li key={`${UserID} ${StartDateTime}`}>
            <span>{standardFormatName(FirstName, LastName)}</span>
          </li>
        ))}
      </QelCardList>
      <MoreRows pages={pages} failed="app.time.schedule.offFailed" />
    </QelCard>
  );
});
