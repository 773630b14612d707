import { QelButton } from '@vandrel/framework/kit/button';
import { QelCapsule } from '@vandrel/framework/kit/capsule';
import { QelOptionSelector } from '@vandrel/framework/kit/selector';
import { useText } from '@vandrel/framework/locale';
import { observer } from 'mobx-react-lite';
import { avatarOf } from '../../posting/job-record';
import type { Key } from '../texts/en';
import type { ActionsEditor } from './actions-editor';
import type { ActionEntry } from './actions-form';

/** Lets the user choose which colleagues are asked for feedback. */
export const PeopleField = observer(function PeopleField({
  action,
  editor,
}: {
  action: ActionEntry;
  editor: ActionsEditor;
}) {
  const text = useText<Key>();
  const { recipients } = action;
  const options = editor.colleagues.map(({ ueid, displayText }) => ({
    id: ueid,
    displayName: displayText,
  }));
  return (
    <fieldset className="process-people">
      <legend className="required">{text('process.action.people')}</legend>
      {editor.peopleOf(action).map((person) => (
        <QelCapsule
          key={person.ueid}
          text={person.displayText}
          avatar={avatarOf(person)}
          onDismiss={() =>
            editor.set(action, { recipients: recipients.filter((id) => id !== person.ueid) })
          }
        />
      ))}
      <QelOptionSelector
        multiple
        name={`people.${action.key}`}
        header="process.action.people"
        options={options}
        value={options.filter(({ id }) => recipients.includes(id))}
        launcher={<QelButton size="small" icon="cross-plus" text="process.action.people.choose" />}
        onApply={(chosen) =>
          editor.choosePeople(
            action,
            chosen.map(({ id }) => `${id}`),
          )
        }
      />
    </fieldset>
  );
});
