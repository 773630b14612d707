import { BigDecimal } from '@vandrel/framework/big-decimal';
import { useController } from '@vandrel/framework/controller';
import { onePress } from '@vandrel/framework/double-click-guard';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelCard } from '@vandrel/framework/kit/card';
import { QelMessages } from '@vandrel/framework/kit/messages';
import { MoreRows } from '@vandrel/framework/kit/more-rows';
import { QelCardList } from '@vandrel/framework/kit/rows';
import { QelStatusIndicator } from '@vandrel/framework/kit/status-indicator';
import { useText } from '@vandrel/framework/locale';
import { qelBigDecimalToCurrency } from '@vandrel/framework/money';
import { observer } from 'mobx-react-lite';
import { memo } from 'react';
import {
  type ColleagueShiftEntry,
  ColleaguesShiftsController,
} from './colleagues-shifts-controller';
import type { DayProps } from './own-day';
import { type ShiftLineProps, ShiftOwnerName, ShiftTimeAndPlace } from './shift-lines';
import type { Key } from './texts/en';

/** Lists the colleagues who work on a day, and the shifts that the user can request. */
export const ColleaguesShifts = observer(function ColleaguesShifts({
  account,
  selectedDate,
}: DayProps) {
  const text = useText<Key>();
  const controller = useController(() => new ColleaguesShiftsController(account, selectedDate));
  const { pages } = controller;
  const availableShifts = pages.rows.filter((one) => one.isAvailable);
  const workingColleagues = pages.rows.filter((one) => !one.isAvailable);
  return (
    <QelCard header="app.time.schedule.others" autoId="otherEmployeeScheduleDetails">
      {pages.isEmpty && <p>{text('app.time.schedule.othersNone')}</p>}
      {availableShifts.length > 0 && (
        <>
          <h4>{text('app.time.schedule.available')}</h4>
          <QelCardList className="schedule-available">
            {availableShifts.map((entry) => (
              <AvailableShift key={entry.key} entry={entry} controller={controller} />
            ))}
          </QelCardList>
        </>
      )}
      {workingColleagues.length > 0 && (
        <>
          {availableShifts.length > 0 && <h4>{text('app.time.schedule.working')}</h4>}
          <QelCardList className="schedule-people">
            {workingColleagues.map(({ key, shift }) => (
              <WorkingColleague key={key} shift={shift} preference={controller.preference.value} />
            ))}
          </QelCardList>
        </>
      )}
      <MoreRows pages={pages} failed="app.time.schedule.othersFailed" />
    </QelCard>
  );
});

/** Memoized, so that loading more colleagues doesn't draw the existing ones again. */
const WorkingColleague = memo(function WorkingColleague(props: ShiftLineProps) {
  return (
    <li>
      <ShiftOwnerName shift={props.shift} />
      <ShiftTimeAndPlace {...props} />
    </li>
  );
});

const AvailableShift = observer(function AvailableShift({
  entry,
  controller,
}: {
  entry: ColleagueShiftEntry;
  controller: ColleaguesShiftsController;
}) {
  const text = useText<Key>();
  const { shift, IsShiftRequested, EstimatedWage } = entry;
  const { calculating, requesting, preference } = controller;
  return (
    <li>
      <span>
        <ShiftOwnerName shift={shift} />
        <ShiftTimeAndPlace shift={shift} preference={preference.value} />
        {shift.Notes && <small>{shift.Notes}</small>}
      </span>
      {IsShiftRequested && (
        <QelStatusIndicator statusType="INFORMATION" text="app.time.schedule.asked" />
      )}
      <div className="schedule-actions">
        {EstimatedWage === undefined ? (
          <QelButton
            kind="tertiary"
            size="small"
            text="app.time.schedule.wages"
            loading={calculating.isRunningFor(entry)}
            waiting={calculating.isRunning}
            autoId="otherEmployeeScheduleDetails.estimatedWage"
            onClick={() => void calculating.run(entry)}
          />
        ) : (
          <span>
            {text(
              'app.time.schedule.wagesOf',
              qelBigDecimalToCurrency(new BigDecimal(EstimatedWage)),
            )}
          </span>
        )}
        <QelButton
          size="small"
          text={IsShiftRequested ? 'app.time.schedule.unask' : 'app.time.schedule.ask'}
          loading={requesting.isRunningFor(entry)}
          waiting={requesting.isRunning}
          autoId={`otherEmployeeScheduleDetails.${IsShiftRequested ? 'cancelRequest' : 'request'}`}
          onClick={onePress(() => requesting.run(entry))}
        />
      </div>
      <QelMessages id={entry.messageArea} />
    </li>
  );
});
