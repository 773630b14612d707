import './todos.css';
import { initials, standardFormatName } from '@vandrel/core/person-name';
import { QelAvatar } from '@vandrel/framework/kit/avatar';
import { useText } from '@vandrel/framework/locale';
import type { Recipient } from '../records';
import type { Key } from '../texts/en';

/** Who it is, with a picture. */
export function PersonLine({ person: { firstName, middleName, lastName, avatarId, employeeId } }: { person: Recipient }) {
  const text = useText<Key>();
  return (
    <span className="todos-person">
      <QelAvatar size="small" imageId={avatarId ?? undefined} initials={initials(firstName, lastName)} />
      <span>
        {standardFormatName(firstName, middleName, lastName) || text('todos.unknown')}
        {employeeId && <small>{text('todos.employeeId', employeeId)}</small>}
      </span>
    </span>
  );
}
