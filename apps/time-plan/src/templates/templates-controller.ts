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
  withDayAndTimesOf,
  withPieceMoved,
} from './template-grid';
import {
  type AssignableEmployee,
  ChangedAssignments,
  ownUserId,
  publishedUntil,
  publishTemplate,
  readAssignableEmployees,
  readCurrentTemplate,
} from './template-records';

const textPrefix = 'vandrel.app.time.admin.schedule.template';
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
  readonly assignableEmployees: Load<readonly AssignableEmployee[]>;
  /** The labor levels, for the names of places in transfers. */
  readonly levels: Load<LaborLevels>;
  readonly rights: SectionRights;
  readonly publishing = new Action(() => this.publish(), templateMessageArea);
  readonly changedAssignments = new ChangedAssignments();
  /** The first visible hour. */
  startHour = defaultStartHour;
  private openTemplate: OpenTemplate | undefined = undefined;
  /** The template that the user has chosen, while its shifts are loading. */
  private loadingTemplate: OpenTemplate | undefined = undefined;
  private idToOpen: number | undefined = undefined;
  /** Shifts that the user has moved, until they are loaded from the service again. */
  private readonly movedShifts = observable.map<number, TemplateShift>([], { deep: false });
  private readonly saveInTurn = oneByOne();

  constructor(
    readonly host: ScheduleHost,
    /** Called after publishing, because the schedule then has new shifts. */
    private readonly onPublished: () => unknown = () => undefined,
  ) {
    const { account, access } = host;
    this.rights = rightsIn(access).section('SCHEDULES_TEMPLATES');
    this.list = new Load(() => readTemplates(account));
    this.assignableEmployees = new Load(() =>
      readAssignableEmployees(account, this.list.value ?? []),
    );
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
        () => void this.levels.clearAndLoad(),
      ),
      this.levels.end,
      this.assignableEmployees.end,
      () => {
        this.openTemplate?.shifts.end();
        this.loadingTemplate?.shifts.end();
      },
    ];
  }

  get templateCount(): number {
    return this.list.value?.length ?? 0;
  }
  get selectedTemplate(): Template | undefined {
    return this.list.value?.find(({ ScheduleTempID }) => ScheduleTempID === this.openTemplate?.id);
  }
  get loadingId(): number | undefined {
    return this.loadingTemplate?.id;
  }
  get shiftsLoad(): Load<readonly TemplateShift[]> | undefined {
    return this.openTemplate?.shifts;
  }
  /**
   * Leaves out shifts on days that the template no longer has, because it was made shorter. Some
   * services keep them.
   */
  get shifts(): readonly TemplateShift[] {
    const { openTemplate, selectedTemplate, movedShifts } = this;
    return (openTemplate?.shifts.value ?? [])
      .filter(({ DayIndexIn }) => !selectedTemplate || DayIndexIn <= selectedTemplate.NoOfDays)
      .map((shift) => movedShifts.get(shift.ShiftID) ?? shift);
  }
  get pieces(): readonly TemplateShiftPiece[] {
    return this.selectedTemplate ? piecesOf(this.shifts, this.selectedTemplate) : [];
  }
  get hours(): string {
    const seconds = this.selectedTemplate ? paidSecondsIn(this.shifts, this.selectedTemplate) : 0;
    return displayDuration(seconds, this.host.preference);
  }
  get assignedEmployees(): readonly AssignableEmployee[] {
    return (
      this.assignableEmployees.value?.filter(
        ({ templateId }) => templateId === this.openTemplate?.id,
      ) ?? []
    );
  }

  /**
   * Loads the list again. `id` is the template to open afterwards. By default, the current one
   * stays open.
   */
  reload(id?: number): Promise<void> {
    this.idToOpen = id;
    return this.list.keepAndLoad();
  }

  /**
   * Opens a template. The previous one stays visible until the shifts are loaded, or if loading
   * fails.
   */
  async choose(template: Template): Promise<boolean> {
    this.changedAssignments.clear();
    inject(ServerMessageService).areas.clear(templateMessageArea);
    const nextTemplate = this.createOpenTemplate(template);
    this.loadingTemplate = nextTemplate;
    await nextTemplate.shifts.clearAndLoad();
    if (this.loadingTemplate !== nextTemplate) return false;
    const { state, error } = nextTemplate.shifts;
    runInAction(() => {
      this.loadingTemplate = undefined;
      if (state === 'loaded') this.showTemplate(nextTemplate);
    });
    if (state === 'failed') inject(ServerMessageService).reportFailure(templateMessageArea, error);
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
    const { selectedTemplate } = this;
    if (!selectedTemplate) return;
    const by = secondsBetween(to.start, to.end) - secondsBetween(piece.start, piece.end);
    if (by !== 0) templateAnalytics.resizeShift(by > 0 ? 'Longer' : 'Shorter');
    const movedShift = withPieceMoved(piece, { ...to, day }, selectedTemplate);
    // If the shift isn't valid, the drawer shows what is wrong, and lets the user correct it.
    if (hasValidTemplateSegments(movedShift, selectedTemplate))
      void new Action(
        () => this.saveShift(selectedTemplate, movedShift),
        templateMessageArea,
      ).run();
    else
      this.openShift(movedShift, (storedShift) =>
        withDayAndTimesOf(storedShift, movedShift, selectedTemplate),
      );
  }
  /** Only changes the day and times, so that a colleague's changes to meals are kept. */
  private async saveShift(template: Template, movedShift: TemplateShift) {
    const { movedShifts } = this;
    const { account } = this.host;
    const send = async () => {
      const templateShifts = await readTemplateShifts(account, template);
      const storedShift = templateShifts.find(({ ShiftID }) => ShiftID === movedShift.ShiftID);
      const changedShift = storedShift && withDayAndTimesOf(storedShift, movedShift, template);
      if (!changedShift || !hasValidTemplateSegments(changedShift, template))
        throw changedMeanwhileError();
      const change = { ScheduleTemplateId: template.ScheduleTempID, Shift: changedShift };
      await account.call('ADMIN.SCHEDULE.SCHEDULETEMPLATE.ADD_EDIT_TEMPLATE_SHIFT', change);
    };
    movedShifts.set(movedShift.ShiftID, movedShift);
    const forgetMove = () => {
      // Keeps a newer move of the same shift.
      if (movedShifts.get(movedShift.ShiftID) === movedShift)
        movedShifts.delete(movedShift.ShiftID);
    };
    try {
      await this.saveInTurn(send);
    } catch (error) {
      // The old place appears at once.
      forgetMove();
      throw error;
    } finally {
      // Also runs after an error, because only the response may have been lost.
      void this.shiftsLoad?.keepAndLoad();
    }
    // The new place stays until the shifts are loaded.
    await when(() => this.shiftsLoad?.state !== 'loading');
    forgetMove();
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
      selectedTemplate: this.selectedTemplate,
    });
  }
  assign(buttonText: string) {
    templateAnalytics.openPeople(this.hours, buttonText);
    openDrawer(`${drawers}.ScheduleTemplateAssignDrawer`, {
      templates: this,
      selectedTemplate: this.selectedTemplate!,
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
      template: this.selectedTemplate!,
      scheduleRefreshFunction: () => this.reload(),
      dayNumber,
    });
  }
  openShift(
    shift: TemplateShift,
    withNewDayAndTimes?: (storedShift: TemplateShift) => TemplateShift,
  ) {
    const template = this.selectedTemplate;
    if (!template || !this.canEditShifts) return;
    templateAnalytics.editShift(this.pieces.length);
    openDrawer(`${drawers}.ScheduleShiftEditDrawer`, {
      account: this.host.account,
      template,
      scheduleRefreshFunction: () => this.choose(template),
      selectedShiftData: shift,
      withNewDayAndTimes,
      canDeleteShift: this.rights.delete,
      deleteShiftFunction: this.deleteShift,
    });
  }
  get canEditShifts(): boolean {
    return this.rights.view && this.rights.edit;
  }
  private async deleteShift({ ShiftID }: TemplateShift, { isFromLink }: { isFromLink: boolean }) {
    const { openTemplate, selectedTemplate } = this;
    const { account } = this.host;
    await this.ensureUnchanged(selectedTemplate!, ShiftID);
    const isGone = async () => {
      const templateShifts = await readTemplateShifts(account, selectedTemplate!);
      return !templateShifts.some((one) => one.ShiftID === ShiftID);
    };
    await ensureGone(
      account.call('ADMIN.SCHEDULE.SCHEDULETEMPLATE.DELETE_TEMPLATE_SHIFT', {
        scheduleTempScheduleID: ShiftID,
      }),
      isGone,
    );
    templateAnalytics.deleteShift(isFromLink);
    void toast('vandrel.app.time.admin.schedule.delete.done');
    await openTemplate?.shifts.keepAndLoad();
  }

  /** Returns true if the template was deleted. */
  async deleteTemplate(template: Template): Promise<boolean> {
    const { ScheduleTempID: scheduleTemplateId, ScheduleTempName: name } = template;
    const { text } = inject(LocaleService);
    const message = text(`${textPrefix}.left.card.delete.message`, [shortened(name, 20)]);
    const question = new DeleteConfirmMessage('deleteScheduleTemplate', message);
    templateAnalytics.askToDelete(this.templateCount);
    const answer = await showMessage(question);
    const isConfirmed = answer === DeleteConfirmMessage.CONTINUE;
    const label = isConfirmed ? question.customContinueActionName : question.customAbortActionName;
    const clickedButtonText = answer && text(label);
    if (!isConfirmed) {
      templateAnalytics.answerToDelete({
        isConfirmed,
        isDeleted: false,
        message,
        button: clickedButtonText,
      });
      return false;
    }
    let isDeleted = false;
    await new Action(async () => {
      const { account } = this.host;
      const remove = async () => {
        if (template.ScheduleTempID === this.openTemplate?.id) await this.ensureUnchanged(template);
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
    templateAnalytics.answerToDelete({
      isConfirmed,
      isDeleted,
      message,
      button: clickedButtonText,
    });
    if (isDeleted)
      void toast(text(`${textPrefix}.left.card.delete.successToast`, [shortened(name, 25)]));
    // Also runs after an error, because only the response may have been lost.
    await this.reload();
    return isDeleted;
  }

  /**
   * The first time, the template's own days are published. Later, or if these days have passed, a
   * drawer lets the user choose the days.
   */
  private async publish() {
    const { selectedTemplate, changedAssignments } = this;
    if (!selectedTemplate) return;
    const { account, now } = this.host;
    // A colleague may have published the template or changed its days.
    const template = await readCurrentTemplate(account, selectedTemplate);
    const until = publishedUntil(template, template.ReferenceDate);
    const haveDaysPassed = dayIn(until) < dayIn(now);
    const needsNewDays = template.HasBeenPublished || haveDaysPassed;
    if (needsNewDays && (await this.canChooseDays())) {
      const context = {
        templates: this,
        selectedTemplate: template,
        specificEmployeeIDsToNotify: changedAssignments.userIds,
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
      void toast(`${textPrefix}.grid.header.button.publish.toast.success`);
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
  /** Resolves when all moves are saved and the shifts are loaded again. */
  private runningMoves(): Promise<void> {
    return this.saveInTurn(() => when(() => this.shiftsLoad?.state !== 'loading'));
  }
  /**
   * Throws if a colleague has changed the template since it was loaded. Users must not publish or
   * delete what they haven't seen.
   */
  async ensureUnchanged(template: Template, shiftId?: number): Promise<void> {
    // Otherwise their new times would look like a colleague's change.
    await this.runningMoves();
    const storedShifts = await readTemplateShifts(this.host.account, template);
    const relevantShifts =
      shiftId === undefined
        ? storedShifts
        : storedShifts.filter(({ ShiftID }) => ShiftID === shiftId);
    const seenShifts = this.shiftsLoad?.value;
    if (!seenShifts) return;
    const changedShifts = differenceWith(relevantShifts, seenShifts, isSame);
    if (changedShifts.length === 0) return;
    void this.shiftsLoad?.keepAndLoad();
    throw objection(`${textPrefix}.changed`);
  }
  reloadAfterPublishing(): Promise<void> {
    void this.onPublished();
    return this.reload();
  }

  /** Selects a template after each load of the list. */
  private openAfterLoading(templates: readonly Template[]) {
    const id = this.idToOpen ?? this.openTemplate?.id;
    this.idToOpen = undefined;
    const template = templates.find(({ ScheduleTempID }) => ScheduleTempID === id) ?? templates[0];
    if (!template) this.openTemplate = undefined;
    else if (template.ScheduleTempID === this.openTemplate?.id)
      void this.refresh(this.openTemplate);
    else {
      const next = this.createOpenTemplate(template);
      this.openTemplate = next;
      this.startHour = defaultStartHour;
      void this.showWhenLoaded(next);
    }
    void this.assignableEmployees.keepAndLoad();
  }
  private async showWhenLoaded(next: OpenTemplate) {
    await next.shifts.clearAndLoad();
    if (this.openTemplate === next && next.shifts.state === 'loaded') this.showTemplate(next);
  }
  /** Loads the shifts again, and scrolls to a new one. */
  private async refresh({ shifts }: OpenTemplate) {
    const knownIds = new Set(shifts.value?.map(({ ShiftID }) => ShiftID));
    await shifts.reload();
    if (shifts !== this.openTemplate?.shifts) return;
    const addedShifts = shifts.value?.filter(({ ShiftID }) => !knownIds.has(ShiftID)) ?? [];
    this.startHour = startHourFor(addedShifts, this.startHour);
  }
  private createOpenTemplate(template: Template): OpenTemplate {
    const { account } = this.host;
    return {
      id: template.ScheduleTempID,
      shifts: new Load(() => readTemplateShifts(account, template)),
    };
  }
  private showTemplate(next: OpenTemplate) {
    if (next.id !== this.openTemplate?.id) this.movedShifts.clear();
    this.openTemplate = next;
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
