import './stage.css';
import type { Day } from '@vandrel/core/day';
import { useController } from '@vandrel/framework/controller';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelCard } from '@vandrel/framework/kit/card';
import { QelLoad } from '@vandrel/framework/kit/load';
import { QelTabs } from '@vandrel/framework/kit/tabs';
import type { TimeAccount } from '@vandrel/time/account';
import { observer } from 'mobx-react-lite';
import { Agenda } from '../agenda/agenda';
import { NextShift } from '../agenda/next-shift';
import { canRecordTrips, TripCard } from '../mileage/trip-card';
import { PunchClock } from '../punch-clock/punch-clock';
import { StatusBoard } from '../status-board/status-board';
import { StatusBoardSummary } from '../status-board/status-board-summary';
import { TimeCard } from '../time-card/time-card';
import { OlderTimeOffCard } from '../time-off/older-card';
import { TimeOffCard } from '../time-off/time-off-card';
import { StageController } from './stage-controller';

interface StageProps {
  account: TimeAccount;
  /** True if these screens are the user's default. */
  isDefault: boolean;
  /** The day to complete first. */
  day?: Day;
}

/** The key resets the screen for another company or employee. */
export const Stage = (props: StageProps) => (
  <Tabs key={`${props.account.caid} ${props.account.userGuid}`} {...props} />
);

const Tabs = observer(function Tabs({ account, isDefault, day }: StageProps) {
  const stage = useController(() => new StageController(account, isDefault));
  const { tab, tabs, model, showsRest, turnTo, showRest, whoIsIn, upcoming } = stage;
  return (
    <QelTabs
      label="app.time.tabs"
      tabs={tabs}
      value={tab}
      onChange={turnTo}
      autoId="app.time.employee.tabs"
    >
      {/* The overview is only hidden while another tab is open, so that a note for the next punch isn't lost. */}
      <div className="time-overview" hidden={tab !== 'overview'}>
        <PunchClock onSettled={showRest}>
          {() => model.value?.canViewAgenda && <NextShift upcoming={upcoming} />}
        </PunchClock>
        {showsRest && (
          <>
            {canRecordTrips(account) && <TripCard account={account} />}
            <TimeCard account={account} day={day} />
            {model.state === 'failed' && (
              <QelCard>
                <QelLoad load={model}>{() => null}</QelLoad>
              </QelCard>
            )}
            {model.value?.canViewAgenda && (
              <Agenda upcoming={upcoming} onOpenCalendar={() => turnTo('calendar')} />
            )}
            {model.value?.hasTimeOff && <TimeOffCard account={account} />}
            {model.value?.hasOlderTimeOff && !account.isSupport && (
              <OlderTimeOffCard account={account} />
            )}
            {whoIsIn.hasBoard && (
              <QelCard
                header="app.time.board.title"
                actions={
                  <QelButton
                    kind="tertiary"
                    text="app.time.board.all"
                    onClick={() => turnTo('board')}
                  />
                }
              >
                {tab === 'overview' && <StatusBoardSummary whoIsIn={whoIsIn} />}
              </QelCard>
            )}
          </>
        )}
      </div>
      {tab === 'calendar' && (
        <QelLoad load={stage.calendar}>{({ Calendar }) => <Calendar account={account} />}</QelLoad>
      )}
      {tab === 'board' && <StatusBoard whoIsIn={whoIsIn} />}
    </QelTabs>
  );
});
