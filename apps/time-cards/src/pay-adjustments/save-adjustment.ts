import type { Day } from '@vandrel/core/day';
import { isRefusal, objection, UserCancellationError } from '@vandrel/framework/errors';
import { changedMeanwhileError } from '@vandrel/framework/known-record';
import { agreed } from '@vandrel/framework/notifications';
import { Tracker } from '@vandrel/framework/tracking';
import { TimeRefusal } from '@vandrel/time/account';
import { dayIn, startOf } from '@vandrel/time/clock';
import { statusCodes } from '@vandrel/time/codes';
import {
  bookingOf,
  type LaborLevels,
  orgDetailsOf,
  workDetailsOfAdjustment,
} from '@vandrel/time/labor-levels';
import { YesNoMessage } from '@vandrel/time/messages';
import type {
  AdjustmentCopyResult,
  PersonAdjustment,
  SaveAdjustmentAnswer,
} from '@vandrel/time/person-adjustments';
import type { WorkDetails } from '@vandrel/time/records';
import type { MeasuredStep } from '@vandrel/time/step';
import { isEqual } from 'es-toolkit';
import type { OpenPersonRecords } from '../person-records/person-records';
import { readAdjustments, readCurrentAdjustment } from './adjustment-list';
import type { Key } from './texts/en';

const idPrefix = 'vandrel.app.time.card.adjustments';

export interface AdjustmentToSave {
  day: Day;
  typeId: number;
  payTypeId?: number;
  units: number;
  note: string;
  details: WorkDetails;
  /** The further days that get a copy. */
  copies: readonly Day[];
}

export interface AdjustmentSaveResult {
  /** Days on which the adjustment wasn't saved, with the reason if the service sends one. */
  unsavedDays: readonly { day: Day; why?: string }[];
  /** True if an earlier try was saved after all. Later changes to the form are not part of it. */
  isEarlierTry: boolean;
}

interface Sent {
  what: AdjustmentToSave;
  /** The ids that these days had before, to recognize adjustments that colleagues add meanwhile. */
  before: ReadonlySet<number>;
  requestId: string;
}

type SentStep = MeasuredStep & Pick<Sent, 'requestId'>;

/**
 * Saves one adjustment with its copies. Retries never pay an employee twice, and never overwrite a
 * colleague's change that the user hasn't seen.
 */
export class AdjustmentSaver {
  /** The last request, if its response was lost. */
  private lost: Sent | undefined;

  constructor(
    private readonly context: OpenPersonRecords,
    /** The adjustment as it was last loaded. Undefined for a new one. */
    private row: PersonAdjustment | undefined,
    /**
     * False if adjustments can't be copied to further days. Changes then use the older operation.
     */
    private readonly copies = true,
  ) {}

  /** Returns the current version. If the adjustment was deleted, `save` reports it. */
  async readAnew(): Promise<PersonAdjustment | undefined> {
    const { row, context } = this;
    if (!row) return undefined;
    const now = await readCurrentAdjustment(context, row);
    this.row = now ?? row;
    return now;
  }

  /** `check` gets the adjustments that these days already have. */
  async save(
    what: AdjustmentToSave,
    levels: LaborLevels,
    step: MeasuredStep,
    check: (others: readonly PersonAdjustment[]) => unknown,
  ): Promise<AdjustmentSaveResult> {
    const { lost } = this;
    let requestId = Tracker.generateUUID();
    if (lost) {
      const arrived = await this.find(lost);
      if (arrived) this.lost = undefined;
      const isEarlierTry = !isEqual(lost.what, what);
      if (!arrived && !this.row) {
        // A colleague may have corrected the adjustment after it was saved. Adding it again would
        // pay it twice.
        if (await this.isLikeThere(lost)) await mustBeMeantTwice();
        // The first request may still be running, so the retry uses the same id.
        else if (!isEarlierTry) requestId = lost.requestId;
      }
      // If copies are involved, the user has to see first which of them were saved. A single
      // adjustment is simply changed.
      if (arrived && (!isEarlierTry || lost.what.copies.length + what.copies.length > 0))
        return { unsavedDays: arrived.missing, isEarlierTry };
      if (arrived) this.row = arrived.row;
    }
    const there = await this.rowsFor(what);
    const now = this.row && this.foundIn(there);
    // The service would overwrite a colleague's change without an error. So the user has to see
    // that change first.
    if (now?.HashCode !== this.row?.HashCode)
      throw now ? changedMeanwhileError() : objection(`${idPrefix}.gone`);
    await check(
      there.filter(
        ({ PayAdjustmentDataID }) => PayAdjustmentDataID !== this.row?.PayAdjustmentDataID,
      ),
    );
    const before = new Set(there.map(({ PayAdjustmentDataID }) => PayAdjustmentDataID));
    this.lost = undefined;
    const sent = { what, before, requestId };
    try {
      return { unsavedDays: await this.send(sent, levels, step), isEarlierTry: false };
    } catch (error) {
      if (error instanceof UserCancellationError || isRefusal(error)) throw error;
      this.lost = sent;
      const arrived = await this.find(this.lost).catch(() => undefined);
      if (!arrived) throw error;
      return { unsavedDays: arrived.missing, isEarlierTry: false };
    }
  }

  /** Two identical adjustments can be intended, but the user has to confirm it. */
  private async send(
    sent: Sent,
    levels: LaborLevels,
    step: MeasuredStep,
  ): Promise<AdjustmentSaveResult['unsavedDays']> {
    const call = async (checksCopies: boolean) => {
      const { CopyResult = [] } = await this.call(sent.what, levels, checksCopies, {
        ...step,
        requestId: sent.requestId,
      });
      return missingIn(CopyResult);
    };
    try {
      return await call(true);
    } catch (error) {
      const isCopy =
        error instanceof TimeRefusal &&
        error.statusCode === statusCodes.PAY_ADJUSTMENT_DATA_EXACT_COPY_FOUND;
      if (!isCopy) throw error;
      // Browsers repeat a request by themselves if the connection breaks. The identical adjustment
      // is then this one.
      const arrived = await this.find(sent);
      if (arrived) return arrived.missing;
      await mustBeMeantTwice();
      return call(false);
    }
  }

  private call(
    what: AdjustmentToSave,
    levels: LaborLevels,
    CheckExactCopy: boolean,
    step: SentStep,
  ): Promise<SaveAdjustmentAnswer> {
    const { account, person } = this.context;
    const { day, typeId: PayAdjustmentID, units: Unit, note: Note, copies: CopyDates } = what;
    const PayAdjustmentDate = startOf(day);
    const { row } = this;
    const { JCDetailID, LDDetailID, ...units } = bookingOf(
      what.details,
      levels,
      row && unitsOf(row),
    );
    const copying = { CopyDates, CheckExactCopy };
    if (!row)
      return account.call(
        'ADDPAYADJUSTMENTDATA',
        {
          EmployeeID: person.UserID,
          PayAdjustmentID,
          PayAdjustmentDate,
          Unit,
          Note,
          PayTypeId: what.payTypeId ?? 0,
          ...copying,
          LLDetailIDs: Object.values(units).filter((id) => id !== 0),
          LLDetailIDJC: JCDetailID,
          LLDetailIDLD: LDDetailID,
        },
        step,
      );
    const change = {
      UserId: person.UserID,
      PayAdjustmentDataID: row.PayAdjustmentDataID,
      MgrApproved: row.IsAcknowledged,
      Note,
      ...({ UseExtendedCheck: true, UseEnhancedValidation: true } as const),
      PayAdjustmentDataModel: {
        ...units,
        PayAdjustmentID,
        PayAdjustmentDate,
        Unit,
        JCDetailID,
        LDDetailID,
      },
    };
    return this.copies
      ? account.call('UPDATEPAYADJUSTMENTDATAV2', { ...change, ...copying }, step)
      : account.call('UPDATEPAYADJUSTMENTDATA', change, step);
  }

  /** Looks for an adjustment that was saved although its response was lost. */
  private async find({
    what,
    before,
  }: Sent): Promise<
    { row?: PersonAdjustment; missing: AdjustmentSaveResult['unsavedDays'] } | undefined
  > {
    const rows = await this.rowsFor(what);
    const isIt = (one: PersonAdjustment) =>
      one.PayAdjustmentID === what.typeId &&
      one.Notes === what.note &&
      (one.Unit ?? what.units) === what.units;
    const added = rows.filter((one) => !before.has(one.PayAdjustmentDataID) && isIt(one));
    const isOn = (day: Day) => (one: PersonAdjustment) => dayIn(one.PayAdjustmentDate) === day;
    const changed = rows.find(
      (one) =>
        one.PayAdjustmentDataID === this.row?.PayAdjustmentDataID &&
        isIt(one) &&
        isOn(what.day)(one) &&
        isEqual(workDetailsOfAdjustment(one), what.details),
    );
    const isThere = this.row
      ? changed && (what.copies.length === 0 || added.length > 0)
      : added.length > 0;
    const days = this.row ? what.copies : [what.day, ...what.copies];
    const missing = days.filter((day) => !added.some(isOn(day))).map((day) => ({ day }));
    return isThere ? { row: changed ?? added.find(isOn(what.day)), missing } : undefined;
  }

  /** Returns true if these days have a new adjustment of the same type. */
  private async isLikeThere({ what, before }: Sent): Promise<boolean> {
    const rows = await this.rowsFor(what);
    return rows.some(
      (one) => one.PayAdjustmentID === what.typeId && !before.has(one.PayAdjustmentDataID),
    );
  }

  private foundIn(rows: readonly PersonAdjustment[]): PersonAdjustment | undefined {
    return rows.find(
      ({ PayAdjustmentDataID }) => PayAdjustmentDataID === this.row?.PayAdjustmentDataID,
    );
  }

  private async rowsFor({ day, copies }: AdjustmentToSave): Promise<readonly PersonAdjustment[]> {
    const days = [day, ...copies, ...(this.row ? [dayIn(this.row.PayAdjustmentDate)] : [])].sort();
    return (await readAdjustments(this.context, { from: days[0]!, to: days.at(-1)! })).rows;
  }
}

async function mustBeMeantTwice(): Promise<void> {
  const labels = { yes: `${idPrefix}.copy.yes`, no: `${idPrefix}.copy.no` };
  const question = new YesNoMessage(
    `${idPrefix}.copy.text` satisfies Key,
    `${idPrefix}.copy.title` satisfies Key,
    labels,
  );
  const isConfirmed = await agreed(question);
  if (!isConfirmed) throw new UserCancellationError('The same adjustment is there already.');
}

const missingIn = (copies: readonly AdjustmentCopyResult[]) =>
  copies.filter(({ Success }) => !Success).map((one) => ({ day: dayIn(one.Date), why: one.Value }));

/** Returns the organization unit with all units above it. */
const unitsOf = ({ LaborLevels: levels }: PersonAdjustment) =>
  orgDetailsOf(
    Object.fromEntries(
      (levels ?? [])
        .filter((one) => !one.IsUnassigned)
        .map(({ OrdinalPosition, LLDetailID }) => [`LLDetailID${OrdinalPosition}`, LLDetailID]),
    ),
  );
