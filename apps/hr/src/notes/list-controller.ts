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
import { personOf } from '@vandrel/people/client';
import { callNameOf, nameOf, type PersonKey } from '@vandrel/people/person';
import { runInAction } from 'mobx';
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

/** Whose notes to show. Without `weid` and `workerId` they are the user’s own. What is left out is found out. */
export interface NoteListDrawerContext extends Partial<PersonKey> {
  personName?: string;
  workerFirstName?: string;
  /** A way back to the person’s record. */
  displayBreadcrumb?: boolean;
  /** True: begins with the days that a review is about. False: whoever asks may not see these notes. */
  defaultFilter?: boolean;
  showDefaultFilterTooltip?: boolean;
  assessmentData?: { scheduleTypeId?: number; reviewPeriodStartDate?: string; reviewPeriodEndDate?: string };
}

/** Reviews of this kind are about no days. */
const withoutDays = 9;

function firstFilter({ defaultFilter, assessmentData = {} }: NoteListDrawerContext): NoteFilter {
  const { scheduleTypeId, reviewPeriodStartDate: from, reviewPeriodEndDate: to } = assessmentData;
  if (!defaultFilter || !scheduleTypeId || scheduleTypeId === withoutDays || !from || !to) return noFilter;
  return { ...noFilter, from: dayOf(from), to: dayOf(to) };
}

/** The notes on talks with one person. */
export class NoteListController {
  readonly drawer = new DrawerBase<NoteListDrawerContext>({
    onLeft: ({ cause }) => cause && noteListAnalytics.close(this.shown, cause),
  });
  readonly load = new Load((filter: NoteFilter) => this.find(filter));
  filter = noFilter;
  subject: NoteSubject = { ssoCaid: '' };
  /** The list shows the days of a review only because nobody has chosen others. */
  isForReview = false;
  /** How many there were when nothing was filtered. */
  private total = 0;

  constructor() {
    observed(this);
  }

  connect({ id, company }: Place) {
    void this.drawer.register(this, {
      id,
      init: () => {
        const context = this.drawer.context ?? {};
        const { ssoCaid = company?.caid ?? '', weid, ssoGuid, workerFirstName, personName } = context;
        runInAction(() => {
          this.subject = { ssoCaid, weid, ssoGuid, workerFirstName, personName };
          this.filter = firstFilter(context);
          this.isForReview = Boolean(context.showDefaultFilterTooltip) && isFiltered(this.filter);
        });
        void this.load.run(this.filter);
      },
    });
    return [this.load.end, onBroadcast<NotesChange>(NOTES_CHANGED, this.follow)];
  }

  get found(): readonly Note[] {
    return Array.isArray(this.load.value) ? this.load.value : [];
  }
  get shown(): ListShown {
    const { subject, filter, found } = this;
    return { subject, filter, displayed: found.length, total: this.total };
  }
  get personName(): string {
    return this.subject.personName ?? '';
  }
  get isOwn(): boolean {
    return isOwn(this.subject) && !this.drawer.context?.workerId;
  }

  /** Without an id a new note would count as the user’s own. */
  get isSubjectKnown(): boolean {
    return this.isOwn || this.subject.weid !== undefined;
  }
  /** The phone app has no windows for pages to print. */
  get mayPrint(): boolean {
    return !DeviceProfile.isNative;
  }

  apply(filter: NoteFilter): void {
    noteListAnalytics.applyFilters(this.shown, filter);
    this.filter = filter;
    this.isForReview = false;
    void this.load.run(filter);
  }
  removeFilters(): void {
    noteListAnalytics.clearFilters(this.shown);
    this.apply(noFilter);
  }

  add(): void {
    noteListAnalytics.add(this.shown);
    noteTimings.beginForm();
    void this.drawer.open('vandrel.app.humanresources.drawers.hlEditLogDrawer', { subject: this.subject });
  }
  openReplies(note: Note, linkText: string, isWhole: boolean): void {
    noteListAnalytics.openReplies(this.subject, note, linkText, isWhole);
    void this.drawer.open('vandrel.app.humanresources.drawers.hlSingleLogDrawer', { subject: this.subject, logId: note.id });
  }
  printSeveral(): void {
    const { subject, personName } = this;
    void this.drawer.open('vandrel.app.humanresources.drawers.hlPrintMultipleConversationsDrawer', { ...subject, personName });
  }

  openMenu(note: Note): void {
    noteListAnalytics.openMenu(this.shown, note);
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
    const mayEdit = !this.isOwn && note.hasAccess.some(({ ueid, canModify }) => canModify && ueid === userInfo().guid);
    const all = this.mayPrint ? [print] : [];
    if (!mayEdit) return all;
    return [
      ...all,
      { text: 'notes.edit', onClick: () => this.edit(note) },
      { text: 'qel.core.label.delete', onClick: () => this.remove(note) },
    ];
  }

  private edit(note: Note) {
    noteListAnalytics.edit(this.shown, note);
    void this.drawer.open('vandrel.app.humanresources.drawers.hlEditLogDrawer', { subject: this.subject, logId: note.id });
  }
  private async remove(note: Note) {
    noteListAnalytics.askToDelete(this.shown, note);
    const isGone = await removeOnceAgreed({
      id: 'hlDeleteHrLogConfirmationPrompt',
      header: 'notes.delete.title',
      text: 'notes.delete.text',
      title: note.title,
      remove: () => {
        noteListAnalytics.remove(this.shown, note);
        return notes.remove(note);
      },
    });
    if (isGone) void toast('notes.deleted');
    else noteListAnalytics.keep(this.shown, note);
  }

  private async find(filter: NoteFilter): Promise<Note[] | NoNotesReason> {
    const { defaultFilter, workerId, ssoGuid } = this.drawer.context ?? {};
    // Nobody reads notes about themselves as an administrator.
    if (defaultFilter === false || (!this.isOwn && ssoGuid !== undefined && ssoGuid === userInfo().guid)) return 'own';
    noteTimings.beginList();
    if (!this.subject.weid && workerId) {
      const weid = await notes.weidOf(this.subject.ssoCaid, workerId);
      this.subject = { ...this.subject, weid };
    }
    const named = this.nameThem();
    const { subject } = this;
    const found = await notes.list(subject, filter);
    if (typeof found === 'string') return found;
    if (!isFiltered(filter)) this.total = found.length;
    noteTimings.endList(subject, found, filter);
    void named.then((whom) => noteListAnalytics.show({ ...subject, ...whom }, found, filter));
    return found;
  }

  /** The list does without. */
  private async nameThem(): Promise<Partial<NoteSubject>> {
    const { weid, ssoCaid } = this.subject;
    if (!weid || this.personName) return {};
    const person = await personOf({ ssoCaid, weid }).catch(Tracker.errors.log);
    if (!person) return {};
    const { names, key } = person;
    const whom = { workerFirstName: callNameOf(names), personName: nameOf(names), ssoGuid: key.ssoGuid };
    this.subject = { ...this.subject, ...whom };
    return whom;
  }

  /** One that has changed is replaced in its place: who reads the list stays where they are. */
  private follow({ caid, weid, changed }: NotesChange) {
    const { found, load, subject, filter } = this;
    if (caid !== subject.ssoCaid || (subject.weid && weid !== subject.weid)) return;
    if (changed && !isFiltered(filter) && found.some(({ id }) => id === changed.id)) {
      load.value = found.map((one) => (one.id === changed.id ? changed : one));
    } else void load.again();
  }
}
