import './time-card.css';
import type { Day } from '@vandrel/core/day';
import { useController } from '@vandrel/framework/controller';
import { QelAlert } from '@vandrel/framework/kit/alert';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelCard } from '@vandrel/framework/kit/card';
import { useDates } from '@vandrel/framework/kit/dates';
import { QelLoad } from '@vandrel/framework/kit/load';
import { QelMessages } from '@vandrel/framework/kit/messages';
import { QelCardList } from '@vandrel/framework/kit/rows';
import { QelStatusIndicator } from '@vandrel/framework/kit/status-indicator';
import { QelTabs } from '@vandrel/framework/kit/tabs';
import { useText } from '@vandrel/framework/locale';
import { RangeBar } from '@vandrel/schedule-grid/range-bar';
import type { TimeAccount } from '@vandrel/time/account';
import { displayDuration } from '@vandrel/time/clock';
import { observer } from 'mobx-react-lite';
import { useRef } from 'react';
import { openDay } from './day-context';
import { DayRow } from './day-row';
import { openAdjustments, openCompTime } from './range-drawers';
import type { Key } from './texts/en';
import { type ShownCard, TimeCardController } from './time-card-controller';
import type { CardView } from './time-card-query';
import { timesheetMessageArea } from './timesheet-editing';
import { Totals } from './totals';

const views = [
  { id: 'week', text: 'app.time.card.week', autoId: 'timeCard.week' },
  { id: 'period', text: 'app.time.card.period', autoId: 'timeCard.period' },
] as const satisfies readonly { id: CardView; text: Key; autoId: string }[];

interface TimeCardProps {
  account: TimeAccount;
  /** The day to complete first. */
  day?: Day;
}

/** Shows the hours of a week or pay period, which the employee can check, complete and approve. */
export const TimeCard = observer(function TimeCard({ account, day }: TimeCardProps) {
  const controller = useController(() => new TimeCardController(account, day));
  const { card, shownCard, view, turnTo, messageArea, editing } = controller;
  const { sheet, view: Timesheet } = editing;
  // The clock already explains why there is no time card.
  if (card.value === null) return null;
  return (
    <QelCard
      header="app.time.card.title"
      className={editing.isOn ? 'time-card time-card-editing' : 'time-card'}
      autoId="timeCard"
    >
      <QelTabs label="app.time.card.views" tabs={views} value={view} onChange={turnTo}>
        <div id="timecard-title-div">
          {shownCard && <Range controller={controller} shownCard={shownCard} />}
          <QelMessages key={messageArea} id={messageArea} />
          <QelMessages id={timesheetMessageArea} />
        </div>
        {sheet && Timesheet ? (
          <Timesheet
            key={sheet.key}
            host={controller}
            card={sheet.card}
            isReload={sheet.isReload}
          />
        ) : (
          <QelLoad load={card} header="app.time.card.failed">
            {(loaded) => loaded && <Content controller={controller} shownCard={loaded} />}
          </QelLoad>
        )}
      </QelTabs>
    </QelCard>
  );
});

interface PartProps {
  controller: TimeCardController;
  shownCard: ShownCard;
}

const Range = observer(function Range({ controller, shownCard: { range, view } }: PartProps) {
  const text = useText<Key>();
  const dates = useDates();
  const { isMoving, move, showToday } = controller;
  const isWeek = view === 'week';
  return (
    <RangeBar
      title={dates.period({ startDate: range.start, endDate: range.end })}
      previous={text(isWeek ? 'app.time.card.previousWeek' : 'app.time.card.previousPeriod')}
      next={text(isWeek ? 'app.time.card.nextWeek' : 'app.time.card.nextPeriod')}
      isLoading={isMoving}
      onMove={(by) => void move(by)}
      onToday={() => void showToday()}
    />
  );
});

const Content = observer(function Content({ controller, shownCard }: PartProps) {
  const text = useText<Key>();
  const dates = useDates();
  const { range, today, preference, approval, isOpen, compTime } = shownCard;
  const actions = useRef<HTMLDivElement>(null);
  const approve = async () => {
    await controller.approving.run();
    // If the focused button has disappeared, the other actions get the focus.
    if (document.activeElement === document.body) actions.current?.focus({ preventScroll: true });
  };
  const { sentPunches } = controller.account;
  const incompleteDays = isOpen ? range.days.filter(({ state }) => state === 'error') : [];
  const dayToComplete = incompleteDays.find(({ day }) => !sentPunches.has(day));
  // In the current range, future days without entries are left out.
  const days = range.days.filter(({ day, state }) => state || day <= today || today < range.start);
  return (
    <div className="time-card-content" aria-busy={controller.isMoving}>
      <Totals totals={range.totals} preference={preference} />
      {!isOpen && <QelAlert status="INFORMATION" text="app.time.card.locked" />}
      {dayToComplete && (
        <QelAlert
          status="WARNING"
          text={text('app.time.card.mend', dates.day(dayToComplete.day, 'weekday'))}
        />
      )}
      {compTime?.isPending && <QelAlert status="INFORMATION" text="app.time.comp.pendingAlert" />}
      {compTime && compTime.approvedSeconds > 0 && (
        <QelAlert
          status="SUCCESS"
          text={text(
            'app.time.comp.approvedAlert',
            displayDuration(compTime.approvedSeconds, preference),
          )}
        />
      )}
      <QelCardList className="time-card-days">
        {days.map((day) => (
          <DayRow
            key={day.day}
            day={day}
            preference={preference}
            isSent={sentPunches.has(day.day)}
            onOpen={() => openDay(day, shownCard, controller)}
          />
        ))}
      </QelCardList>
      <div ref={actions} tabIndex={-1} className="time-card-actions">
        <OtherActions controller={controller} shownCard={shownCard} />
        {shownCard.timesheet && (
          <QelButton
            text="app.time.card.fill"
            autoId="timeCard.edit"
            waiting={controller.isMoving}
            onClick={() => void controller.edit()}
          />
        )}
        {approval === 'blocked' && (
          <small>
            {incompleteDays[0]
              ? text('app.time.card.lacking', dates.day(incompleteDays[0].day, 'weekday'))
              : text('app.time.employee.timecarddrawer.running')}
          </small>
        )}
        {approval === 'approved' && (
          <QelStatusIndicator
            statusType="SUCCESS"
            text="app.time.employee.timecard.approved"
            autoId="timeCard.approved"
          />
        )}
        {approval && approval !== 'approved' && (
          <QelButton
            kind="primary"
            text="app.time.employee.timecard.approveall"
            autoId="timeCard.approveAll"
            loading={controller.approving.isRunning || controller.isMoving}
            disabled={approval === 'blocked'}
            onClick={() => void approve()}
          />
        )}
      </div>
    </div>
  );
});

const longestLabel = 20;
const shortened = (label: string) =>
  label.length > longestLabel ? `${label.slice(0, longestLabel - 3)}...` : label;

/** Buttons for other parts of the range besides the hours, such as comp time. */
function OtherActions({ controller, shownCard }: PartProps) {
  const text = useText<Key>();
  const { compTime, activeTypes, preference } = shownCard;
  const card = {
    ...shownCard,
    account: controller.account,
    reloadCurrentTimeCard: controller.reload,
  };
  return (
    <>
      {compTime && (
        <QelButton
          kind="tertiary"
          text="app.time.comp.title"
          autoId="timeCard.compTime"
          disabled={!compTime.isOffered}
          onClick={() => openCompTime(card)}
        />
      )}
      {activeTypes.length > 0 && (
        <QelButton
          text={shortened(preference.EmpHomePayAdjustmentsLabel || text('app.time.adjustments'))}
          autoId="timeCard.payAdjustments"
          onClick={() => openAdjustments(card)}
        />
      )}
    </>
  );
}
