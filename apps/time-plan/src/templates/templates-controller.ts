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
import { ensureDeleted } from '@vandrel/time/account';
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
  ownId,
  publishedUntil,
  publishTemplate,
  readCurrentTemplate,
  readFollowers,
} from './template-records';

const idPrefix = 'vandrel.app.time.admin.schedule.template';
const drawers = 'vandrel.app.time.admin.drawers.AdminScheduleDrawers';
export const templateMessageArea = 'timeAdminTemplates.messages';

export const windowHours = 14;
const usualHour = 6;
const lastHour = 24 - windowHours;

interface Opened {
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
  startHour = usualHour;
  private opened: Opened | undefined = undefined;
  /** The template that the user has chosen, while its shifts are loading. */
  private coming: Opened | undefined = undefined;
  private wantedId: number | undefined = undefined;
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
        (templates) => templates && this.follow(templates),
      ),
      when(
        () => this.pieces.some(({ transfers }) => transfers.length > 0),
        () => void this.levels.run(),
      ),
      this.levels.end,
      this.followers.end,
      () => {
        this.opened?.shifts.end();
        this.coming?.shifts.end();
      },
    ];
  }

  get count(): number {
    return this.list.value?.length ?? 0;
  }
  get selected(): Template | undefined {
    return this.list.value?.find(({ ScheduleTempID }) => ScheduleTempID === this.opened?.id);
  }
  get comingId(): number | undefined {
    return this.coming?.id;
  }
  get load(): Load<readonly TemplateShift[]> | undefined {
    return this.opened?.shifts;
  }
  get shifts(): readonly TemplateShift[] {
    return (this.opened?.shifts.value ?? []).map((shift) => this.moved.get(shift.ShiftID) ?? shift);
  }
  get pieces(): readonly TemplateShiftPiece[] {
    return this.selected ? piecesOf(this.shifts, this.selected) : [];
  }
  get hours(): string {
    return displayDuration(
      this.selected ? paidSecondsIn(this.shifts, this.selected) : 0,
      this.host.preference,
    );
  }
  get assigned(): readonly Follower[] {
    return this.followers.value?.filter(({ templateId }) => templateId === this.opened?.id) ?? [];
  }

  /**
   * Loads the list again. `id` is the template to open afterwards. By default, the current one
   * stays open.
   */
  reload(id?: number): Promise<void> {
    this.wantedId = id;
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
    this.coming = next;
    await next.shifts.run();
    if (this.coming !== next) return false;
    const { state, error } = next.shifts;
    runInAction(() => {
      this.coming = undefined;
      if (state === 'loaded') this.show(next);
    });
    if (state === 'failed') inject(ServerMessageService).tellFailure(templateMessageArea, error);
    return state === 'loaded';
  }

  moveHours(by: number) {
    this.startHour = Math.min(lastHour, Math.max(0, this.startHour + by));
  }

  /**
   * Moves a shift. The screen shows the new place immediately, and the old one again if the service
   * refuses.
   */
  change(piece: TemplateShiftPiece, to: TimeSpan, day: number): void {
    const { selected } = this;
    if (!selected) return;
    const by = secondsBetween(to.start, to.end) - secondsBetween(piece.start, piece.end);
    if (by !== 0) templateAnalytics.resizeShift(by > 0 ? 'Longer' : 'Shorter');
    const changed = withPieceMoved(piece, to, day, selected);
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
    // Keeps a newer move of the same shift.
    const forget = () => moved.get(Shift.ShiftID) === Shift && moved.delete(Shift.ShiftID);
    try {
      await this.saves(send);
    } catch (error) {
      forget();
      throw error;
    } finally {
      // Also runs after an error, because only the response may have been lost.
      void this.load?.replace();
    }
    await when(() => this.load?.state !== 'loading');
    forget();
  }

  addTemplate(isFromList: boolean) {
    templateAnalytics.add(this.count, isFromList);
    openDrawer(`${drawers}.ScheduleTemplateAddDrawer`, { templates: this });
  }
  editTemplate() {
    templateAnalytics.edit(this.count);
    openDrawer(`${drawers}.ScheduleTemplateAddDrawer`, {
      templates: this,
      selectedTemplate: this.selected,
    });
  }
  assign(button: string) {
    templateAnalytics.openPeople(this.hours, button);
    openDrawer(`${drawers}.ScheduleTemplateAssignDrawer`, {
      templates: this,
      selectedTemplate: this.selected!,
    });
  }
  /** `day` is the day in the grid that the user clicked. */
  addShift(day: number | undefined, isNoticeHidden = false) {
    templateAnalytics.addShift(day !== undefined, isNoticeHidden);
    const context = {
      account: this.host.account,
      template: this.selected!,
      scheduleRefreshFunction: () => this.reload(),
      dayNumber: day,
    };
    openDrawer(`${drawers}.ScheduleShiftAddDrawer`, context);
  }
  openShift(shift: TemplateShift, placed?: (now: TemplateShift) => TemplateShift) {
    const template = this.selected;
    if (!template || !this.canEditShifts) return;
    templateAnalytics.editShift(this.pieces.length);
    openDrawer(`${drawers}.ScheduleShiftEditDrawer`, {
      account: this.host.account,
      template,
      scheduleRefreshFunction: () => this.choose(template),
      selectedShiftData: shift,
      placed,
      canDeleteShift: this.rights.delete,
      deleteShiftFunction: this.deleteShift,
    });
  }
  get canEditShifts(): boolean {
    return this.rights.view && this.rights.edit;
  }
  private async deleteShift({ ShiftID }: TemplateShift, isFromLink: boolean) {
    const { opened, selected } = this;
    const { account } = this.host;
    await this.mustBeShown(selected!, ShiftID);
    const isGone = async () => {
      const templateShifts = await readTemplateShifts(account, selected!);
      return !templateShifts.some((one) => one.ShiftID === ShiftID);
    };
    await ensureDeleted(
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
    const words = text(`${idPrefix}.left.card.delete.message`, [shortened(name, 20)]);
    const question = new DeleteConfirmMessage('deleteScheduleTemplate', words);
    templateAnalytics.askToDelete(this.count);
    const answer = await showMessage(question);
    const tell = (isDelete: boolean, isGone = false) => {
      const label = isDelete ? question.customContinueActionName : question.customAbortActionName;
      templateAnalytics.answerToDelete({ isDelete, isGone, words, button: answer && text(label) });
    };
    if (answer !== DeleteConfirmMessage.CONTINUE) {
      tell(false);
      return false;
    }
    let isGone = false;
    await new Action(async () => {
      const { account } = this.host;
      const remove = async () => {
        if (template.ScheduleTempID === this.opened?.id) await this.mustBeShown(template);
        const userId = await ownId(account);
        await account.call('ADMIN.SCHEDULE.SCHEDULETEMPLATE.DELETE_SCHEDULE_TEMPLATE', {
          userId,
          scheduleTemplateId,
        });
      };
      await ensureDeleted(remove(), async () => {
        const templates = await readTemplates(account);
        return !templates.some(({ ScheduleTempID }) => ScheduleTempID === scheduleTemplateId);
      });
      isGone = true;
    }, templateMessageArea).run();
    tell(true, isGone);
    if (isGone)
      void toast(text(`${idPrefix}.left.card.delete.successToast`, [shortened(name, 25)]));
    // Also runs after an error, because only the response may have been lost.
    await this.reload();
    return isGone;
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
    if (isOver && !(await account.features()).has('EXCLUDETEMPLATEPUBLISHDATES')) {
      const context = {
        templates: this,
        selectedTemplate: template,
        specificEmployeeIDsToNotify: changedFollowers.userIds,
      };
      openDrawer(`${drawers}.ScheduleTemplatePublishDrawer`, context);
      return;
    }
    await this.mustBeShown(template);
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
      await this.hasPublished();
    }
  }
  /**
   * Throws if a colleague has changed the template since it was loaded. Users must not publish or
   * delete what they haven't seen.
   */
  async mustBeShown(template: Template, shiftId?: number): Promise<void> {
    // Waits for running moves, so that their new times count.
    await this.saves(() => when(() => this.load?.state !== 'loading'));
    const now = await readTemplateShifts(this.host.account, template);
    const meant = shiftId === undefined ? now : now.filter(({ ShiftID }) => ShiftID === shiftId);
    const seen = this.load?.value;
    if (!seen || differenceWith(meant, seen, isSame).length === 0) return;
    void this.load?.replace();
    throw objection(`${idPrefix}.changed`);
  }
  hasPublished(): Promise<void> {
    void this.onPublished();
    return this.reload();
  }

  /** Selects a template after each load of the list. */
  private follow(templates: readonly Template[]) {
    const wanted = this.wantedId ?? this.opened?.id;
    this.wantedId = undefined;
    const template =
      templates.find(({ ScheduleTempID }) => ScheduleTempID === wanted) ?? templates[0];
    if (!template) this.opened = undefined;
    else if (template.ScheduleTempID === this.opened?.id) void this.refresh(this.opened);
    else {
      const next = this.open(template);
      this.opened = next;
      this.startHour = usualHour;
      void next.shifts
        .run()
        .then(() => this.opened === next && next.shifts.state === 'loaded' && this.show(next));
    }
    void this.followers.replace();
  }
  /** Loads the shifts again, and scrolls to a new one. */
  private async refresh({ shifts }: Opened) {
    const known = new Set(shifts.value?.map(({ ShiftID }) => ShiftID));
    await shifts.again();
    if (shifts !== this.opened?.shifts) return;
    const added = shifts.value?.filter(({ ShiftID }) => !known.has(ShiftID)) ?? [];
    this.startHour = hourFor(added, this.startHour);
  }
  private open(template: Template): Opened {
    const { account } = this.host;
    return {
      id: template.ScheduleTempID,
      shifts: new Load(() => readTemplateShifts(account, template)),
    };
  }
  private show(next: Opened) {
    if (next.id !== this.opened?.id) this.moved.clear();
    this.opened = next;
    this.startHour = hourFor(next.shifts.value ?? []);
  }
}

/**
 * Returns the first visible hour. If all shifts begin outside the current hours, it changes so that
 * some are visible.
 */
function hourFor(shifts: readonly TemplateShift[], present = usualHour): number {
  const hours = shifts.map(({ ShiftStartDate }) => Number(ShiftStartDate.slice(11, 13)));
  if (hours.length === 0 || hours.some((hour) => hour >= present && hour < present + windowHours))
    return present;
  return hours.some((hour) => hour >= present) ? lastHour : 0;
}

const shortened = (name: string, most: number) =>
  name.length > most ? `${name.slice(0, most - 1)}...` : name;
