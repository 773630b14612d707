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
  hasMoved,
  optionsOf,
  readDayOptions,
  unitEnd,
} from './day-options';
import { daysToRepeatOn, type Repeat } from './repeat';
import {
  type AdjustmentSaveResult,
  AdjustmentSaver,
  type AdjustmentToSave,
} from './save-adjustment';
import type { Key } from './texts/en';

const textOf = translator<Key>();

const idPrefix = 'vandrel.app.time.card.adjustments';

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
    this.saver = new AdjustmentSaver(context, row, host.kind.canCopy);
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
      now: async () => {
        const now = row && (await this.saver.readAnew());
        return now && entryOf(now);
      },
      save: (entry) => this.save(entry),
      about: `${idPrefix}.about`,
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
    // A time off payout can't become another type of adjustment, or the reverse.
    const offered = types.filter(({ IsBuyout }) =>
      this.row ? Boolean(IsBuyout) === Boolean(this.row.IsBuyout) : kind.hasBuyouts || !IsBuyout,
    );
    if (this.row?.IsBuyout)
      return offered.map((type) => ({
        id: `${type.PayAdjustmentID}`,
        label: type.PayAdjustmentName ?? '',
        type,
      }));
    return optionsOf(offered, context.preference, (hours) => textOf(`${idPrefix}.balance`, hours));
  }
  /** Undefined if no option is chosen, or if the chosen one isn't available on that day. */
  get chosen(): AdjustmentOption | undefined {
    return this.choices.find(({ id }) => id === this.edit.value.type);
  }
  get formula(): AdjustmentFormula | undefined {
    const formula = this.chosen && formulaOf(this.chosen.type);
    return formula && (this.host.rights.canSeeRates ? formula : withoutRates(formula));
  }
  get copies(): readonly Day[] {
    const { day, repeat } = this.edit.value;
    return repeat && !this.dayFault ? daysToRepeatOn(day, repeat) : [];
  }

  private async save(entry: AdjustmentEntry): Promise<void> {
    const { host, chosen, formula, row } = this;
    const units = formula && unitsIn(entry.entered, formula);
    const { value: options } = this.options;
    if (!chosen || !units || !options)
      throw new UserCancellationError('There is nothing to save yet.');
    const { usual } = options.levels;
    const what: AdjustmentToSave = {
      day: entry.day,
      typeId: chosen.type.PayAdjustmentID,
      payTypeId: chosen.payTypeId,
      units: units.asNumber(),
      note: entry.note.trim(),
      copies: this.copies,
      details: mapValues(entry.details, (id, level) => id || usual[level]),
    };
    const last = [what.day, ...what.copies].sort().at(-1)!;
    const end = await unitEnd(host.context, what.details.LaborLevelDetailID, what.day, last);
    if (end) throw objection(`${idPrefix}.unitEnded`, dates.day(end, 'medium'));
    if (last > what.day && (await hasMoved(host.context, entry.details, usual, last)))
      throw objection(`${idPrefix}.hasMoved`, dates.day(last, 'medium'));
    const check = (others: readonly PersonAdjustment[]) =>
      this.mustBeWithinLimit(chosen, units, entry.day, others);
    const transaction = row ? 'ADMIN_PAY_ADJUSTMENTS_UPDATE' : 'ADMIN_PAY_ADJUSTMENTS_ADD';
    const tags = ['admin', row ? 'update' : 'add', 'pay adjustment'];
    const saved = await host.change(transaction, tags, (step) =>
      this.saver.save(what, options.levels, step, check),
    );
    host.onEnd();
    const { from, to } = host.context.period;
    const isShown = from <= entry.day && entry.day <= to;
    await tell(saved, row !== undefined, isShown ? undefined : entry.day);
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
    const left = used.reduce(
      (sum, { Unit }) => sum.minus(new BigDecimal(Unit ?? 0)),
      new BigDecimal(UnitsLimit),
    );
    if (!units.isGreaterThan(left)) return;
    const room = left.isGreaterThan(BigDecimal.ZERO) ? left : BigDecimal.ZERO;
    const actions = [{ actionId: 'OK', actionName: 'qel.core.label.ok', isDefault: true }];
    const header = textOf(
      `${idPrefix}.limit.title`,
      PayAdjustmentName,
      dates.day(day, 'shortWeekday'),
    );
    const args = [`${UnitsLimit}`, room.toString()];
    const message = new VandrelMessage(
      undefined,
      `${idPrefix}.limit.text` satisfies Key,
      'WARNING',
      actions,
      header,
      args,
    );
    await showMessage(message, { showClose: false });
    this.edit.change({ entered: room.toString() });
    throw new UserCancellationError('A day has no room for so many units.');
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

/**
 * Tells the user what was saved. `elsewhere` is the adjustment's day, if the list doesn't show it.
 */
async function tell(
  { unsavedDays, isEarlierTry }: AdjustmentSaveResult,
  isChange: boolean,
  elsewhere: Day | undefined,
): Promise<void> {
  if (unsavedDays.length === 0 && !isEarlierTry) {
    const done = isChange ? textOf(`${idPrefix}.changed`) : textOf(`${idPrefix}.added`);
    const said = elsewhere ? textOf(`${idPrefix}.savedFor`, dates.day(elsewhere, 'weekday')) : done;
    await toast(said);
    return;
  }
  const days = unsavedDays
    .map(({ day, why }) => [dates.day(day, 'shortWeekday'), why].filter(Boolean).join(': '))
    .join('\n');
  const said = [
    isEarlierTry && textOf(`${idPrefix}.earlier`),
    unsavedDays.length > 0 && textOf(`${idPrefix}.notCopied`, days),
  ]
    .filter(Boolean)
    .join('\n');
  const actions = [{ actionId: 'OK', actionName: 'qel.core.label.ok', isDefault: true }];
  const message = new VandrelMessage(
    undefined,
    said,
    'WARNING',
    actions,
    `${idPrefix}.savedInPart` satisfies Key,
  );
  await showMessage(message);
}
