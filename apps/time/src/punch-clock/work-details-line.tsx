import { QelButton } from '@vandrel/framework/kit/button';
import { QelLoad } from '@vandrel/framework/kit/load';
import { punchTypes, type StatusType, statusTypes } from '@vandrel/time/codes';
import type { TimePreference } from '@vandrel/time/records';
import { observer } from 'mobx-react-lite';
import type { PunchClockController } from './punch-clock-controller';
import { WorkDetailsSummary } from './work-details-summary';

interface WorkDetailsLineProps {
  clock: PunchClockController;
  status: StatusType | undefined;
  preference: TimePreference;
}

/**
 * Shows and changes the work details of the next punch. For employees at work, a change applies
 * immediately.
 */
export const WorkDetailsLine = observer(function WorkDetailsLine({
  clock,
  status,
  preference,
}: WorkDetailsLineProps) {
  const isWorking = status === statusTypes.WORKING;
  return (
    <QelLoad load={clock.levels} text="app.time.workDetails.failed">
      {(levels) =>
        !levels.isEmpty && (
          <div className="punch-clock-work">
            {clock.namedWorkDetails && (
              <WorkDetailsSummary
                levels={levels}
                details={clock.namedWorkDetails}
                preference={preference}
                autoId="punchClock.workDetails"
              />
            )}
            <QelButton
              kind="tertiary"
              text={isWorking ? 'app.time.punch.transfer' : 'app.time.workDetails.change'}
              autoId={isWorking ? 'punchClock.transfer' : 'punchClock.changeWorkDetails'}
              loading={clock.punching === punchTypes.TRANSFER}
              disabled={clock.punching !== undefined && clock.punching !== punchTypes.TRANSFER}
              onClick={() =>
                void (isWorking ? clock.punch(punchTypes.TRANSFER) : clock.changeWorkDetails())
              }
            />
          </div>
        )
      }
    </QelLoad>
  );
});
