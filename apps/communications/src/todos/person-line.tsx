import './todos.css';
import { initials } from '@vandrel/core/person-name';
import { QelAvatar } from '@vandrel/framework/kit/avatar';
import { useText } from '@vandrel/framework/locale';
import { nameOf, type Recipient } from '../records';
import type { Key } from '../texts/en';

export function PersonLine({ person, autoId }: { person: Recipient; autoId?: string }) {
  const text = useText<Key>();
  const { firstName, lastName, avatarId, employeeId } = person;
  return (
    <span className="todos-person">
      <QelAvatar
        size="small"
        imageId={avatarId ?? undefined}
        initials={initials(firstName, lastName)}
      />
      <span data-testid={autoId}>
        {nameOf(person) || text('todos.unknown')}
        {employeeId && <small>{text('todos.employeeId', employeeId)}</small>}
      </span>
    </span>
  );
}
