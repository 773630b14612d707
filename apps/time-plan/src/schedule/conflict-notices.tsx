import { QelAlert } from '@vandrel/framework/kit/alert';
import { QelButton } from '@vandrel/framework/kit/button';
import { useDates } from '@vandrel/framework/kit/dates';
import { IconButton } from '@vandrel/framework/kit/icon-button';
import { useText } from '@vandrel/framework/locale';
import { dayIn, withoutZone } from '@vandrel/time/clock';
import type { ShiftConflict } from '@vandrel/time/schedule';
import { observer } from 'mobx-react-lite';
import { useEffect, useState } from 'react';
import { conflictAlert } from '../shifts/alerts';
import type { Key as ShiftKey } from '../shifts/texts/en';
import { type ScheduleNotice, scheduleAnalytics } from './schedule-analytics';
import type { ScheduleController } from './schedule-controller';
import type { Key } from './texts/en';

const textPrefix = 'vandrel.app.time.admin.schedule';

/**
 * Shows the conflicts of the week's shifts, one at a time. Closed messages stay hidden until there
 * are new conflicts.
 */
export const ConflictNotices = observer(function ConflictNotices({
  controller,
}: {
  controller: ScheduleController;
}) {
  const text = useText<Key | ShiftKey>();
  const dates = useDates();
  const { plan, shifts, matchingPeople, navigateToUserandTime } = controller;
  const shiftOf = (conflict: ShiftConflict | undefined) =>
    shifts.find(({ ScheduleID }) => ScheduleID === conflict?.ScheduleID);
  const userIdOf = (conflict: ShiftConflict | undefined) =>
    conflict?.UserID ?? shiftOf(conflict)?.UserID;
  const visibleUserIds = new Set(matchingPeople.map(({ UserID }) => UserID));
  // If a filter hides the employee, the conflict is left out, because its shift isn't visible.
  const conflicts = (plan.value?.conflicts ?? []).filter((one) => {
    const userId = userIdOf(one);
    return userId === undefined || visibleUserIds.has(userId);
  });
  const conflictIds = conflicts.map(({ ScheduleID }) => ScheduleID).join();
  const [closedIds, setClosedIds] = useState('');
  const [chosenIndex, setChosenIndex] = useState(0);
  const index = Math.min(chosenIndex, conflicts.length - 1);
  const conflict = conflictIds === closedIds ? undefined : conflicts[index];
  const start = conflict?.ScheduleStartDateTime ?? shiftOf(conflict)?.StartDateTime;
  const user = matchingPeople.find(({ UserID }) => UserID === userIdOf(conflict));
  const alert = conflictAlert(conflict, conflicts) ?? {
    text: `${textPrefix}.conflicts.overlap` as const,
    args: [conflict?.UserFirstName ?? '–'],
  };
  const day = start && dates.day(dayIn(start), 'shortWeekday');
  const contentWith = (args: readonly unknown[]) =>
    conflict ? [day, text(alert.text, ...args)].filter(Boolean).join(': ') : '';
  // Analytics doesn't get the employee's name.
  const anonymousContent = contentWith(alert.args.map(() => '–'));
  const notice: ScheduleNotice = {
    status: 'WARNING',
    content: anonymousContent,
    linkText: text(`${textPrefix}.conflicts.show`),
    user,
  };
  useEffect(() => {
    if (anonymousContent)
      scheduleAnalytics.showNotice({ status: 'WARNING', content: anonymousContent });
  }, [anonymousContent]);
  if (!conflict) return null;
  const dismiss = () => {
    scheduleAnalytics.closeNotice(notice);
    setClosedIds(conflictIds);
  };
  const show = () => {
    scheduleAnalytics.followNotice(notice);
    if (user && start) navigateToUserandTime(user.UserID, withoutZone(start));
  };
  const showNext = (by: -1 | 1) => {
    scheduleAnalytics.turnNotice(notice, by > 0 ? 'Next' : 'Previous');
    setChosenIndex((index + by + conflicts.length) % conflicts.length);
  };
  return (
    <QelAlert status="WARNING" header={`${textPrefix}.conflicts`} onDismiss={dismiss}>
      <div slot="description" className="time-schedule-conflict">
        <span>{contentWith(alert.args)}</span>
        {user && start && (
          <QelButton
            kind="tertiary"
            size="small"
            text={`${textPrefix}.conflicts.show`}
            onClick={show}
          />
        )}
        {conflicts.length > 1 && (
          <span>
            <IconButton
              icon="chevron-left"
              label={text(`${textPrefix}.conflicts.previous`)}
              onClick={() => showNext(-1)}
            />
            {text(`${textPrefix}.conflicts.count`, index + 1, conflicts.length)}
            <IconButton
              icon="chevron-right"
              label={text(`${textPrefix}.conflicts.next`)}
              onClick={() => showNext(1)}
            />
          </span>
        )}
      </div>
    </QelAlert>
  );
});
