import { useController } from '@vandrel/framework/controller';
import { EditDrawer } from '@vandrel/framework/edit-drawer';
import { QelButton } from '@vandrel/framework/kit/button';
import { EditDrawerFrame } from '@vandrel/framework/kit/edit-drawer-frame';
import { QelField } from '@vandrel/framework/kit/field';
import { agreedToDelete } from '@vandrel/framework/notifications';
import type { PersonKey } from '@vandrel/people/person';
import type { WorkerNote } from '@vandrel/people/records';
import { observer } from 'mobx-react-lite';
import { changeNote, deleteNote, newNoteSave, noteNow } from './notes-service';

export interface NoteDrawerContext {
  person: PersonKey;
  name: string;
  /** The existing notes. */
  known: readonly WorkerNote[];
  /** The note to edit. Missing for a new one. */
  note?: WorkerNote;
}

const noteDrawer = () => {
  let entry: ReturnType<typeof newNoteSave>;
  return new EditDrawer({
    open: ({ person, known, note }: NoteDrawerContext) => {
      entry = newNoteSave(person, known);
      return { text: note?.text ?? '' };
    },
    now: ({ person, note }) => note && noteNow(person, note).then(({ text }) => ({ text })),
    save: ({ text }, { person, note }) =>
      note ? changeNote(person, note, text) : entry.save(text),
    toast: 'people.notes.saved',
  });
};

export const NoteDrawer = observer(function NoteDrawer() {
  const edit = useController(noteDrawer);
  const { note, name } = edit.context ?? {};
  const remove = async () => {
    if (
      await agreedToDelete({ header: 'people.notes.deleteHeader', text: 'people.notes.deleteText' })
    )
      await edit.send((_, { person }) => deleteNote(person, note!), {
        toast: 'people.notes.deleted',
      });
  };
  return (
    <EditDrawerFrame
      edit={edit}
      title={note ? 'people.notes.edit' : 'people.notes.add'}
      subtitle={name}
      actions={
        note && (
          <QelButton
            kind="tertiary"
            destructive
            text="qel.core.label.delete"
            onClick={() => void remove()}
          />
        )
      }
    >
      {() => (
        <QelField
          {...edit.field('text')}
          rows={6}
          label="people.notes.text"
          required
          error="people.notes.missing"
        />
      )}
    </EditDrawerFrame>
  );
});
