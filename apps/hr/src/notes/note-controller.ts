import { trackOutcome } from '@vandrel/framework/analytics';
import { EditDrawer } from '@vandrel/framework/edit-drawer';
import { objection, UserCancellationError } from '@vandrel/framework/errors';
import { IdempotentSave, isRecent } from '@vandrel/framework/idempotent-save';
import { Load } from '@vandrel/framework/load';
import { translator } from '@vandrel/framework/locale';
import { agreedTo, mustAgreeTo } from '@vandrel/framework/notifications';
import { openOutside } from '@vandrel/framework/open-outside';
import { htmlregistry } from '@vandrel/framework/page';
import type { Place } from '@vandrel/framework/place';
import { isStaff } from '@vandrel/framework/runtime-config';
import { userInfo } from '@vandrel/framework/user';
import { extensionOf } from '@vandrel/zarnet/file-types';
import type { Note, NoteTag } from '../data/notes';
import { ownWeid } from '../data/performance-service';
import {
  closeDrawerActionOf,
  type FormShown,
  type NoteFacts,
  noteFileAnalytics,
  noteFormAnalytics,
  noteTimings,
} from './analytics';
import { EditedFile } from './edited-file';
import { isNewFile, openOrShowError } from './files';
import { formOf, inputOf, isNewlyShared, isSaved, meetingChange, type NoteForm } from './note-form';
import { isOwn, type NoteSubject, notes, tellNotesChange } from './notes-service';
import type { Key } from './texts/en';

const textOf = translator<Key>();

export interface NoteDrawerContext {
  subject: NoteSubject;
  /** Missing for a new note. */
  logId?: string;
}

/**
 * Controls the form for a note. Administrators and employees can write notes, but only
 * administrators can change theirs.
 */
export class NoteController {
  readonly edit = new EditDrawer<NoteForm, NoteDrawerContext>({
    open: ({ subject, logId }) => {
      const readers = isOwn(subject) ? this.worker : this.administrators;
      const loadingReaders = readers.clearAndLoad(subject.ssoCaid);
      if (!logId) return formOf({}, userInfo().guid);
      return this.read(subject, logId, loadingReaders);
    },
    loadCurrent: ({ subject, logId }) => (logId ? this.read(subject, logId) : undefined),
    save: (form) => this.save(form),
    toast: 'notes.saved',
    onLeaveQuestion: (leave) =>
      noteFormAnalytics.asked(this.subject, this.mode, closeDrawerActionOf(leave)),
    onLeaveAnswer: (stays) => noteFormAnalytics.answered(this.subject, this.mode, stays),
    onLeave: (leave) => {
      // The save may have worked and only the response was lost, so the lists reload.
      if (this.edit.knownRecord.isInDoubt)
        tellNotesChange(this.storedNote ? 'EDIT' : 'NEW', this.subject);
      if (leave.wasDirty || leave.cause === 'cancel')
        noteFormAnalytics.cancel(this.formShown, closeDrawerActionOf(leave));
    },
  });
  readonly file = new EditedFile(this.edit);
  /** The administrators with whom the note can be shared. */
  readonly administrators = new Load(async (caid: string) => {
    const found = await notes.administrators(caid);
    if (!this.formShown.isEdit) noteTimings.endForm(this.subject, found.length);
    return found;
  });
  /** The user as an employee, with the supervisor who will read the note. */
  readonly worker = new Load(async (caid: string) => {
    const found = await notes.ownWorker(caid);
    noteTimings.endForm(this.subject, 0);
    return found;
  });
  /** The note as it was last loaded. Undefined for a new note. */
  private storedNote: Note | undefined = undefined;
  private newNoteSave: IdempotentSave<NoteForm, Note | undefined> | undefined = undefined;

  connect(place: Place) {
    this.edit.connect(place);
    return [this.administrators.end, this.worker.end];
  }

  get subject(): NoteSubject {
    return this.edit.context!.subject;
  }
  get formShown(): FormShown {
    return { subject: this.subject, isEdit: this.edit.context?.logId !== undefined };
  }
  /**
   * False for the firm's staff, who can only look at the form. Also false for employees without a
   * supervisor, because nobody could read the note.
   */
  get maySave(): boolean {
    if (isStaff() || !this.file.canBeSent) return false;
    return !isOwn(this.subject) || Boolean(this.worker.value?.supervisor?.user?.userId);
  }
  private get mode() {
    return this.formShown.isEdit ? 'Edit' : 'Add';
  }

  readonly tick = (tag: NoteTag, isIn: boolean): void =>
    noteFormAnalytics.tickTag(this.formShown, tag, isIn);
  readonly share = (isShared: boolean): void => {
    this.edit.change({ isShared });
    noteFormAnalytics.shareWithEmployee(this.formShown, isShared);
  };
  readonly chooseFile = (): void => {
    noteFileAnalytics.add(this.formShown);
    this.file.choose({ form: this.formShown });
  };
  readonly removeFile = ({ name }: { name: string }): void => {
    noteFileAnalytics.removeInForm(this.formShown, extensionOf(name));
    this.file.remove();
  };
  readonly download = (): void => {
    const { value } = this.file;
    if (!value || isNewFile(value)) return;
    noteFormAnalytics.download(this.subject, this.mode, extensionOf(value.name));
    openOrShowError(() => notes.download(this.subject, this.storedNote!.id, value));
  };

  /**
   * The address of an outside service that plans meetings. Undefined if this portal doesn't work
   * with one.
   */
  get scheduler(): string | undefined {
    return htmlregistry.paths['vandrel.hr.scheduler'];
  }
  readonly schedule = (): void => {
    noteFormAnalytics.openScheduler(this.formShown, this.scheduler!);
    openOrShowError(() => openOutside(this.scheduler!));
  };

  private inputOf(form: NoteForm) {
    return inputOf(form, this.subject, userInfo().guid, this.storedNote);
  }
  private async read(
    subject: NoteSubject,
    logId: string,
    loadingReaders?: Promise<void>,
  ): Promise<NoteForm> {
    this.storedNote = await notes.read(subject, logId);
    await loadingReaders;
    const form = formOf(this.storedNote, userInfo().guid);
    const { value: administrators } = this.administrators;
    if (!administrators) return form;
    // Readers who are no longer administrators can't be sent again.
    const administratorIds = administrators.map(({ userId }) => userId);
    return { ...form, readers: form.readers.filter((id) => administratorIds.includes(id)) };
  }

  private async save(form: NoteForm): Promise<void> {
    const { subject, storedNote } = this;
    await this.confirmReaders(form);
    const report = (isDone: boolean) => {
      const { hasAccess = [], ...note } = this.inputOf(form);
      const facts: NoteFacts = {
        note,
        isSharedWithWorker: form.isShared,
        hasAttachments: form.file !== undefined,
        totalPeopleSharedWith: hasAccess.length,
        isDone,
      };
      if (storedNote) noteFormAnalytics.save(subject, facts);
      else noteFormAnalytics.saveNew(subject, facts);
    };
    this.newNoteSave ??= this.createNewNoteSave();
    if (storedNote) noteTimings.beginSave();
    else noteTimings.beginNew();
    const saving = storedNote
      ? this.change(form, storedNote)
      : this.newNoteSave.save(form).then(() => tellNotesChange('NEW', subject));
    await trackOutcome(this.file.watchSaving<unknown>(saving), report);
    if (storedNote) noteTimings.endSave();
    else noteTimings.endNew(subject, form.file !== undefined);
    const change = meetingChange(storedNote?.meetingUrl, form.meetingUrl.trim());
    if (change) noteFormAnalytics.changeMeeting(this.formShown, change);
  }
  private createNewNoteSave() {
    const { subject } = this;
    const savedBefore = () => {
      tellNotesChange('NEW', subject);
      return objection('notes.savedBefore');
    };
    return new IdempotentSave<NoteForm, Note | undefined>({
      create: async (form, requestId) => {
        // The employee whom the note is about. For the user's own notes, it isn't known yet.
        const subjectWEId = subject.weid ?? (await ownWeid(subject.ssoCaid));
        await notes.create(subject, { ...this.inputOf(form), subjectWEId, requestId }, form.file);
        return undefined;
      },
      find: async () => {
        const found = await notes.list(subject);
        return typeof found === 'string' ? [] : found;
      },
      isIt: (note, { title, text }) =>
        isRecent(note) &&
        note.createdBy.userId === userInfo().guid &&
        note.title === title.trim() &&
        note.text === text.trim(),
      // Employees' notes can't be changed once they are saved.
      ...(isOwn(subject)
        ? { refuse: savedBefore }
        : { change: async (note, form) => this.change(form, await notes.read(subject, note.id)) }),
    });
  }
  private async change(form: NoteForm, before: Note): Promise<Note | undefined> {
    const { subject } = this;
    const { id, logId, lastChangedDate } = before;
    const changedNote = await notes
      .update(subject, { ...this.inputOf(form), logId, lastChangedDate }, form.file)
      .catch(async (error) => {
        // The note may have been saved now or in an earlier try, and only the response was lost.
        const current = await notes.read(subject, id).catch(() => undefined);
        const hasChanged = current && current.lastChangedDate !== lastChangedDate;
        if (hasChanged && isSaved(form, current, userInfo().guid)) return current;
        throw error;
      });
    tellNotesChange('EDIT', subject, changedNote);
    return changedNote;
  }

  private async confirmReaders(form: NoteForm) {
    if (isOwn(this.subject)) {
      noteFormAnalytics.askAboutReader();
      const isAgreed = await agreedTo({
        id: 'hlConfirmSaveLogEmployeePrompt',
        header: 'notes.confirmSave.title',
        text: 'notes.confirmSave.text',
        yes: 'notes.confirmSave.yes',
      });
      if (isAgreed) return;
      noteFormAnalytics.backToForm();
      throw new UserCancellationError();
    }
    const { subject, storedNote } = this;
    if (!storedNote || storedNote.replyCount === 0 || !isNewlyShared(form, subject, storedNote))
      return;
    await mustAgreeTo({
      id: 'hlConfirmShareWithPrompt',
      header: 'notes.confirmShare.title',
      text: 'notes.confirmShare.text',
      args: subject.workerFirstName ?? textOf('notes.them'),
      yes: 'notes.confirmShare.yes',
    });
  }
}
