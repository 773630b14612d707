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

const idPrefix = 'vandrel.app.time.admin.schedule';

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
  const { plan, shifts, found, navigateToUserandTime } = controller;
  const personOf = (one: ShiftConflict) =>
    one.UserID ?? shifts.find(({ ScheduleID }) => ScheduleID === one.ScheduleID)?.UserID;
  const people = new Set(found.map(({ UserID }) => UserID));
  // If a filter hides the employee, the conflict is left out, because its shift isn't visible.
  const conflicts = (plan.value?.conflicts ?? []).filter((one) => {
    const person = personOf(one);
    return person === undefined || people.has(person);
  });
  const name = conflicts.map(({ ScheduleID }) => ScheduleID).join();
  const [read, setRead] = useState('');
  const [turnedTo, turnTo] = useState(0);
  const at = Math.min(turnedTo, conflicts.length - 1);
  const conflict = name === read ? undefined : conflicts[at];
  const shift = shifts.find(({ ScheduleID }) => ScheduleID === conflict?.ScheduleID);
  const start = conflict?.ScheduleStartDateTime ?? shift?.StartDateTime;
  const user = found.find(({ UserID }) => UserID === (conflict?.UserID ?? shift?.UserID));
  const told = conflictAlert(conflict, conflicts) ?? {
    text: `${idPrefix}.conflicts.overlap` as const,
    args: [conflict?.UserFirstName ?? '–'],
  };
  const day = start && dates.day(dayIn(start), 'shortWeekday');
  const content = conflict ? [day, text(told.text, ...told.args)].filter(Boolean).join(': ') : '';
  // Analytics doesn't get the employee's name.
  const reported = conflict
    ? [day, text(told.text, ...told.args.map(() => '–'))].filter(Boolean).join(': ')
    : '';
  const notice: ScheduleNotice = {
    status: 'WARNING',
    content: reported,
    linkText: text(`${idPrefix}.conflicts.show`),
    user,
  };
  useEffect(() => {
    if (reported) scheduleAnalytics.showNotice({ status: 'WARNING', content: reported });
  }, [reported]);
  if (!conflict) return null;
  const dismiss = () => {
    scheduleAnalytics.closeNotice(notice);
    setRead(name);
  };
  const show = () => {
    scheduleAnalytics.followNotice(notice);
    if (user && start) navigateToUserandTime(user.UserID, withoutZone(start));
  };
  const turn = (by: number, arrow: string) => {
    scheduleAnalytics.turnNotice(notice, arrow);
    turnTo((at + by + conflicts.length) % conflicts.length);
  };
  return (
    <QelAlert status="WARNING" header={`${idPrefix}.conflicts`} onDismiss={dismiss}>
      <div slot="description" className="time-schedule-conflict">
        <span>{content}</span>
        {user && start && (
          <QelButton
            kind="tertiary"
            size="small"
            text={`${idPrefix}.conflicts.show`}
            onClick={show}
          />
        )}
        {conflicts.length > 1 && (
          <span>
            <IconButton
              icon="chevron-left"
              label={text(`${idPrefix}.conflicts.previous`)}
              onClick={() => turn(-1, 'Previous')}
            />
            {text(`${idPrefix}.conflicts.count`, at + 1, conflicts.length)}
            <IconButton
              icon="chevron-right"
              label={text(`${idPrefix}.conflicts.next`)}
              onClick={() => turn(1, 'Next')}
            />
          </span>
        )}
      </div>
    </QelAlert>
  );
});
