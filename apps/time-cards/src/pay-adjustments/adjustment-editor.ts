import { type Day, isDay } from '@vandrel/core/day';
import { BigDecimal } from '@vandrel/framework/big-decimal';
import { EditForm } from '@vandrel/framework/edit-form';
import { objection, UserCancellationError } from '@vandrel/framework/errors';
import { dates } from '@vandrel/framework/kit/dates';
import { Load } from '@vandrel/framework/load';
import { translator } from '@vandrel/framework/locale';
import { VandrelMessage } from '@vandrel/framework/messages';
import { showMessage } from '@vandrel/framework/notifications';
import { observed } from '@vandrel/framework/observed';
import { toast } from '@vandrel/framework/toasts';
import { Tracker } from '@vandrel/framework/tracking';
import { dayIn } from '@vandrel/time/clock';
import { nothingChosen, workDetailsOfAdjustment } from '@vandrel/time/labor-levels';
import { type AdjustmentFormula, unitsIn, withoutRates } from '@vandrel/time/pay-adjustments';
import type { PersonAdjustment } from '@vandrel/time/person-adjustments';
import type { WorkDetails } from '@vandrel/time/records';
import type { MeasuredStep } from '@vandrel/time/step';
import { mapValues } from 'es-toolkit';
import type { OpenPersonRecords, RecordEditor } from '../person-records/person-records';
import { type AdjustmentRights, type AdjustmentsKind, isFarOff } from './adjustment-list';
import {
  type AdjustmentOption,
  type DayOptions,
  formulaOf,
  hasMovedBy,
  optionsOf,
  readDayOptions,
  readUnitEnd,
} from './day-options';
import { daysToRepeatOn, type Repeat } from './repeat';
import {
  type AdjustmentSaveResult,
  AdjustmentSaver,
  type AdjustmentToSave,
} from './save-adjustment';
import type { Key } from './texts/en';

const textOf = translator<Key>();

const textPrefix = 'vandrel.app.time.card.adjustments';

export interface AdjustmentEntry {
  day: Day;
  /** The id of the chosen `AdjustmentOption`. */
  type: string;
  /** The number of units, or the amount. */
  entered: string;
  note: string;
  /** 0 stands for the employee's usual work details. */
  details: WorkDetails;
  repeat: Repeat | undefined;
}

export interface AdjustmentHost {
  context: OpenPersonRecords;
  kind: AdjustmentsKind;
  rights: AdjustmentRights;
  /** Saves a change and loads the affected data again. */
  change<T>(
    transaction: string,
    tags: readonly string[],
    work: (step: MeasuredStep) => Promise<T>,
  ): Promise<T>;
  onEnd(): void;
}

export type DayFault = 'missing' | 'farOff' | 'closed' | 'locked';

/** Edits one adjustment in its row, on its own page or in a dialog. */
export class AdjustmentEditor implements RecordEditor {
  readonly edit: EditForm<AdjustmentEntry, void>;
  readonly options: Load<DayOptions, [Day]>;
  private readonly saver: AdjustmentSaver;

  constructor(
    readonly host: AdjustmentHost,
    readonly row?: PersonAdjustment,
  ) {
    const { context } = host;
    this.saver = new AdjustmentSaver(context, { row, canCopy: host.kind.canCopy });
    this.options = new Load((day) => {
      const step = {
        transaction: 'ADMIN_PAY_ADJUSTMENTS_CHANGE_DATE',
        txid: Tracker.generateUUID(),
      };
      return readDayOptions(context, day, step);
    });
    this.edit = new EditForm({
      start: row
        ? entryOf(row)
        : { day: '', type: '', entered: '', note: '', details: nothingChosen, repeat: undefined },
      // A new type clears the value, because 12 miles are not 12 dollars.
      perChoice: () => ({ type: { entered: '' } }),
      loadCurrent: async () => {
        const current = row && (await this.saver.readCurrent());
        return current && entryOf(current);
      },
      save: (entry) => this.save(entry),
      about: `${textPrefix}.about`,
    });
    observed(this);
  }

  connect() {
    return this.options.startFor(() => !this.dayFault && [this.edit.value.day]);
  }

  get id(): number | undefined {
    return this.row?.PayAdjustmentDataID;
  }

  get dayFault(): DayFault | undefined {
    const { day } = this.edit.value;
    if (!isDay(day)) return 'missing';
    return isFarOff(day) ? 'farOff' : this.host.context.lockOn(day);
  }

  get choices(): readonly AdjustmentOption[] {
    const { kind, context } = this.host;
    const { types = [] } = this.options.value ?? {};
    const offeredTypes = types.filter(({ IsBuyout }) => {
      // A time off payout can't become another type of adjustment, or the reverse.
      if (this.row) return Boolean(IsBuyout) === Boolean(this.row.IsBuyout);
      return kind.hasBuyouts || !IsBuyout;
    });
    if (this.row?.IsBuyout)
      return offeredTypes.map((type) => ({
        id: `${type.PayAdjustmentID}`,
        label: type.PayAdjustmentName ?? '',
        type,
      }));
    return optionsOf(offeredTypes, context.preference, (hours) =>
      textOf(`${textPrefix}.balance`, hours),
    );
  }
  /** Undefined if no option is chosen, or if the chosen one isn't available on that day. */
  get chosenOption(): AdjustmentOption | undefined {
    return this.choices.find(({ id }) => id === this.edit.value.type);
  }
  get formula(): AdjustmentFormula | undefined {
    const formula = this.chosenOption && formulaOf(this.chosenOption.type);
    return formula && (this.host.rights.canSeeRates ? formula : withoutRates(formula));
  }
  get copies(): readonly Day[] {
    const { day, repeat } = this.edit.value;
    return repeat && !this.dayFault ? daysToRepeatOn(day, repeat) : [];
  }

  private async save(entry: AdjustmentEntry): Promise<void> {
    const { host, chosenOption, formula, row } = this;
    const units = formula && unitsIn(entry.entered, formula);
    const { value: options } = this.options;
    if (!chosenOption || !units || !options)
      throw new UserCancellationError('There is nothing to save yet.');
    const { usualWorkDetails } = options.levels;
    const adjustment: AdjustmentToSave = {
      day: entry.day,
      typeId: chosenOption.type.PayAdjustmentID,
      payTypeId: chosenOption.payTypeId,
      units: units.asNumber(),
      note: entry.note.trim(),
      copies: this.copies,
      details: mapValues(entry.details, (id, level) => id || usualWorkDetails[level]),
    };
    await this.mustStayInDepartment(adjustment, {
      details: entry.details,
      usual: usualWorkDetails,
    });
    const check = (others: readonly PersonAdjustment[]) =>
      this.mustBeWithinLimit(chosenOption, units, entry.day, others);
    const transaction = row ? 'ADMIN_PAY_ADJUSTMENTS_UPDATE' : 'ADMIN_PAY_ADJUSTMENTS_ADD';
    const tags = ['admin', row ? 'update' : 'add', 'pay adjustment'];
    const result = await host.change(transaction, tags, (step) =>
      this.saver.save(adjustment, { levels: options.levels, step, check }),
    );
    host.onEnd();
    if (result.unsavedDays.length > 0 || result.isEarlierTry) await showPartialSave(result);
    else await toast(this.savedText(entry.day));
  }

  /** If the list doesn't show the day of the adjustment, the text names it. */
  private savedText(day: Day): string {
    const { from, to } = this.host.context.period;
    if (day < from || day > to) return textOf(`${textPrefix}.savedFor`, dates.day(day, 'weekday'));
    return this.row ? textOf(`${textPrefix}.changed`) : textOf(`${textPrefix}.added`);
  }

  /**
   * Throws if the department ends, or if the employee changes departments, before the last day that
   * gets the adjustment.
   */
  private async mustStayInDepartment(
    { day, copies, details: { LaborLevelDetailID } }: AdjustmentToSave,
    { details, usual }: { details: WorkDetails; usual: WorkDetails },
  ): Promise<void> {
    const { context } = this.host;
    const lastDay = [day, ...copies].sort().at(-1)!;
    const end = await readUnitEnd(context, { unit: LaborLevelDetailID, day, lastDay });
    if (end) throw objection(`${textPrefix}.unitEnded`, dates.day(end, 'medium'));
    const hasMoved = lastDay > day && (await hasMovedBy(lastDay, context, { details, usual }));
    if (hasMoved) throw objection(`${textPrefix}.hasMoved`, dates.day(lastDay, 'medium'));
  }

  /**
   * Some types have a limit of units per day. If the user exceeds it, the remaining number is
   * suggested.
   */
  private async mustBeWithinLimit(
    { type }: AdjustmentOption,
    units: BigDecimal,
    day: Day,
    others: readonly PersonAdjustment[],
  ): Promise<void> {
    const { UnitsLimit, PayAdjustmentID, PayAdjustmentName } = type;
    if (!UnitsLimit) return;
    const used = others.filter(
      (one) => one.PayAdjustmentID === PayAdjustmentID && dayIn(one.PayAdjustmentDate) === day,
    );
    const unitsLeft = used.reduce(
      (sum, { Unit }) => sum.minus(new BigDecimal(Unit ?? 0)),
      new BigDecimal(UnitsLimit),
    );
    if (!units.isGreaterThan(unitsLeft)) return;
    const remaining = unitsLeft.isGreaterThan(BigDecimal.ZERO) ? unitsLeft : BigDecimal.ZERO;
    const actions = [{ actionId: 'OK', actionName: 'qel.core.label.ok', isDefault: true }];
    const header = textOf(
      `${textPrefix}.limit.title`,
      PayAdjustmentName,
      dates.day(day, 'shortWeekday'),
    );
    const args = [`${UnitsLimit}`, remaining.toString()];
    const message = new VandrelMessage(
      undefined,
      `${textPrefix}.limit.text` satisfies Key,
      'WARNING',
      actions,
      header,
      args,
    );
    await showMessage(message, { showClose: false });
    this.edit.change({ entered: remaining.toString() });
    throw new UserCancellationError('The units exceed the limit of the day.');
  }
}

const entryOf = (row: PersonAdjustment): AdjustmentEntry => ({
  day: dayIn(row.PayAdjustmentDate),
  type: `${row.PayAdjustmentID}`,
  entered: `${row.Unit ?? ''}`,
  note: row.Notes ?? '',
  details: workDetailsOfAdjustment(row),
  repeat: undefined,
});

/** Tells the user which part of the adjustment wasn't saved. */
async function showPartialSave({ unsavedDays, isEarlierTry }: AdjustmentSaveResult): Promise<void> {
  const days = unsavedDays
    .map(({ day, reason }) => [dates.day(day, 'shortWeekday'), reason].filter(Boolean).join(': '))
    .join('\n');
  const text = [
    isEarlierTry && textOf(`${textPrefix}.earlier`),
    unsavedDays.length > 0 && textOf(`${textPrefix}.notCopied`, days),
  ]
    .filter(Boolean)
    .join('\n');
  const actions = [{ actionId: 'OK', actionName: 'qel.core.label.ok', isDefault: true }];
  const message = new VandrelMessage(
    undefined,
    text,
    'WARNING',
    actions,
    `${textPrefix}.savedInPart` satisfies Key,
  );
  await showMessage(message);
}
