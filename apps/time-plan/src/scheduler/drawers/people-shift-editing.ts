import { type Day, daysBetween } from '@vandrel/core/day';
import { EditDrawer } from '@vandrel/framework/edit-drawer';
import { UserCancellationError } from '@vandrel/framework/errors';
import { Load } from '@vandrel/framework/load';
import { observed } from '@vandrel/framework/observed';
import type { Place } from '@vandrel/framework/place';
import { Tracker } from '@vandrel/framework/tracking';
import type { AvailabilityEntry } from '@vandrel/time/availability';
import { withoutZone } from '@vandrel/time/clock';
import { type LaborLevels, readWorkerLevels } from '@vandrel/time/labor-levels';
import type { UserId, WorkDetails } from '@vandrel/time/records';
import type {
  ScheduleEmployee,
  ScheduleShift,
  WorkerSchedulePreferences,
} from '@vandrel/time/schedule';
import { readAvailability } from '@vandrel/time/schedule-client';
import { bookedAsUsual } from '@vandrel/time/segments';
import { entryOf, IdempotentShiftSave, type ShiftEntry } from '@vandrel/time/shift-entry';
import { segmentPolicyLookup } from '@vandrel/time/shift-policies';
import type { ScheduledTimeOff } from '@vandrel/time/time-off';
import { isAwayOrPending } from '@vandrel/time/time-off-status';
import { countBy, isEqual, mapValues, pick } from 'es-toolkit';
import { reaction } from 'mobx';
import { beginOf, endOf, type ShiftRules, unitEndOf } from '../../shifts/shift-rules';
import { readPreferences, readTimeOff } from '../plan-reading';
import type { PlanQuery } from '../plan-records';
import { openCopyDialog } from './copy-one-dialog';
import { agreesToDelete } from './overlays';
import { nightsProposal, type PlannedTimes, plannedMinutesOf, shiftTimesOf } from './planned-times';
import type { PeopleShiftDrawerContext } from './shift-contexts';

const prefix = 'vandrel.app.time.admin.scheduler.drawer';

type EditedShift = Omit<ShiftEntry, 'endDay'> & PlannedTimes;

/** Data about the employee. Parts that couldn't be loaded are undefined. */
interface Worker {
  levels: LaborLevels | undefined;
  preferences: WorkerSchedulePreferences | undefined;
  availability: readonly AvailabilityEntry[] | undefined;
}

export class PeopleShiftEditing {
  readonly edit = new EditDrawer<EditedShift, PeopleShiftDrawerContext>({
    open: (context) => this.open(context),
    proposed: (times, before) => nightsProposal(times, before),
    save: (_, context) => this.save(context),
    toast: `${prefix}.saved`,
  });
  private readonly worker = new Load((userId: UserId) => this.readWorker(userId));
  private readonly timeOff = new Load((userId: UserId, from: Day, to: Day) =>
    this.readTimeOff(userId, from, to),
  );
  private readonly idempotentSave = new IdempotentShiftSave();
  /** The stored shift. Undefined for a new one. */
  storedShift: ScheduleShift | undefined = undefined;
  /**
   * True if the shift was moved to other work details, because the employee can't be booked to the
   * original ones.
   */
  isRebooked = false;

  constructor() {
    observed(this);
  }

  connect(place: Place) {
    this.edit.connect(place);
    const stopFollowing = reaction(
      () => this.edit.value?.userId,
      (userId, former) => {
        // `open` already loads the first employee, so this only reacts to changes.
        if (userId === undefined || former === undefined) return;
        void this.worker.clearAndLoad(userId).then(this.rebook);
      },
    );
    const stopTimeOff = this.timeOff.startFor(
      () => this.shift?.startDay && [this.shift.userId, this.shift.startDay, this.shift.endDay],
    );
    return [stopFollowing, stopTimeOff, this.worker.end];
  }

  get isNew(): boolean {
    return this.edit.context?.matchedShift === undefined;
  }
  get rights() {
    return this.edit.context!.plan.rights.people;
  }
  get shift(): ShiftEntry | undefined {
    const { value } = this.edit;
    return value && { ...value, ...shiftTimesOf(value) };
  }
  get rules(): ShiftRules {
    const { levels, preferences } = this.worker.value ?? {};
    const policyOf = segmentPolicyLookup(preferences, this.edit.value?.meals);
    return { levels, policyOf, preference: this.edit.context!.plan.host.preference };
  }
  get person(): ScheduleEmployee | undefined {
    return this.edit.context?.plan.employeeList.find(
      ({ UserID }) => UserID === this.edit.value?.userId,
    );
  }
  get availability(): Worker['availability'] {
    return this.worker.value?.availability;
  }
  /**
   * The number of requests for time off during the shift, by the name of the pay type. Includes
   * requests that aren't approved yet.
   */
  get timeOffCounts(): Readonly<Record<string, number>> {
    const { shift } = this;
    if (!shift || plannedMinutesOf(this.edit.value!) === undefined) return {};
    const shiftStart = beginOf(shift);
    const shiftEnd = endOf(shift);
    const timeOff = this.timeOff.value ?? [];
    const during = timeOff.filter(
      (one) =>
        withoutZone(one.StartDateTime) < shiftEnd && shiftStart < withoutZone(one.EndDateTime),
    );
    return countBy(during, ({ PayTypeName = '–' }) => PayTypeName);
  }
  get canSave(): boolean {
    const { shift, edit, isNew } = this;
    // While the new employee's labor levels are loading, the shift may be booked to levels that
    // aren't available to them.
    if (!shift || this.worker.state === 'loading' || unitEndOf(shift, this.rules.levels))
      return false;
    // If a response was lost, the service may have saved values that the user has changed back
    // since. So saving stays possible.
    return isNew
      ? this.rights.add
      : this.rights.edit && (edit.isDirty() || this.idempotentSave.isInDoubt);
  }

  async copy(): Promise<void> {
    const isCopied = await openCopyDialog(this.edit.context!.plan, { shift: this.storedShift! });
    if (isCopied) await this.edit.cancel();
  }

  remove(): Promise<void> {
    return this.edit.send(async (_, { plan }) => {
      const isConfirmed = await agreesToDelete('one');
      if (!isConfirmed) throw new UserCancellationError();
      await plan.removeShift(this.storedShift!);
    });
  }

  private async open({
    plan,
    userToSchedule,
    dateOfSchedule,
    matchedShift,
    to,
  }: PeopleShiftDrawerContext): Promise<EditedShift> {
    const storedShift = matchedShift && (await plan.readStoredShift(matchedShift));
    this.storedShift = storedShift;
    await this.worker.clearAndLoad(storedShift?.UserID ?? userToSchedule);
    if (!storedShift) {
      const times = { startDay: dateOfSchedule, start: '', end: '', nights: 0 };
      return {
        ...times,
        userId: userToSchedule,
        meals: [],
        transfers: [],
        details: bookedAsUsual,
        note: '',
      };
    }
    const { levels } = this.worker.value ?? {};
    const entry = entryOf(storedShift, to && { StartDateTime: to.start, EndDateTime: to.end });
    const { endDay, ...shift } = levels ? this.rebooked(entry, levels) : entry;
    return { ...shift, nights: daysBetween(shift.startDay, endDay) };
  }

  private async save({ plan }: PeopleShiftDrawerContext) {
    const { storedShift } = this;
    const shift = this.shift!;
    // If a response was lost, the shift may already be stored. The check would then report a
    // conflict with itself, so it is skipped.
    if (!this.idempotentSave.isInDoubt) {
      const isConfirmed = await plan.confirmScheduleWarnings(
        shift.userId,
        { start: beginOf(shift), end: endOf(shift) },
        storedShift,
      );
      if (!isConfirmed) throw new UserCancellationError();
    }
    await plan.saveShift(shift, storedShift, this.idempotentSave);
  }

  /** Called when another employee is chosen. */
  private rebook() {
    const { value } = this.edit;
    if (!value || this.worker.state === 'loading') return;
    const rebooked = this.rebooked(
      pick(value, ['details', 'meals', 'transfers']),
      this.worker.value?.levels,
    );
    if (this.isRebooked) this.edit.change(rebooked);
  }
  /**
   * Replaces work details that aren't available to the employee with their usual ones. Also sets
   * `isRebooked`.
   */
  private rebooked<S extends Pick<EditedShift, 'details' | 'meals' | 'transfers'>>(
    shift: S,
    levels: LaborLevels | undefined,
  ): S {
    const usualDetail = 0;
    const availableDetail = (id: number) => (id <= 0 || levels?.detail(id) ? id : usualDetail);
    const rebook = <P extends { details: WorkDetails }>(part: P): P => ({
      ...part,
      details: mapValues(part.details, availableDetail),
    });
    const rebooked = {
      ...rebook(shift),
      meals: shift.meals.map(rebook),
      transfers: shift.transfers.map(rebook),
    };
    this.isRebooked = !isEqual(rebooked, shift);
    return rebooked;
  }

  private async readWorker(userId: UserId): Promise<Worker> {
    const { plan, dateOfSchedule } = this.edit.context!;
    const { account } = plan.host;
    const loadPreferences = () =>
      readPreferences(account, [userId]).then((found) => found[userId], Tracker.errors.log);
    const loadAvailability = () =>
      readAvailability(account, [userId]).then((found) => found.get(userId), Tracker.errors.log);
    const [levels, preferences, availability] = await Promise.all([
      readWorkerLevels(account, userId, this.edit.value?.startDay || dateOfSchedule).catch(
        Tracker.errors.log,
      ),
      plan.workerSchedulePreferencesMap[userId] ?? loadPreferences(),
      plan.workerAvailabilityMap.get(userId) ?? loadAvailability(),
    ]);
    return { levels, preferences, availability };
  }

  /** Uses the scheduler's data if it covers these days. Otherwise loads the time off. */
  private async readTimeOff(userId: UserId, from: Day, to: Day): Promise<ScheduledTimeOff[]> {
    const { plan } = this.edit.context!;
    const shownPlan = plan.people.value;
    const isCoveredBy = ({ days, shownPeople }: PlanQuery) =>
      days.from <= from && to <= days.to && shownPeople.some(({ UserID }) => UserID === userId);
    const isLoaded = shownPlan?.isTimeOffComplete && isCoveredBy(shownPlan.query);
    const { timeOff } = isLoaded
      ? shownPlan
      : await readTimeOff(plan.host.account, [userId], { from, to });
    return timeOff.filter(
      ({ UserID, StatusType }) => UserID === userId && isAwayOrPending(StatusType),
    );
  }
}
