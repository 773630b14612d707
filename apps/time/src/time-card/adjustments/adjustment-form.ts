import type { Day } from '@vandrel/core/day';
import { trackOutcome } from '@vandrel/framework/analytics';
import { EditDrawer } from '@vandrel/framework/edit-drawer';
import { objection, UserCancellationError } from '@vandrel/framework/errors';
import { Load } from '@vandrel/framework/load';
import { agreed, mustAgreeTo } from '@vandrel/framework/notifications';
import type { Place } from '@vandrel/framework/place';
import { dayIn, dayStartWallClock } from '@vandrel/time/clock';
import {
  bookingOf,
  loadLaborLevels,
  nothingChosen,
  workDetailsOf,
  workDetailsOfBooking,
} from '@vandrel/time/labor-levels';
import { YesNoMessage } from '@vandrel/time/messages';
import {
  type EmployeePayAdjustment,
  isActiveOn,
  type PayAdjustmentType,
  unitsIn,
} from '@vandrel/time/pay-adjustments';
import { firstOpenDay } from '@vandrel/time/periods';
import type { WorkDetails } from '@vandrel/time/records';
import type { TimeCardRangeDrawerContext } from '../range-drawers';
import type { Key } from '../texts/en';
import { adjustmentAnalytics, fieldsOf } from './analytics';
import {
  changeAdjustment,
  hasSame,
  newAdjustmentSave,
  readCurrentAdjustment,
} from './sent-adjustment';

export interface AdjustmentDrawerContext {
  card: TimeCardRangeDrawerContext;
  /** The available types. For an existing adjustment, this is only its own type. */
  types: readonly PayAdjustmentType[];
  adjustment?: EmployeePayAdjustment;
}

interface EnteredAdjustment extends WorkDetails {
  type: string;
  day: Day;
  units: string;
  note: string;
}

const earlierOf = (one: Day, other: Day): Day => (one < other ? one : other);
const laterOf = (one: Day, other: Day): Day => (one > other ? one : other);

/** Returns today, or the nearest day of the range that can still be changed. */
function firstDayFor({
  range: { start, end },
  today,
  user,
}: Pick<TimeCardRangeDrawerContext, 'range' | 'today' | 'user'>): Day {
  const firstChangeable = laterOf(start, firstOpenDay(user) ?? start);
  return laterOf(firstChangeable, earlierOf(today, end));
}
/** Returns the id of the type if there is only one. */
const onlyTypeIdOf = (types: readonly PayAdjustmentType[]) =>
  types.length === 1 ? `${types[0]!.PayAdjustmentID}` : '';
const typesOn = (day: Day, { types, adjustment }: AdjustmentDrawerContext) =>
  adjustment ? types : types.filter((type) => isActiveOn(type, day));

/** Returns the fields of a stored adjustment, or those of a new one. */
function formOf(context: AdjustmentDrawerContext): EnteredAdjustment {
  const { card, adjustment } = context;
  const day = adjustment ? dayIn(adjustment.PayAdjustmentDate) : firstDayFor(card);
  return {
    ...(adjustment ? workDetailsOfBooking(adjustment) : nothingChosen),
    type: onlyTypeIdOf(typesOn(day, context)),
    day,
    units: adjustment?.Unit == null ? '' : `${adjustment.Unit}`,
    note: adjustment?.Notes ?? '',
  };
}

export class AdjustmentForm<C = AdjustmentDrawerContext> {
  context = {} as AdjustmentDrawerContext;
  readonly edit: EditDrawer<EnteredAdjustment, C>;
  /** The rate of the department or job. 0 if the usual rate applies. */
  readonly rate = new Load((details: WorkDetails, day: Day) => this.findRate(details, day));
  readonly levels = new Load((day: Day) => loadLaborLevels(this.context.card.account, day));
  private startValue: EnteredAdjustment | undefined;
  private newSave: ReturnType<typeof newAdjustmentSave> | undefined;

  /** With `canAddSeveral`, the user can add several adjustments, one after another. */
  constructor(
    read: (context: C) => AdjustmentDrawerContext | Promise<AdjustmentDrawerContext>,
    { canAddSeveral = false } = {},
  ) {
    this.edit = new EditDrawer<EnteredAdjustment, C>({
      open: (context) => {
        const formContext = read(context);
        return formContext instanceof Promise
          ? formContext.then(this.begin)
          : this.begin(formContext);
      },
      loadCurrent: () => this.readCurrent(),
      perChoice: () => ({ type: { units: '' } }),
      save: (entered) => this.save(entered),
      ...(canAddSeveral && { nextRecord: () => this.begin() }),
      toast: 'app.time.employee.timecard.adjustmentsuccessfullysubmitted',
      onLeaveQuestion: ({ cause }) => adjustmentAnalytics.leaveQuestionShown(this.isNew, cause),
      onLeaveAnswer: (stays) => adjustmentAnalytics.leaveQuestionAnswered(this.isNew, stays),
      onLeave: ({ cause, wasDirty }) => {
        if (cause === 'back') adjustmentAnalytics.leaveEdit();
        if (this.edit.knownRecord?.isInDoubt) void this.context.card.reloadCurrentTimeCard();
        if (cause === 'saved' || !wasDirty) return;
        if (this.isNew) adjustmentAnalytics.cancelNew(cause);
        else adjustmentAnalytics.cancel(this.typeName, this.context.card, cause);
      },
    });
  }

  connect(place: Place) {
    this.edit.connect(place);
    return [
      this.levels.startFor(() => this.edit.value?.day && [this.edit.value.day]),
      this.rate.startFor(
        () => this.type?.UseEmpPayRate && [this.workDetails, this.edit.value!.day],
      ),
    ];
  }

  get isNew(): boolean {
    return !this.context.adjustment;
  }
  /** The chosen type. If only one is available on that day, it is used without a choice. */
  get type(): PayAdjustmentType | undefined {
    const chosenId = onlyTypeIdOf(this.types) || this.edit.value?.type;
    return this.types.find(({ PayAdjustmentID }) => `${PayAdjustmentID}` === chosenId);
  }
  private get typeName(): string {
    return this.type?.PayAdjustmentName ?? '';
  }
  get units(): string {
    return this.unitsIn(this.edit.value!);
  }
  /** A value only belongs to its own type, because 120 miles are not 120 dollars. */
  private unitsIn({ type, units }: EnteredAdjustment): string {
    return `${this.type?.PayAdjustmentID ?? ''}` === type ? units : '';
  }
  get types(): readonly PayAdjustmentType[] {
    const day = this.edit.value?.day;
    return day ? typesOn(day, this.context) : [];
  }
  /** The work details. Without a choice, the adjustment is booked to the employee's usual ones. */
  get workDetails(): WorkDetails {
    const { value } = this.edit;
    if (value?.LaborLevelDetailID) return workDetailsOf(value);
    return workDetailsOf(this.levels.value?.usualWorkDetails ?? nothingChosen);
  }

  readonly enterUnits = (units: string) =>
    this.edit.change({ type: `${this.type?.PayAdjustmentID ?? ''}`, units });

  private readonly begin = (context = this.context): EnteredAdjustment => {
    this.context = context;
    this.newSave = newAdjustmentSave(context.card.account);
    this.startValue = formOf(context);
    return this.startValue;
  };
  /**
   * Loads the current version, because a manager may have changed the adjustment or moved it to
   * another day. If it was deleted, the service reports the error on saving.
   */
  private async readCurrent(): Promise<EnteredAdjustment | undefined> {
    const { card, adjustment } = this.context;
    if (!adjustment) return undefined;
    const storedAdjustment = await readCurrentAdjustment(card.account, adjustment);
    if (!storedAdjustment) return undefined;
    if (storedAdjustment.PayAdjustmentID !== adjustment.PayAdjustmentID) {
      // The manager has changed the type. The entered value doesn't fit the new type, and the
      // employee may not be allowed to enter it.
      void card.reloadCurrentTimeCard();
      throw objection('app.time.adjustments.otherType');
    }
    this.context = { ...this.context, adjustment: storedAdjustment };
    return formOf(this.context);
  }

  private async save(entered: EnteredAdjustment): Promise<void> {
    const { card, adjustment } = this.context;
    const { type, levels } = this;
    const units = type && unitsIn(this.unitsIn(entered), type);
    if (!type || !units) throw new UserCancellationError('There is nothing to save yet.');
    const isDayConfirmed = !this.isNew || (await confirmDay(entered.day, card));
    if (!isDayConfirmed) throw new UserCancellationError('The day is to be changed.');
    const change = {
      ...bookingOf(this.workDetails, levels.value, adjustment),
      PayAdjustmentID: type.PayAdjustmentID,
      PayAdjustmentDate: dayStartWallClock(entered.day),
      Unit: units,
      Notes: entered.note.trim(),
    };
    // The first request may have been saved although its response was lost. If the user starts
    // again with a new form, the adjustment could be paid twice.
    const isAgain = this.isNew && !this.newSave!.isInDoubt && (await hasSame(card.account, change));
    if (isAgain) await mustAgreeTo(againQuestion);
    const fields = fieldsOf(entered, this.startValue!);
    const { isNew, typeName } = this;
    const report = (isDone: boolean) =>
      isNew
        ? adjustmentAnalytics.saveNew(isDone, typeName, entered.day, fields, card)
        : adjustmentAnalytics.save(isDone, typeName, fields, card);
    const sent = adjustment
      ? changeAdjustment(card.account, adjustment.PayAdjustmentDataID, change)
      : this.newSave!.save(change);
    await trackOutcome<unknown>(sent, report);
    void card.reloadCurrentTimeCard();
  }

  /**
   * Returns the special rate of the chosen work details. Labor distribution takes priority over the
   * job, and the job over the department.
   */
  private async findRate(
    { LaborLevelDetailID, JobCostingDetailID, LaborDistributionDetailID }: WorkDetails,
    day: Day,
  ): Promise<number> {
    const chosenIds = [LaborDistributionDetailID, JobCostingDetailID, LaborLevelDetailID].filter(
      (id) => id > 0,
    );
    const rates = await Promise.all(
      chosenIds.map((LLDetailID) =>
        this.context.card.account.value('EMPLOYEE.PAYADJUSTMENT.GET_LL_OVERRIDE_PAY_RATE', {
          LLDetailID,
          EffectiveDate: dayStartWallClock(day),
        }),
      ),
    );
    return rates.find(Boolean) ?? 0;
  }
}

const againQuestion = {
  header: 'app.time.adjustments.again',
  text: 'app.time.adjustments.againText',
  yes: 'app.time.adjustments.addAgain',
} satisfies Record<string, Key>;

/**
 * Asks the user if the day is outside the time card, because the new adjustment won't be visible
 * there.
 */
async function confirmDay(
  day: Day,
  { range: { start, end } }: TimeCardRangeDrawerContext,
): Promise<boolean> {
  if (start <= day && day <= end) return true;
  adjustmentAnalytics.askAboutDay(day);
  const message = new YesNoMessage(
    'app.time.employee.payadjustmentdrawer.tabs.add.outside.date.range' satisfies Key,
    'app.time.employee.payadjustmentdrawer.tabs.add.outside.date.range.header' satisfies Key,
    { yes: 'qel.core.label.yes', no: 'qel.core.label.no' },
  );
  const isConfirmed = await agreed(message);
  adjustmentAnalytics.answerAboutDay(isConfirmed, day);
  return isConfirmed;
}
