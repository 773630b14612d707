import { useController } from '@vandrel/framework/controller';
import { EditDrawer } from '@vandrel/framework/edit-drawer';
import { QelButton } from '@vandrel/framework/kit/button';
import { EditDrawerFrame } from '@vandrel/framework/kit/edit-drawer-frame';
import { QelField } from '@vandrel/framework/kit/field';
import { agreedToDelete } from '@vandrel/framework/notifications';
import type { PersonKey } from '@vandrel/people/person';
import type { WorkerNote } from '@vandrel/people/records';
import { observer } from 'mobx-react-lite';
import { changeNote, deleteNote, loadNote, newNoteSave } from './notes-service';

export interface NoteDrawerContext {
  person: PersonKey;
  name: string;
  existingNotes: readonly WorkerNote[];
  /** The note to edit. Missing for a new one. */
  note?: WorkerNote;
}

const noteDrawer = () => {
  let newNote: ReturnType<typeof newNoteSave>;
  return new EditDrawer({
    open: ({ person, existingNotes, note }: NoteDrawerContext) => {
      newNote = newNoteSave(person, existingNotes);
      return { text: note?.text ?? '' };
    },
    async loadCurrent({ person, note }) {
      if (!note) return undefined;
      const { text } = await loadNote(person, note);
      return { text };
    },
    save: ({ text }, { person, note }) =>
      note ? changeNote(person, note, text) : newNote.save(text),
    toast: 'people.notes.saved',
  });
};

export const NoteDrawer = observer(function NoteDrawer() {
  const edit = useController(noteDrawer);
  const { note, name } = edit.context ?? {};
  const remove = async () => {
    const isConfirmed = await agreedToDelete({
      header: 'people.notes.deleteHeader',
      text: 'people.notes.deleteText',
    });
    if (!isConfirmed) return;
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
