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
  type FormShown,
  type NoteFacts,
  noteFileAnalytics,
  noteFormAnalytics,
  noteTimings,
} from './analytics';
import { EditedFile } from './edited-file';
import { isNewFile, openOrShowError } from './files';
import { formOf, inputOf, isSaved, meetingChange, type NoteForm, sharesAnew } from './note-form';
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
      const others = (isOwn(subject) ? this.worker : this.administrators).run(subject.ssoCaid);
      return logId ? this.read(subject, logId, others) : formOf({}, userInfo().guid);
    },
    now: ({ subject, logId }) => (logId ? this.read(subject, logId) : undefined),
    save: (form) => this.save(form),
    toast: 'notes.saved',
    onAsked: ({ cause, all }) =>
      noteFormAnalytics.asked(this.subject, this.verb, this.wayOut(cause, all)),
    onAnswered: (stays) => noteFormAnalytics.answered(this.subject, this.verb, stays),
    onLeft: ({ cause, all, wasDirty }) => {
      // The save may have worked and only the response was lost, so the lists reload.
      if (this.edit.known.isInDoubt) tellNotesChange(this.stored ? 'EDIT' : 'NEW', this.subject);
      if (wasDirty || cause === 'cancel')
        noteFormAnalytics.cancel(this.shown, this.wayOut(cause, all));
    },
  });
  readonly file = new EditedFile(this.edit);
  /** The administrators with whom the note can be shared. */
  readonly administrators = new Load(async (caid: string) => {
    const found = await notes.administrators(caid);
    if (!this.shown.isEdit) noteTimings.endForm(this.subject, found.length);
    return found;
  });
  /** The user as an employee, with the supervisor who will read the note. */
  readonly worker = new Load(async (caid: string) => {
    const found = await notes.ownWorker(caid);
    noteTimings.endForm(this.subject, 0);
    return found;
  });
  private stored: Note | undefined = undefined;

  private entry: IdempotentSave<NoteForm, Note | undefined> | undefined = undefined;

  connect(place: Place) {
    this.edit.connect(place);
    return [this.administrators.end, this.worker.end];
  }

  get subject(): NoteSubject {
    return this.edit.context!.subject;
  }
  get shown(): FormShown {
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
  private get verb() {
    return this.shown.isEdit ? 'Edit' : 'Add';
  }

  readonly tick = (tag: NoteTag, isIn: boolean): void =>
    noteFormAnalytics.tickTag(this.shown, tag, isIn);
  readonly share = (isShared: boolean): void => {
    this.edit.change({ isShared });
    noteFormAnalytics.shareWithEmployee(this.shown, isShared);
  };
  readonly chooseFile = (): void => {
    noteFileAnalytics.add(this.shown);
    this.file.choose({ form: this.shown });
  };
  readonly removeFile = ({ name }: { name: string }): void => {
    noteFileAnalytics.remove(this.shown, true, extensionOf(name));
    this.file.remove();
  };
  readonly download = (): void => {
    const { value } = this.file;
    if (!value || isNewFile(value)) return;
    noteFormAnalytics.download(this.subject, this.verb, extensionOf(value.name));
    openOrShowError(() => notes.download(this.subject, this.stored!.id, value));
  };

  /**
   * The address of an outside service that plans meetings. Undefined if this portal doesn't work
   * with one.
   */
  get scheduler(): string | undefined {
    return htmlregistry.paths['vandrel.hr.scheduler'];
  }
  readonly schedule = (): void => {
    noteFormAnalytics.openScheduler(this.shown, this.scheduler!);
    openOrShowError(() => openOutside(this.scheduler!));
  };

  private inputOf(form: NoteForm) {
    return inputOf(form, this.subject, userInfo().guid, this.stored);
  }
  private async read(
    subject: NoteSubject,
    logId: string,
    others?: Promise<void>,
  ): Promise<NoteForm> {
    this.stored = await notes.read(subject, logId);
    await others;
    const form = formOf(this.stored, userInfo().guid);
    const { value: all } = this.administrators;
    // Readers who are no longer administrators can't be sent again.
    return all
      ? { ...form, readers: form.readers.filter((id) => all.some(({ userId }) => userId === id)) }
      : form;
  }

  private async save(form: NoteForm): Promise<void> {
    const { subject, stored } = this;
    await this.ask(form);
    const report = (isDone: boolean) => {
      const { hasAccess = [], ...note } = this.inputOf(form);
      const shape: NoteFacts = {
        note,
        isSharedWithWorker: form.isShared,
        hasAttachments: form.file !== undefined,
        totalPeopleSharedWith: hasAccess.length,
        isDone,
      };
      if (stored) noteFormAnalytics.save(subject, shape);
      else noteFormAnalytics.saveNew(subject, shape);
    };
    this.entry ??= this.begin();
    if (stored) noteTimings.beginSave();
    else noteTimings.beginNew();
    const sent = stored
      ? this.change(form, stored)
      : this.entry.save(form).then(() => tellNotesChange('NEW', subject));
    await trackOutcome(this.file.watchSaving<unknown>(sent), report);
    if (stored) noteTimings.endSave();
    else noteTimings.endNew(subject, form.file !== undefined);
    const change = meetingChange(stored?.meetingUrl, form.meetingUrl.trim());
    if (change) noteFormAnalytics.changeMeeting(this.shown, change);
  }
  private begin() {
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
    const changed = await notes
      .update(subject, { ...this.inputOf(form), logId, lastChangedDate }, form.file)
      .catch(async (error) => {
        // The note may have been saved now or in an earlier try, and only the response was lost.
        const found = await notes.read(subject, id).catch(() => undefined);
        if (
          !found ||
          found.lastChangedDate === lastChangedDate ||
          !isSaved(form, found, userInfo().guid)
        )
          throw error;
        return found;
      });
    tellNotesChange('EDIT', subject, changed);
    return changed;
  }

  private async ask(form: NoteForm) {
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
    const { subject, stored } = this;
    if (!stored || !sharesAnew(form, subject, stored)) return;
    if (stored.replyCount === 0) return;
    await mustAgreeTo({
      id: 'hlConfirmShareWithPrompt',
      header: 'notes.confirmShare.title',
      text: 'notes.confirmShare.text',
      args: subject.workerFirstName ?? textOf('notes.them'),
      yes: 'notes.confirmShare.yes',
    });
  }

  private wayOut(cause: string | undefined, all: boolean): string {
    if (cause === 'cancel') return 'Cancel';
    return all ? 'Close' : 'Unknown';
  }
}
