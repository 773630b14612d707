import { initials, lastNameFirst } from '@vandrel/core/person-name';
import { openDrawer } from '@vandrel/framework/drawers';
import { QelAvatar } from '@vandrel/framework/kit/avatar';
import { useText } from '@vandrel/framework/locale';
import type { TimeAccount } from '@vandrel/time/account';
import type { ScheduleEmployee } from '@vandrel/time/schedule';
import type { ReactNode } from 'react';
import type { Key } from './texts/en';

interface PersonLineProps {
  person: ScheduleEmployee;
  account: TimeAccount;
  autoId?: string;
  /** More information below the name, such as the hours. */
  children?: ReactNode;
}

export const nameOf = ({ FirstName, LastName }: ScheduleEmployee): string =>
  lastNameFirst(LastName, FirstName);

/** The header of an employee's row. Clicking the name shows the employee's availability. */
export function PersonLine({ person, account, autoId, children }: PersonLineProps) {
  const text = useText<Key>();
  const name = nameOf(person);
  const open = () =>
    openDrawer(
      'vandrel.app.time.admin.drawers.AdminScheduleDrawers.AdminScheduleAvailabilityDrawer',
      {
        name,
        userId: person.UserID,
        ssoCaid: account.ssoCaid,
      },
    );
  return (
    <div className="time-schedule-person">
      <QelAvatar
        size="small"
        autoId={autoId}
        initials={initials(person.FirstName, person.LastName)}
        color={((person.UserID % 5) + 1) as 1 | 2 | 3 | 4 | 5}
      />
      <span>
        <button
          type="button"
          title={text('vandrel.app.time.admin.schedule.availability', name)}
          onClick={open}
        >
          {name}
        </button>
        <small>
          {person.EmpIdentifier && `${person.EmpIdentifier} · `}
          <span>{children}</span>
        </small>
      </span>
    </div>
  );
}
