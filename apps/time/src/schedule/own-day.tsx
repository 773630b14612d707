import type { Day } from '@vandrel/core/day';
import { useController } from '@vandrel/framework/controller';
import { QelAlert } from '@vandrel/framework/kit/alert';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelCard } from '@vandrel/framework/kit/card';
import { QelLoad } from '@vandrel/framework/kit/load';
import { QelMessages } from '@vandrel/framework/kit/messages';
import { QelCardList } from '@vandrel/framework/kit/rows';
import { QelStatusIndicator } from '@vandrel/framework/kit/status-indicator';
import { useText } from '@vandrel/framework/locale';
import type { TimeAccount } from '@vandrel/time/account';
import { displayDuration, displayTime } from '@vandrel/time/clock';
import { eventTypes } from '@vandrel/time/codes';
import type { TimePreference } from '@vandrel/time/records';
import type { DayEntry } from '@vandrel/time/schedules';
import { observer } from 'mobx-react-lite';
import { OwnDayController, ownDayMessageArea } from './own-day-controller';
import { stretchKindOf, stretchNames } from './stretch-names';
import type { Key } from './texts/en';

export interface DayProps {
  account: TimeAccount;
  selectedDate: Day;
}

/**
 * Shows the user's own shifts and time off on a day. Future shifts can be offered to colleagues.
 */
export const OwnDay = observer(function OwnDay({ account, selectedDate }: DayProps) {
  const text = useText<Key>();
  const own = useController(() => new OwnDayController(account, selectedDate));
  const { day, canPost, canCancel, posting, cancelling } = own;
  const action = (
    <>
      {canPost && (
        <QelButton
          text="app.time.schedule.offer"
          loading={posting.isRunning}
          autoId="myScheduleCard.post"
          onClick={() => void posting.run()}
        />
      )}
      {canCancel && (
        <QelButton
          text="app.time.schedule.takeBack"
          loading={cancelling.isRunning}
          autoId="myScheduleCard.cancelPost"
          onClick={() => void cancelling.run()}
        />
      )}
    </>
  );
  return (
    <QelCard
      header="app.time.schedule.own"
      actions={(canPost || canCancel) && action}
      autoId="myScheduleCard"
    >
      <QelLoad load={day} header="app.time.schedule.ownFailed">
        {({ dayDetails, preference }) =>
          dayDetails.length === 0 ? (
            <p>{text('app.time.schedule.none')}</p>
          ) : (
            <div className="schedule-day">
              <Details own={own} entries={dayDetails} preference={preference} />
              {canCancel && <QelAlert status="INFORMATION" text="app.time.schedule.posted" />}
            </div>
          )
        }
      </QelLoad>
      <QelMessages id={ownDayMessageArea} />
    </QelCard>
  );
});

interface DetailsProps {
  own: OwnDayController;
  entries: readonly DayEntry[];
  preference: TimePreference;
}

const Details = observer(function Details({ own, entries, preference }: DetailsProps) {
  const text = useText();
  const hasUnits = entries.some((one) => one.LaborLevelHierarchyDisplayNames?.some(Boolean));
  const hasJobs = entries.some((one) => one.JobCostingDisplayName);
  const hasDistributions = entries.some((one) => one.LaborDistributionDisplayName);
  const nameText = (name?: string) => name || text('app.time.shared.unassigned');
  const workDetailsOf = (entry: DayEntry) => {
    const units = entry.LaborLevelHierarchyDisplayNames ?? [];
    return [
      hasUnits && units.map(nameText).join(' › '),
      hasJobs && nameText(entry.JobCostingDisplayName),
      hasDistributions && nameText(entry.LaborDistributionDisplayName),
    ];
  };
  return (
    <QelCardList>
      {entries.map((entry) => {
        const { isWork } = entry;
        const kind = isWork ? stretchKindOf(entry.PayTypeID) : undefined;
        const isPause = kind === 'meal' || kind === 'break';
        const workDetails = isWork && !isPause ? workDetailsOf(entry) : [];
        const lines = [...workDetails, entry.Notes].filter((line): line is string => Boolean(line));
        return (
          <li key={`${entry.ScheduleID} ${entry.PayTypeID} ${entry.StartDateTime}`}>
            <span>
              <strong>{kind ? text(stretchNames[kind]) : entry.PayTypeName}</strong>
              <span className="schedule-times">
                {displayTime(entry.StartDateTime, preference)}
                {kind !== 'transfer' && ` – ${displayTime(entry.EndDateTime, preference)}`}
              </span>
              {lines.map((line) => (
                <small key={line}>{line}</small>
              ))}
            </span>
            {isWork && own.postedShiftIds.includes(entry.ScheduleID) && !isPause && (
              <QelStatusIndicator statusType="INFORMATION" text="app.time.schedule.offered" />
            )}
            {!isWork && entry.EventType === eventTypes.TIMEOFF_APPROVED && (
              <QelStatusIndicator statusType="SUCCESS" text="app.time.schedule.approved" />
            )}
            {!isWork && entry.EventType === eventTypes.TIMEOFF_REQUESTED && (
              <QelStatusIndicator statusType="WARNING" text="app.time.schedule.requested" />
            )}
            <span className="schedule-hours">
              {displayDuration(entry.DurationSeconds, preference)}{' '}
              <small>{text('app.time.schedule.hours')}</small>
            </span>
          </li>
        );
      })}
    </QelCardList>
  );
});
