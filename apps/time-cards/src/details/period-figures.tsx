import { useController } from '@vandrel/framework/controller';
import { KeyFigure, KeyFigures } from '@vandrel/framework/kit/key-figures';
import { QelLoad } from '@vandrel/framework/kit/load';
import { loadOnce } from '@vandrel/framework/load';
import { undefinedIfMissing } from '@vandrel/time/account';
import { dayEndWallClock, dayStartWallClock, displayDuration } from '@vandrel/time/clock';
import type { Seconds } from '@vandrel/time/records';
import { observer } from 'mobx-react-lite';
import { PeriodApproval } from './period-approval';
import type { CardStage } from './stage-controller';
import { periodStatus } from './statuses';

const textPrefix = 'vandrel.app.time.card';
const testIdPrefix = 'vandrel.app.time.timecarddetails.stage.grid.totals';

/** Loads the planned time of the period. Null if the service doesn't know it. */
function scheduledTime({ context, details }: CardStage) {
  const { from, to } = details.period;
  const request = {
    RangeStartDate: dayStartWallClock(from),
    RangeEndDate: dayEndWallClock(to),
    EmployeeUserIDList: [context.person.UserID],
  };
  return loadOnce(async (): Promise<Seconds | null> => {
    const answer = await context.account
      .call('ADMIN.SCHEDULE.SCHEDULEINFO.GET_WORKER_SCHEDULED_TIME', request)
      .catch(undefinedIfMissing);
    if (!answer) return null;
    const [scheduled] = answer.ScheduledTimeList ?? [];
    // The service leaves out employees without planned shifts, so their planned time is 0.
    return scheduled ? (scheduled.Seconds ?? null) : 0;
  });
}

export const ScheduledHours = observer(function ScheduledHours({ stage }: { stage: CardStage }) {
  const { load } = useController(() => scheduledTime(stage));
  return (
    <KeyFigure label={`${textPrefix}.scheduledHours`} labelId={`${testIdPrefix}.label.scheduled`}>
      <QelLoad load={load} skeleton="…">
        {(seconds) => (
          <span data-testid={`${testIdPrefix}.value.scheduled`}>
            {seconds === null ? '–' : displayDuration(seconds, stage.preference)}
          </span>
        )}
      </QelLoad>
    </KeyFigure>
  );
});

export const PeriodFigures = observer(function PeriodFigures({ stage }: { stage: CardStage }) {
  const card = stage.details.card.value;
  if (!card) return null;
  const { status, employeeText } = periodStatus(card);
  return (
    <KeyFigures>
      <ScheduledHours stage={stage} />
      <KeyFigure label={`${textPrefix}.paidHours`} labelId={`${testIdPrefix}.label.paid`}>
        <span data-testid={`${testIdPrefix}.value.paid`}>
          {displayDuration(card.TotalPaidHours, stage.preference) || '–'}
        </span>
      </KeyFigure>
      {(status || employeeText) && (
        <KeyFigure label={`${textPrefix}.approvals`}>
          <span className="card-approvals">
            <PeriodApproval card={card} autoId={`${testIdPrefix}.approval`} />
            {card.GrandTotals.HasMissingPunch && <stage.kind.MissingPunches stage={stage} />}
          </span>
        </KeyFigure>
      )}
    </KeyFigures>
  );
});
