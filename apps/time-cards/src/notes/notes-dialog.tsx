import { type DialogProps, openDialog } from '@vandrel/framework/dialogs';
import { QelButton } from '@vandrel/framework/kit/button';
import { useDates } from '@vandrel/framework/kit/dates';
import { DialogFrame } from '@vandrel/framework/kit/dialog-frame';
import { Fact, Facts } from '@vandrel/framework/kit/facts';
import { useText } from '@vandrel/framework/locale';
import { dayIn } from '@vandrel/time/clock';
import type { PromptAnswer, WallClock } from '@vandrel/time/records';
import type { Key } from './texts/en';

const textPrefix = 'vandrel.app.time.shared.components.taaNotesModal';

interface Note {
  noteType: 'employee' | 'manager';
  /** The author of the note, as a text key or a ready text. */
  noteHeader: string;
  noteBody: string;
}
/** The employee's answers to the questions at a punch. */
interface PromptNote {
  noteType: 'punchPrompt';
  noteHeader: string;
  noteBody: readonly PromptAnswer[];
}
export interface NotesDialogData {
  title?: string;
  date: WallClock;
  notes: readonly (Note | PromptNote)[];
}

export const managerHeader: Key = `${textPrefix}.manager.label`;

/**
 * Shows the notes of employees and managers on one entry. `autoId` is the prefix for the ids of its
 * parts.
 */
export function openNotes(context: NotesDialogData, autoId: string): void {
  void openDialog(NotesDialog, { ...context, autoId }, { width: 480 });
}

function NotesDialog({ data, hide }: DialogProps<NotesDialogData & { autoId: string }>) {
  const text = useText<Key>();
  const dates = useDates();
  const { title = `${textPrefix}.title` satisfies Key, date, notes, autoId } = data;
  const closeButton = (
    <QelButton
      kind="primary"
      text="qel.core.label.close"
      autoId={`${autoId}.close`}
      onClick={() => hide()}
    />
  );
  return (
    <DialogFrame title={title} autoId={`${autoId}.notes`} actions={closeButton}>
      <p>{dates.day(dayIn(date))}</p>
      <Facts>
        {notes.map((note, index) => (
          <Fact key={index} label={note.noteHeader}>
            {note.noteType === 'punchPrompt'
              ? note.noteBody.map(({ QuestionText, AnswerData }) => (
                  <div key={QuestionText}>
                    {QuestionText} <strong>{AnswerData || text(`${textPrefix}.unanswered`)}</strong>
                  </div>
                ))
              : note.noteBody}
          </Fact>
        ))}
      </Facts>
    </DialogFrame>
  );
}
