import { dayOf } from '@vandrel/core/day';
import { DeviceProfile } from '@vandrel/framework/device';
import { DrawerBase } from '@vandrel/framework/drawer-base';
import { onBroadcast } from '@vandrel/framework/eventing';
import type { RowMenuOption } from '@vandrel/framework/kit/row-menu';
import { Load } from '@vandrel/framework/load';
import { observed } from '@vandrel/framework/observed';
import type { Place } from '@vandrel/framework/place';
import { toast } from '@vandrel/framework/toasts';
import { Tracker } from '@vandrel/framework/tracking';
import { userInfo } from '@vandrel/framework/user';
import { loadPerson } from '@vandrel/people/client';
import { callNameOf, nameOf, type PersonKey } from '@vandrel/people/person';
import { runInAction } from 'mobx';
import { newHireScheduleTypeId } from '../data/assessment-codes';
import type { Note } from '../data/notes';
import { type ListShown, noteListAnalytics, noteTimings } from './analytics';
import { openOrShowError } from './files';
import {
  isFiltered,
  isOwn,
  NOTES_CHANGED,
  type NoNotesReason,
  type NoteFilter,
  type NoteSubject,
  type NotesChange,
  noFilter,
  notes,
} from './notes-service';
import { removeOnceAgreed } from './removal';

/**
 * The employee whose notes are shown. Without `weid` and `workerId`, they are the user's own. Other
 * missing fields are looked up.
 */
export interface NoteListDrawerContext extends Partial<PersonKey> {
  personName?: string;
  workerFirstName?: string;
  /** True to show a link back to the employee's record. */
  displayBreadcrumb?: boolean;
  /**
   * True if the list starts with the period of a review. False if the user may not see these notes.
   */
  defaultFilter?: boolean;
  showDefaultFilterTooltip?: boolean;
  assessmentData?: {
    scheduleTypeId?: number;
    reviewPeriodStartDate?: string;
    reviewPeriodEndDate?: string;
  };
}

function firstFilter({ defaultFilter, assessmentData = {} }: NoteListDrawerContext): NoteFilter {
  const { scheduleTypeId, reviewPeriodStartDate: from, reviewPeriodEndDate: to } = assessmentData;
  const hasPeriod = scheduleTypeId && scheduleTypeId !== newHireScheduleTypeId;
  if (!defaultFilter || !hasPeriod || !from || !to) return noFilter;
  return { ...noFilter, from: dayOf(from), to: dayOf(to) };
}

export class NoteListController {
  readonly drawer = new DrawerBase<NoteListDrawerContext>({
    onLeave: ({ cause }) => cause && noteListAnalytics.close(this.listShown, cause),
  });
  readonly load = new Load((filter: NoteFilter) => this.loadNotes(filter));
  filter = noFilter;
  subject: NoteSubject = { ssoCaid: '' };
  /**
   * True if the list is filtered by the period of a review, and the user hasn't chosen other days.
   */
  isForReview = false;
  /** The number of notes without a filter. */
  private total = 0;

  constructor() {
    observed(this);
  }

  connect({ id, company }: Place) {
    void this.drawer.register(this, {
      id,
      init: () => {
        const context = this.drawer.context ?? {};
        const {
          ssoCaid = company?.caid ?? '',
          weid,
          ssoGuid,
          workerFirstName,
          personName,
        } = context;
        runInAction(() => {
          this.subject = { ssoCaid, weid, ssoGuid, workerFirstName, personName };
          this.filter = firstFilter(context);
          this.isForReview = Boolean(context.showDefaultFilterTooltip) && isFiltered(this.filter);
        });
        void this.load.clearAndLoad(this.filter);
      },
    });
    return [this.load.end, onBroadcast<NotesChange>(NOTES_CHANGED, this.applyChange)];
  }

  get notes(): readonly Note[] {
    return Array.isArray(this.load.value) ? this.load.value : [];
  }
  get listShown(): ListShown {
    const { subject, filter } = this;
    return { subject, filter, displayed: this.notes.length, total: this.total };
  }
  get personName(): string {
    return this.subject.personName ?? '';
  }
  get isOwn(): boolean {
    return isOwn(this.subject) && !this.drawer.context?.workerId;
  }

  /** False if the employee's ID isn't known. A new note would then be about the user. */
  get isSubjectKnown(): boolean {
    return this.isOwn || this.subject.weid !== undefined;
  }
  /** False in the phone app, which can't open a window for the page to print. */
  get mayPrint(): boolean {
    return !DeviceProfile.isNative;
  }

  apply(filter: NoteFilter): void {
    noteListAnalytics.applyFilters(this.listShown, filter);
    this.filter = filter;
    this.isForReview = false;
    void this.load.clearAndLoad(filter);
  }
  removeFilters(): void {
    noteListAnalytics.clearFilters(this.listShown);
    this.apply(noFilter);
  }

  add(): void {
    noteListAnalytics.add(this.listShown);
    noteTimings.beginForm();
    void this.drawer.open('vandrel.app.humanresources.drawers.hlEditLogDrawer', {
      subject: this.subject,
    });
  }
  openReplies(note: Note, linkText: string, isWhole: boolean): void {
    noteListAnalytics.openReplies(this.subject, note, linkText, isWhole);
    void this.drawer.open('vandrel.app.humanresources.drawers.hlSingleLogDrawer', {
      subject: this.subject,
      logId: note.id,
    });
  }
  printSeveral(): void {
    const { subject, personName } = this;
    void this.drawer.open('vandrel.app.humanresources.drawers.hlPrintMultipleConversationsDrawer', {
      ...subject,
      personName,
    });
  }

  openMenu(note: Note): void {
    noteListAnalytics.openMenu(this.listShown, note);
  }
  optionsOf(note: Note): readonly RowMenuOption[] {
    const { subject } = this;
    const print: RowMenuOption = {
      text: 'notes.print',
      onClick() {
        noteListAnalytics.print(subject);
        openOrShowError(() => notes.print(note));
      },
    };
    const isAuthor = note.hasAccess.some(
      ({ ueid, canModify }) => canModify && ueid === userInfo().guid,
    );
    const printOptions = this.mayPrint ? [print] : [];
    if (this.isOwn || !isAuthor) return printOptions;
    return [
      ...printOptions,
      { text: 'notes.edit', onClick: () => this.edit(note) },
      { text: 'qel.core.label.delete', onClick: () => this.remove(note) },
    ];
  }

  private edit(note: Note) {
    noteListAnalytics.edit(this.listShown, note);
    void this.drawer.open('vandrel.app.humanresources.drawers.hlEditLogDrawer', {
      subject: this.subject,
      logId: note.id,
    });
  }
  private async remove(note: Note) {
    noteListAnalytics.askToDelete(this.listShown, note);
    const isDeleted = await removeOnceAgreed({
      id: 'hlDeleteHrLogConfirmationPrompt',
      header: 'notes.delete.title',
      text: 'notes.delete.text',
      title: note.title,
      remove: () => {
        noteListAnalytics.remove(this.listShown, note);
        return notes.remove(note);
      },
    });
    if (isDeleted) void toast('notes.deleted');
    else noteListAnalytics.keep(this.listShown, note);
  }

  private async loadNotes(filter: NoteFilter): Promise<Note[] | NoNotesReason> {
    const { defaultFilter, workerId, ssoGuid } = this.drawer.context ?? {};
    // Administrators can't read notes about themselves.
    const isAboutUser = !this.isOwn && ssoGuid !== undefined && ssoGuid === userInfo().guid;
    if (defaultFilter === false || isAboutUser) return 'own';
    noteTimings.beginList();
    if (!this.subject.weid && workerId) {
      const weid = await notes.weidOf(this.subject.ssoCaid, workerId);
      this.subject = { ...this.subject, weid };
    }
    const naming = this.lookUpName();
    const { subject } = this;
    const found = await notes.list(subject, filter);
    if (typeof found === 'string') return found;
    if (!isFiltered(filter)) this.total = found.length;
    noteTimings.endList(subject, found, filter);
    void naming.then((names) => noteListAnalytics.show({ ...subject, ...names }, found, filter));
    return found;
  }

  /** Looks up the employee's name. If that fails, the list is shown without it. */
  private async lookUpName(): Promise<Partial<NoteSubject>> {
    const { weid, ssoCaid } = this.subject;
    if (!weid || this.personName) return {};
    const person = await loadPerson({ ssoCaid, weid }).catch(Tracker.errors.log);
    if (!person) return {};
    const { names, key } = person;
    const found = {
      workerFirstName: callNameOf(names),
      personName: nameOf(names),
      ssoGuid: key.ssoGuid,
    };
    this.subject = { ...this.subject, ...found };
    return found;
  }

  /**
   * Replaces a changed note in its place, so that the list doesn't scroll while the user reads it.
   */
  private applyChange({ caid, weid, changed }: NotesChange) {
    const { load, subject, filter } = this;
    const shownNotes = this.notes;
    if (caid !== subject.ssoCaid || (subject.weid && weid !== subject.weid)) return;
    const isShown = shownNotes.some(({ id }) => id === changed?.id);
    if (changed && isShown && !isFiltered(filter)) {
      load.value = shownNotes.map((note) => (note.id === changed.id ? changed : note));
    } else void load.reload();
  }
}
