import type { Day } from '@vandrel/core/day';
import { trackOutcome } from '@vandrel/framework/analytics';
import { EditDrawer } from '@vandrel/framework/edit-drawer';
import { objection, UserCancellationError } from '@vandrel/framework/errors';
import { Load } from '@vandrel/framework/load';
import { agreed, mustAgreeTo } from '@vandrel/framework/notifications';
import type { Place } from '@vandrel/framework/place';
import { dayIn, startOf } from '@vandrel/time/clock';
import { bookingOf, laborLevels, nothingChosen, workDetailsOf, workDetailsOfBooking } from '@vandrel/time/labor-levels';
import { YesNoMessage } from '@vandrel/time/messages';
import { type EmployeePayAdjustment, isActiveOn, type PayAdjustmentType, unitsIn } from '@vandrel/time/pay-adjustments';
import { firstOpenDay } from '@vandrel/time/periods';
import type { WorkDetails } from '@vandrel/time/records';
import type { TimeCardRangeDrawerContext } from '../range-drawers';
import type { Key } from '../texts/en';
import { adjustmentAnalytics, fieldsOf } from './analytics';
import { changeAdjustment, hasSame, newAdjustmentSave, readCurrentAdjustment } from './sent-adjustment';

export interface AdjustmentDrawerContext {
  card: TimeCardRangeDrawerContext;
  /** What it can be: only its own type for one that there is already. */
  types: readonly PayAdjustmentType[];
  adjustment?: EmployeePayAdjustment;
}

interface EnteredAdjustment extends WorkDetails {
  type: string;
  day: Day;
  units: string;
  note: string;
}

/** Today, or the nearest day of the range on which something can be entered. */
function firstDayFor({ range: { start, end }, today, user }: Pick<TimeCardRangeDrawerContext, 'range' | 'today' | 'user'>): Day {
  const first = [start, firstOpenDay(user) ?? start].sort().at(-1)!;
  return [first, [today, end].sort()[0]!].sort().at(-1)!;
}
const onlyOf = ([type, another]: readonly PayAdjustmentType[]) => (type && !another ? `${type.PayAdjustmentID}` : '');
/** On another day there may be others to choose from. */
const typesOn = (day: Day, { types, adjustment }: AdjustmentDrawerContext) =>
  adjustment ? types : types.filter((type) => isActiveOn(type, day));

/** As it is stored, or as a new one begins. */
function formOf(opened: AdjustmentDrawerContext): EnteredAdjustment {
  const { card, adjustment } = opened;
  const day = adjustment ? dayIn(adjustment.PayAdjustmentDate) : firstDayFor(card);
  return {
    ...(adjustment ? workDetailsOfBooking(adjustment) : nothingChosen),
    type: onlyOf(typesOn(day, opened)),
    day,
    units: adjustment?.Unit == null ? '' : `${adjustment.Unit}`,
    note: adjustment?.Notes ?? '',
  };
}

/** What is entered of a pay adjustment, and how it is saved. */
export class AdjustmentForm<C = AdjustmentDrawerContext> {
  opened = {} as AdjustmentDrawerContext;
  readonly edit: EditDrawer<EnteredAdjustment, C>;
  /** Of the department or job; 0 where the usual one applies. */
  readonly rate = new Load((details: WorkDetails, day: Day) => this.findRate(details, day));
  readonly levels = new Load((day: Day) => laborLevels(this.opened.card.account, day));
  private begun: EnteredAdjustment | undefined;
  private entry: ReturnType<typeof newAdjustmentSave> | undefined;

  /** Whoever enters new ones may have several. */
  constructor(read: (context: C) => AdjustmentDrawerContext | Promise<AdjustmentDrawerContext>, areSeveral = false) {
    this.edit = new EditDrawer<EnteredAdjustment, C>({
      open: (context) => {
        const found = read(context);
        return found instanceof Promise ? found.then(this.begin) : this.begin(found);
      },
      now: () => this.readAnew(),
      perChoice: () => ({ type: { units: '' } }),
      save: (entered) => this.save(entered),
      ...(areSeveral && { next: () => this.begin() }),
      toast: 'app.time.employee.timecard.adjustmentsuccessfullysubmitted',
      onAsked: ({ cause }) => adjustmentAnalytics.asked(this.isNew, cause),
      onAnswered: (stays) => adjustmentAnalytics.answered(this.isNew, stays),
      onLeft: ({ cause, wasDirty }) => {
        if (cause === 'back') adjustmentAnalytics.leaveEdit();
        if (this.edit.known?.isInDoubt) void this.opened.card.reloadCurrentTimeCard();
        if (cause === 'saved' || !wasDirty) return;
        const name = this.type?.PayAdjustmentName ?? '';
        if (this.isNew) adjustmentAnalytics.cancelNew(cause);
        else adjustmentAnalytics.cancel(name, this.opened.card, cause);
      },
    });
  }

  connect(place: Place) {
    this.edit.connect(place);
    return [
      this.levels.startFor(() => this.edit.value?.day && [this.edit.value.day]),
      this.rate.startFor(() => this.type?.UseEmpPayRate && [this.where, this.edit.value!.day]),
    ];
  }

  get isNew(): boolean {
    return !this.opened.adjustment;
  }
  /** Where a day has only one, it is that. */
  get type(): PayAdjustmentType | undefined {
    const chosen = onlyOf(this.types) || this.edit.value?.type;
    return this.types.find(({ PayAdjustmentID }) => `${PayAdjustmentID}` === chosen);
  }
  get units(): string {
    return this.unitsIn(this.edit.value!);
  }
  /** A figure is of its type: 120 miles are not 120 dollars. */
  private unitsIn({ type, units }: EnteredAdjustment): string {
    return `${this.type?.PayAdjustmentID ?? ''}` === type ? units : '';
  }
  get types(): readonly PayAdjustmentType[] {
    const day = this.edit.value?.day;
    return day ? typesOn(day, this.opened) : [];
  }
  /** Whoever has chosen nothing books it where they usually work. */
  get where(): WorkDetails {
    const { value } = this.edit;
    return workDetailsOf(value?.LaborLevelDetailID ? value : (this.levels.value?.usual ?? nothingChosen));
  }

  readonly enter = (units: string) => this.edit.change({ type: `${this.type?.PayAdjustmentID ?? ''}`, units });

  private readonly begin = (opened = this.opened): EnteredAdjustment => {
    this.opened = opened;
    this.entry = newAdjustmentSave(opened.card.account);
    this.begun = formOf(opened);
    return this.begun;
  };
  /** A manager may have changed it, or moved it to another day. Of one that is gone the service says so itself. */
  private async readAnew(): Promise<EnteredAdjustment | undefined> {
    const { card, adjustment } = this.opened;
    if (!adjustment) return undefined;
    const found = await readCurrentAdjustment(card.account, adjustment);
    if (!found) return undefined;
    if (found.PayAdjustmentID !== adjustment.PayAdjustmentID) {
      // What is typed is for the former type, and the new one may be none that they can enter.
      void card.reloadCurrentTimeCard();
      throw objection('app.time.adjustments.otherType');
    }
    this.opened = { ...this.opened, adjustment: found };
    return formOf(this.opened);
  }

  private async save(entered: EnteredAdjustment): Promise<void> {
    const { card, adjustment } = this.opened;
    const { type, levels } = this;
    const units = type && unitsIn(this.unitsIn(entered), type);
    if (!type || !units) throw new UserCancellationError('There is nothing to save yet.');
    if (this.isNew && !(await isMeantFor(entered.day, card))) throw new UserCancellationError('The day is to be changed.');
    const change = {
      ...bookingOf(this.where, levels.value, adjustment),
      PayAdjustmentID: type.PayAdjustmentID,
      PayAdjustmentDate: startOf(entered.day),
      Unit: units,
      Notes: entered.note.trim(),
    };
    // Whoever has begun anew after a lost answer may have been heard: then it would be paid twice.
    const isAgain = this.isNew && !this.entry!.isInDoubt && (await hasSame(card.account, change));
    if (isAgain) await mustAgreeTo(againQuestion);
    const fields = fieldsOf(entered, this.begun!);
    const report = (isDone: boolean) =>
      this.isNew
        ? adjustmentAnalytics.saveNew(isDone, type.PayAdjustmentName ?? '', entered.day, fields, card)
        : adjustmentAnalytics.save(isDone, type.PayAdjustmentName ?? '', fields, card);
    const sent = adjustment ? changeAdjustment(card.account, adjustment.PayAdjustmentDataID, change) : this.entry!.save(change);
    await trackOutcome<unknown>(sent, report);
    void card.reloadCurrentTimeCard();
  }

  /** What was chosen may have one; the more particular it is, the sooner it counts. */
  private async findRate({ LaborLevelDetailID, JobCostingDetailID, LaborDistributionDetailID }: WorkDetails, day: Day): Promise<number> {
    const chosen = [LaborDistributionDetailID, JobCostingDetailID, LaborLevelDetailID].filter((id) => id > 0);
    const rates = await Promise.all(
      chosen.map((LLDetailID) =>
        this.opened.card.account.value('EMPLOYEE.PAYADJUSTMENT.GET_LL_OVERRIDE_PAY_RATE', { LLDetailID, EffectiveDate: startOf(day) }),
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

/** Entered for a day that the card does not show, it would seem lost. */
async function isMeantFor(day: Day, { range: { start, end } }: TimeCardRangeDrawerContext): Promise<boolean> {
  if (start <= day && day <= end) return true;
  adjustmentAnalytics.askAboutDay(day);
  const message = new YesNoMessage(
    'app.time.employee.payadjustmentdrawer.tabs.add.outside.date.range' satisfies Key,
    'app.time.employee.payadjustmentdrawer.tabs.add.outside.date.range.header' satisfies Key,
    { yes: 'qel.core.label.yes', no: 'qel.core.label.no' },
  );
  const isSaved = await agreed(message);
  adjustmentAnalytics.answerAboutDay(isSaved, day);
  return isSaved;
}
