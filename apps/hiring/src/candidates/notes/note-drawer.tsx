import { useController } from '@vandrel/framework/controller';
import { EditDrawer } from '@vandrel/framework/edit-drawer';
import { objection } from '@vandrel/framework/errors';
import { IdempotentSave, isRecent } from '@vandrel/framework/idempotent-save';
import { EditDrawerFrame } from '@vandrel/framework/kit/edit-drawer-frame';
import { QelField } from '@vandrel/framework/kit/field';
import { useText } from '@vandrel/framework/locale';
import { once } from 'es-toolkit';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { candidateService } from '../client';
import { IndividualsField } from '../opened/individuals-field';
import type { CandidateSubject } from '../opened/subject';
import type { Individual, Note, NoteDraft } from '../records';
import type { Key } from '../texts/en';
import { noteAnalytics } from './note-analytics';

export interface NoteDrawerContext {
  subject: CandidateSubject;
  /** Missing for a new note. */
  noteId?: string;
}

interface NoteForm {
  title: string;
  text: string;
  visibleTo: readonly Individual[];
}

const formOf = ({ title = '', text = '', visibleTo = [] }: Partial<Note> = {}): NoteForm => ({
  title,
  text,
  visibleTo,
});
const draftOf = ({ title, text, visibleTo }: NoteForm): NoteDraft => ({
  title: title.trim(),
  text: text.trim(),
  visibleTo: visibleTo.map(({ ueid }) => ueid),
});

const notesOf = async ({ caid, applicantId }: CandidateSubject): Promise<Note[]> =>
  await candidateService.notes({ caid, applicantId });

export async function loadNote({ subject, noteId }: Required<NoteDrawerContext>): Promise<Note> {
  const notes = await notesOf(subject);
  const note = notes.find(({ id }) => id === noteId);
  if (!note) throw objection('candidate.note.gone');
  return note;
}

class NoteController {
  readonly edit = new EditDrawer<NoteForm, NoteDrawerContext>({
    open: (context) => this.load(context) ?? formOf(),
    loadCurrent: (context) => this.load(context),
    save: (form) => this.save(draftOf(form)),
    toast: 'candidate.note.saved',
    onLeaveQuestion: ({ cause }) => noteAnalytics.ask(this.isEdit, cause),
    onLeaveAnswer: (stays) => noteAnalytics.answer(this.isEdit, stays),
    onLeave: ({ cause }) => {
      const { text, visibleTo } = this.edit.value ?? formOf();
      if (cause === 'cancel')
        noteAnalytics.cancel(this.isEdit, this.subject, text.length, visibleTo.length);
    },
  });
  private readonly creation = new IdempotentSave<NoteDraft, Note | undefined>({
    create: (draft, requestId) => candidateService.addNote(this.key, { ...draft, requestId }),
    find: () => notesOf(this.subject),
    isIt: ({ text, title = '', isOwn, created }, draft) =>
      isOwn === true &&
      text === draft.text &&
      title === draft.title &&
      isRecent({ createdDate: created }),
    change: ({ id }, draft) => candidateService.saveNote({ ...this.key, noteId: id }, draft),
  });

  readonly connect = this.edit.connect;

  get subject(): CandidateSubject {
    return this.edit.context!.subject;
  }
  get isEdit(): boolean {
    return this.edit.context?.noteId !== undefined;
  }
  private get key() {
    const { caid, applicantId } = this.subject;
    return { caid, applicantId };
  }

  private load({ subject, noteId }: NoteDrawerContext): Promise<NoteForm> | undefined {
    return noteId === undefined ? undefined : loadNote({ subject, noteId }).then(formOf);
  }
  private async save(draft: NoteDraft) {
    const { noteId } = this.edit.context!;
    if (noteId === undefined) await this.creation.save(draft);
    else await candidateService.saveNote({ ...this.key, noteId }, draft);
    noteAnalytics.save(this.isEdit, this.subject, draft.text.length, draft.visibleTo.length);
  }
}

/** Writes a note about a candidate. Only the author and the chosen colleagues can read it. */
export const NoteDrawer = observer(function NoteDrawer() {
  const controller = useController(() => new NoteController());
  const { edit, isEdit } = controller;
  return (
    <EditDrawerFrame
      edit={edit}
      title={isEdit ? 'candidate.note.edit' : 'candidate.note.add'}
      subtitle={edit.context?.subject.name}
    >
      {() => <Fields controller={controller} />}
    </EditDrawerFrame>
  );
});

function Fields({ controller }: { controller: NoteController }) {
  const text = useText<Key>();
  const { edit, isEdit, subject } = controller;
  const [reportTitleOnce] = useState(() => once(() => noteAnalytics.title(isEdit, subject)));
  const title = edit.field('title');
  const changeTitle = (value: string) => {
    title.onChange(value);
    reportTitleOnce();
  };
  return (
    <div className="candidate-form">
      <QelField {...title} label="candidate.note.title" onChange={changeTitle} />
      <QelField
        {...edit.field('text')}
        rows={7}
        label="candidate.note.text"
        required
        error="candidate.note.missing"
      />
      <fieldset className="candidate-group">
        <legend>{text('candidate.note.visibleTo')}</legend>
        <IndividualsField
          {...edit.field('visibleTo')}
          subject={subject}
          header="candidate.note.visibleTo"
          launcher="candidate.individuals.choose"
          analytics={{
            open: (count) => noteAnalytics.openReaders(isEdit, subject, count),
            search: (counts) => noteAnalytics.searchReaders(isEdit, subject, counts),
            apply: (counts) => noteAnalytics.applyReaders(isEdit, subject, counts),
            cancel: (counts) => noteAnalytics.cancelReaders(isEdit, subject, counts),
            remove: (count) => noteAnalytics.removeReader(isEdit, subject, count),
          }}
        />
      </fieldset>
    </div>
  );
}
