import './reminders.css';
import { lastNameFirst } from '@vandrel/core/person-name';
import { useController } from '@vandrel/framework/controller';
import { QelCard } from '@vandrel/framework/kit/card';
import { useDates } from '@vandrel/framework/kit/dates';
import { EditDrawerFrame } from '@vandrel/framework/kit/edit-drawer-frame';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { useText } from '@vandrel/framework/locale';
import type { ReminderUser } from '@vandrel/time/letters';
import type { UserId } from '@vandrel/time/records';
import { observer } from 'mobx-react-lite';
import { type ReminderKind, recipientsFor, reminderKinds, selectedUserIds } from './recipients';
import { ReminderSender } from './reminder-sender';
import type { Key } from './texts/en';

const textPrefix = 'vandrel.app.time.admin.reminders';
const testIdPrefix = 'vandrel.app.time.timecard.details.remindersdrawer';

/** The drawer that reminds employees and managers of open time cards. */
export const SendRemindersDrawer = observer(function SendRemindersDrawer() {
  const dates = useDates();
  const { edit } = useController(() => new ReminderSender());
  const { value, context } = edit;
  return (
    <EditDrawerFrame
      edit={edit}
      title={`${textPrefix}.title`}
      subtitle={context && dates.period({ startDate: context.from, endDate: context.to })}
      save={`${textPrefix}.send`}
      canSave={value && selectedUserIds(value).length > 0}
    >
      {(edited) => {
        const groups = reminderKinds
          .map((kind) => ({ kind, users: recipientsFor(kind, edited) }))
          .filter(({ users }) => users.length > 0);
        if (groups.length === 0) return <QelEmptyStateMessage title={`${textPrefix}.nobody`} />;
        return groups.map(({ kind, users }) => (
          <Recipients
            key={kind}
            kind={kind}
            users={users}
            selected={edited[kind]}
            onChange={(selected) => edit.change({ [kind]: selected })}
          />
        ));
      }}
    </EditDrawerFrame>
  );
});

interface RecipientsProps {
  kind: ReminderKind;
  users: readonly ReminderUser[];
  selected: readonly UserId[];
  onChange(selected: readonly UserId[]): void;
}

function Recipients({ kind, users, selected, onChange }: RecipientsProps) {
  const text = useText<Key>();
  const toggle = (id: UserId, isSelected: boolean) =>
    onChange(isSelected ? [...selected, id] : selected.filter((other) => other !== id));
  const hasAll = selected.length === users.length;
  return (
    <QelCard
      collapsible
      header={`${textPrefix}.${kind}` satisfies Key}
      autoId={`${testIdPrefix}.card.${kind}`}
    >
      <fieldset className="reminder-users">
        <legend>{text(`${textPrefix}.sendTo`)}</legend>
        <label>
          <input
            ref={(box) => {
              if (box) box.indeterminate = selected.length > 0 && !hasAll;
            }}
            type="checkbox"
            checked={hasAll}
            onChange={() => onChange(hasAll ? [] : users.map(({ UserID }) => UserID))}
          />
          <span>{text(`${textPrefix}.all`, users.length)}</span>
        </label>
        {users.map(({ UserID, FirstName, LastName, Type }) => (
          <label key={UserID}>
            <input
              type="checkbox"
              id={`reminder-user-${UserID}`}
              data-parent={kind}
              aria-label={text(`${textPrefix}.select`, LastName, FirstName)}
              data-testid={`${testIdPrefix}.userid.${UserID}`}
              checked={selected.includes(UserID)}
              onChange={({ target }) => toggle(UserID, target.checked)}
            />
            <span data-testid={`${testIdPrefix}.username.${UserID}`}>
              {lastNameFirst(LastName, FirstName)}
            </span>
            {Type === 'PRIMARY_MANAGER' && <small>{text(`${textPrefix}.manager`)}</small>}
          </label>
        ))}
      </fieldset>
    </QelCard>
  );
}
