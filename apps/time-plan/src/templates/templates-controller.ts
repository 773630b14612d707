import { Action } from '@vandrel/framework/action';
import { openDrawer } from '@vandrel/framework/drawers';
import { objection } from '@vandrel/framework/errors';
import { inject } from '@vandrel/framework/injector';
import { changedMeanwhileError } from '@vandrel/framework/known-record';
import { Load } from '@vandrel/framework/load';
import { LocaleService } from '@vandrel/framework/locale';
import { DeleteConfirmMessage } from '@vandrel/framework/messages';
import { showMessage } from '@vandrel/framework/notifications';
import { observed } from '@vandrel/framework/observed';
import { oneByOne } from '@vandrel/framework/queue';
import { ServerMessageService } from '@vandrel/framework/server-messages';
import { toast } from '@vandrel/framework/toasts';
import type { TimeSpan } from '@vandrel/schedule-grid/geometry';
import { ensureGone } from '@vandrel/time/account';
import { dayIn, displayDuration } from '@vandrel/time/clock';
import type { LaborLevels } from '@vandrel/time/labor-levels';
import { secondsBetween } from '@vandrel/time/periods';
import { rightsIn, type SectionRights } from '@vandrel/time/rights';
import type { TemplateShift } from '@vandrel/time/schedule';
import { differenceWith } from 'es-toolkit';
import { observable, reaction, runInAction, when } from 'mobx';
import type { ScheduleHost } from '../schedule/schedule-controller';
import {
  isSame,
  readAllLevels,
  readTemplateShifts,
  readTemplates,
  type Template,
} from '../shifts/template-shift';
import { templateAnalytics } from './template-analytics';
import {
  hasValidTemplateSegments,
  paidSecondsIn,
  piecesOf,
  type TemplateShiftPiece,
  withPieceMoved,
  withPlaceOf,
} from './template-grid';
import {
  ChangedFollowers,
  type Follower,
  ownUserId,
  publishedUntil,
  publishTemplate,
  readCurrentTemplate,
  readFollowers,
} from './template-records';

const idPrefix = 'vandrel.app.time.admin.schedule.template';
const drawers = 'vandrel.app.time.admin.drawers.AdminScheduleDrawers';
export const templateMessageArea = 'timeAdminTemplates.messages';

export const windowHours = 14;
const defaultStartHour = 6;
const lastStartHour = 24 - windowHours;

interface OpenTemplate {
  id: number;
  shifts: Load<readonly TemplateShift[]>;
}

/** Controls the list of templates and the shifts of the open one. */
export class TemplatesController {
  readonly list: Load<readonly Template[]>;
  readonly followers: Load<readonly Follower[]>;
  /** The labor levels, for the names of places in transfers. */
  readonly levels: Load<LaborLevels>;
  readonly rights: SectionRights;
  readonly publishing = new Action(() => this.publish(), templateMessageArea);
  readonly changedFollowers = new ChangedFollowers();
  /** The first visible hour. */
  startHour = defaultStartHour;
  private opened: OpenTemplate | undefined = undefined;
  /** The template that the user has chosen, while its shifts are loading. */
  private loading: OpenTemplate | undefined = undefined;
  private idToOpen: number | undefined = undefined;
  /** Shifts that the user has moved, until they are loaded from the service again. */
  private readonly moved = observable.map<number, TemplateShift>([], { deep: false });
  private readonly saves = oneByOne();

  constructor(
    readonly host: ScheduleHost,
    /** Called after publishing, because the schedule then has new shifts. */
    private readonly onPublished: () => unknown = () => undefined,
  ) {
    const { account, access } = host;
    this.rights = rightsIn(access).section('SCHEDULES_TEMPLATES');
    this.list = new Load(() => readTemplates(account));
    this.followers = new Load(() => readFollowers(account, this.list.value ?? []));
    this.levels = new Load(() => readAllLevels(account));
    observed(this);
  }

  connect() {
    return [
      this.list.start(),
      reaction(
        () => this.list.value,
        (templates) => templates && this.openAfterLoading(templates),
      ),
      when(
        () => this.pieces.some(({ transfers }) => transfers.length > 0),
        () => void this.levels.run(),
      ),
      this.levels.end,
      this.followers.end,
      () => {
        this.opened?.shifts.end();
        this.loading?.shifts.end();
      },
    ];
  }

  get templateCount(): number {
    return this.list.value?.length ?? 0;
  }
  get selected(): Template | undefined {
    return this.list.value?.find(({ ScheduleTempID }) => ScheduleTempID === this.opened?.id);
  }
  get loadingId(): number | undefined {
    return this.loading?.id;
  }
  get load(): Load<readonly TemplateShift[]> | undefined {
    return this.opened?.shifts;
  }
  /**
   * Leaves out shifts on days that the template no longer has, because it was made shorter. Some
   * services keep them.
   */
  get shifts(): readonly TemplateShift[] {
    const { opened, selected, moved } = this;
    return (opened?.shifts.value ?? [])
      .filter(({ DayIndexIn }) => !selected || DayIndexIn <= selected.NoOfDays)
      .map((shift) => moved.get(shift.ShiftID) ?? shift);
  }
  get pieces(): readonly TemplateShiftPiece[] {
    return this.selected ? piecesOf(this.shifts, this.selected) : [];
  }
  get hours(): string {
    const seconds = this.selected ? paidSecondsIn(this.shifts, this.selected) : 0;
    return displayDuration(seconds, this.host.preference);
  }
  get assigned(): readonly Follower[] {
    return this.followers.value?.filter(({ templateId }) => templateId === this.opened?.id) ?? [];
  }

  /**
   * Loads the list again. `id` is the template to open afterwards. By default, the current one
   * stays open.
   */
  reload(id?: number): Promise<void> {
    this.idToOpen = id;
    return this.list.replace();
  }

  /**
   * Opens a template. The previous one stays visible until the shifts are loaded, or if loading
   * fails.
   */
  async choose(template: Template): Promise<boolean> {
    this.changedFollowers.clear();
    inject(ServerMessageService).areas.clear(templateMessageArea);
    const next = this.open(template);
    this.loading = next;
    await next.shifts.run();
    if (this.loading !== next) return false;
    const { state, error } = next.shifts;
    runInAction(() => {
      this.loading = undefined;
      if (state === 'loaded') this.show(next);
    });
    if (state === 'failed') inject(ServerMessageService).tellFailure(templateMessageArea, error);
    return state === 'loaded';
  }

  moveHours(by: number) {
    this.startHour = Math.min(lastStartHour, Math.max(0, this.startHour + by));
  }

  /**
   * Moves a shift. The screen shows the new place immediately, and the old one again if the service
   * refuses.
   */
  moveShift(piece: TemplateShiftPiece, to: TimeSpan, day: number): void {
    const { selected } = this;
    if (!selected) return;
    const by = secondsBetween(to.start, to.end) - secondsBetween(piece.start, piece.end);
    if (by !== 0) templateAnalytics.resizeShift(by > 0 ? 'Longer' : 'Shorter');
    const changed = withPieceMoved(piece, { ...to, day }, selected);
    // If the shift isn't valid, the drawer shows what is wrong, and lets the user correct it.
    if (hasValidTemplateSegments(changed, selected))
      void new Action(() => this.saveShift(selected, changed), templateMessageArea).run();
    else this.openShift(changed, (now) => withPlaceOf(now, changed, selected));
  }
  /** Only changes the day and times, so that a colleague's changes to meals are kept. */
  private async saveShift(template: Template, Shift: TemplateShift) {
    const { moved } = this;
    const { account } = this.host;
    const send = async () => {
      const templateShifts = await readTemplateShifts(account, template);
      const now = templateShifts.find(({ ShiftID }) => ShiftID === Shift.ShiftID);
      const changed = now && withPlaceOf(now, Shift, template);
      if (!changed || !hasValidTemplateSegments(changed, template)) throw changedMeanwhileError();
      const change = { ScheduleTemplateId: template.ScheduleTempID, Shift: changed };
      await account.call('ADMIN.SCHEDULE.SCHEDULETEMPLATE.ADD_EDIT_TEMPLATE_SHIFT', change);
    };
    moved.set(Shift.ShiftID, Shift);
    const showStored = () => {
      // Keeps a newer move of the same shift.
      if (moved.get(Shift.ShiftID) === Shift) moved.delete(Shift.ShiftID);
    };
    try {
      await this.saves(send);
    } catch (error) {
      showStored();
      throw error;
    } finally {
      // Also runs after an error, because only the response may have been lost.
      void this.load?.replace();
    }
    await when(() => this.load?.state !== 'loading');
    showStored();
  }

  /**
   * `isFromList` is false if the user clicked the link in the message that there are no templates.
   */
  addTemplate(options: { isFromList: boolean }) {
    templateAnalytics.add(this.templateCount, options);
    openDrawer(`${drawers}.ScheduleTemplateAddDrawer`, { templates: this });
  }
  editTemplate() {
    templateAnalytics.edit(this.templateCount);
    openDrawer(`${drawers}.ScheduleTemplateAddDrawer`, {
      templates: this,
      selectedTemplate: this.selected,
    });
  }
  assign(buttonText: string) {
    templateAnalytics.openPeople(this.hours, buttonText);
    openDrawer(`${drawers}.ScheduleTemplateAssignDrawer`, {
      templates: this,
      selectedTemplate: this.selected!,
    });
  }
  /** `day` is the day in the grid that the user clicked. */
  addShift(day: number) {
    templateAnalytics.addShift({ isFromGrid: true, isHintHidden: false });
    this.openAddDrawer(day);
  }
  /** Adds a shift from the message that the template has none. */
  addFirstShift({ isHintHidden }: { isHintHidden: boolean }) {
    templateAnalytics.addShift({ isFromGrid: false, isHintHidden });
    this.openAddDrawer();
  }
  private openAddDrawer(dayNumber?: number) {
    openDrawer(`${drawers}.ScheduleShiftAddDrawer`, {
      account: this.host.account,
      template: this.selected!,
      scheduleRefreshFunction: () => this.reload(),
      dayNumber,
    });
  }
  openShift(shift: TemplateShift, withNewPlace?: (now: TemplateShift) => TemplateShift) {
    const template = this.selected;
    if (!template || !this.canEditShifts) return;
    templateAnalytics.editShift(this.pieces.length);
    openDrawer(`${drawers}.ScheduleShiftEditDrawer`, {
      account: this.host.account,
      template,
      scheduleRefreshFunction: () => this.choose(template),
      selectedShiftData: shift,
      withNewPlace,
      canDeleteShift: this.rights.delete,
      deleteShiftFunction: this.deleteShift,
    });
  }
  get canEditShifts(): boolean {
    return this.rights.view && this.rights.edit;
  }
  private async deleteShift({ ShiftID }: TemplateShift, { isFromLink }: { isFromLink: boolean }) {
    const { opened, selected } = this;
    const { account } = this.host;
    await this.ensureUnchanged(selected!, ShiftID);
    const isGone = async () => {
      const templateShifts = await readTemplateShifts(account, selected!);
      return !templateShifts.some((one) => one.ShiftID === ShiftID);
    };
    await ensureGone(
      account.call('ADMIN.SCHEDULE.SCHEDULETEMPLATE.DELETE_TEMPLATE_SHIFT', {
        scheduleTempScheduleID: ShiftID,
      }),
      isGone,
    );
    templateAnalytics.askToDeleteShift(isFromLink);
    void toast('vandrel.app.time.admin.schedule.delete.done');
    await opened?.shifts.replace();
  }

  /** Returns true if the template was deleted. */
  async deleteTemplate(template: Template): Promise<boolean> {
    const { ScheduleTempID: scheduleTemplateId, ScheduleTempName: name } = template;
    const { text } = inject(LocaleService);
    const message = text(`${idPrefix}.left.card.delete.message`, [shortened(name, 20)]);
    const question = new DeleteConfirmMessage('deleteScheduleTemplate', message);
    templateAnalytics.askToDelete(this.templateCount);
    const answer = await showMessage(question);
    const isConfirmed = answer === DeleteConfirmMessage.CONTINUE;
    const label = isConfirmed ? question.customContinueActionName : question.customAbortActionName;
    const button = answer && text(label);
    if (!isConfirmed) {
      templateAnalytics.answerToDelete({ isConfirmed, isDeleted: false, message, button });
      return false;
    }
    let isDeleted = false;
    await new Action(async () => {
      const { account } = this.host;
      const remove = async () => {
        if (template.ScheduleTempID === this.opened?.id) await this.ensureUnchanged(template);
        const userId = await ownUserId(account);
        await account.call('ADMIN.SCHEDULE.SCHEDULETEMPLATE.DELETE_SCHEDULE_TEMPLATE', {
          userId,
          scheduleTemplateId,
        });
      };
      await ensureGone(remove(), async () => {
        const templates = await readTemplates(account);
        return !templates.some(({ ScheduleTempID }) => ScheduleTempID === scheduleTemplateId);
      });
      isDeleted = true;
    }, templateMessageArea).run();
    templateAnalytics.answerToDelete({ isConfirmed, isDeleted, message, button });
    if (isDeleted)
      void toast(text(`${idPrefix}.left.card.delete.successToast`, [shortened(name, 25)]));
    // Also runs after an error, because only the response may have been lost.
    await this.reload();
    return isDeleted;
  }

  /**
   * The first time, the template's own days are published. Later, or if these days have passed, a
   * drawer lets the user choose the days.
   */
  private async publish() {
    const { selected, changedFollowers } = this;
    if (!selected) return;
    const { account, now } = this.host;
    // A colleague may have published the template or changed its days.
    const template = await readCurrentTemplate(account, selected);
    const until = publishedUntil(template, template.ReferenceDate);
    const isOver = template.HasBeenPublished || dayIn(until) < dayIn(now);
    if (isOver && (await this.canChooseDays())) {
      const context = {
        templates: this,
        selectedTemplate: template,
        specificEmployeeIDsToNotify: changedFollowers.userIds,
      };
      openDrawer(`${drawers}.ScheduleTemplatePublishDrawer`, context);
      return;
    }
    await this.ensureUnchanged(template);
    let isDone = false;
    try {
      await publishTemplate(account, template, {
        DeleteAfterFirstRun: !template.AutoGenerate,
        GenerateFrom: template.ReferenceDate,
        GenerateTo: until,
      });
      isDone = true;
      void toast(`${idPrefix}.grid.header.button.publish.toast.success`);
    } finally {
      templateAnalytics.publish(isDone, this.hours);
      // Waits until the list shows the template as published. Otherwise a second click would
      // publish it again.
      await this.reloadAfterPublishing();
    }
  }
  private async canChooseDays(): Promise<boolean> {
    const features = await this.host.account.features();
    return !features.has('EXCLUDETEMPLATEPUBLISHDATES');
  }
  /**
   * Throws if a colleague has changed the template since it was loaded. Users must not publish or
   * delete what they haven't seen.
   */
  async ensureUnchanged(template: Template, shiftId?: number): Promise<void> {
    // Waits for running moves, so that their new times count.
    await this.saves(() => when(() => this.load?.state !== 'loading'));
    const stored = await readTemplateShifts(this.host.account, template);
    const relevant =
      shiftId === undefined ? stored : stored.filter(({ ShiftID }) => ShiftID === shiftId);
    const seen = this.load?.value;
    if (!seen) return;
    const changed = differenceWith(relevant, seen, isSame);
    if (changed.length === 0) return;
    void this.load?.replace();
    throw objection(`${idPrefix}.changed`);
  }
  reloadAfterPublishing(): Promise<void> {
    void this.onPublished();
    return this.reload();
  }

  /** Selects a template after each load of the list. */
  private openAfterLoading(templates: readonly Template[]) {
    const id = this.idToOpen ?? this.opened?.id;
    this.idToOpen = undefined;
    const template = templates.find(({ ScheduleTempID }) => ScheduleTempID === id) ?? templates[0];
    if (!template) this.opened = undefined;
    else if (template.ScheduleTempID === this.opened?.id) void this.refresh(this.opened);
    else {
      const next = this.open(template);
      this.opened = next;
      this.startHour = defaultStartHour;
      void this.showWhenLoaded(next);
    }
    void this.followers.replace();
  }
  private async showWhenLoaded(next: OpenTemplate) {
    await next.shifts.run();
    if (this.opened === next && next.shifts.state === 'loaded') this.show(next);
  }
  /** Loads the shifts again, and scrolls to a new one. */
  private async refresh({ shifts }: OpenTemplate) {
    const known = new Set(shifts.value?.map(({ ShiftID }) => ShiftID));
    await shifts.reload();
    if (shifts !== this.opened?.shifts) return;
    const added = shifts.value?.filter(({ ShiftID }) => !known.has(ShiftID)) ?? [];
    this.startHour = startHourFor(added, this.startHour);
  }
  private open(template: Template): OpenTemplate {
    const { account } = this.host;
    return {
      id: template.ScheduleTempID,
      shifts: new Load(() => readTemplateShifts(account, template)),
    };
  }
  private show(next: OpenTemplate) {
    if (next.id !== this.opened?.id) this.moved.clear();
    this.opened = next;
    this.startHour = startHourFor(next.shifts.value ?? []);
  }
}

/**
 * Returns the first visible hour. If all shifts begin outside the current hours, it changes so that
 * some are visible.
 */
function startHourFor(shifts: readonly TemplateShift[], current = defaultStartHour): number {
  const hours = shifts.map(({ ShiftStartDate }) => Number(ShiftStartDate.slice(11, 13)));
  const isVisible = (hour: number) => hour >= current && hour < current + windowHours;
  if (hours.length === 0 || hours.some(isVisible)) return current;
  return hours.some((hour) => hour >= current) ? lastStartHour : 0;
}

const shortened = (name: string, maxLength: number) =>
  name.length > maxLength ? `${name.slice(0, maxLength - 1)}...` : name;
