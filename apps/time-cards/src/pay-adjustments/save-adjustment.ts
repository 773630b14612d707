import type { Day } from '@vandrel/core/day';
import { isRefusal, objection, UserCancellationError } from '@vandrel/framework/errors';
import { changedMeanwhileError } from '@vandrel/framework/known-record';
import { agreed } from '@vandrel/framework/notifications';
import { Tracker } from '@vandrel/framework/tracking';
import { TimeRefusal } from '@vandrel/time/account';
import { dayIn, dayStartWallClock } from '@vandrel/time/clock';
import { serviceStatusCodes } from '@vandrel/time/codes';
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

const textPrefix = 'vandrel.app.time.card.adjustments';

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
  unsavedDays: readonly { day: Day; reason?: string }[];
  /** True if an earlier try was saved after all. Later changes to the form are not part of it. */
  isEarlierTry: boolean;
}

interface SentAdjustment {
  adjustment: AdjustmentToSave;
  /** The ids that these days had before, to recognize adjustments that colleagues add meanwhile. */
  idsBefore: ReadonlySet<number>;
  requestId: string;
}

interface SaveOptions {
  levels: LaborLevels;
  step: MeasuredStep;
  /** Called with the adjustments that these days already have. Throws to cancel the save. */
  check?(others: readonly PersonAdjustment[]): unknown;
}

/**
 * Saves one adjustment with its copies. Retries never pay an employee twice, and never overwrite a
 * colleague's change that the user hasn't seen.
 */
export class AdjustmentSaver {
  /** The last request, if its response was lost. */
  private lostRequest: SentAdjustment | undefined;
  /** The adjustment as it was last loaded. Undefined for a new one. */
  private row: PersonAdjustment | undefined;
  /** False if adjustments can't be copied to further days. Changes then use the older operation. */
  private readonly canCopy: boolean;

  constructor(
    private readonly context: OpenPersonRecords,
    { row, canCopy = true }: { row?: PersonAdjustment; canCopy?: boolean } = {},
  ) {
    this.row = row;
    this.canCopy = canCopy;
  }

  /** Returns the current version. If the adjustment was deleted, `save` reports it. */
  async readCurrent(): Promise<PersonAdjustment | undefined> {
    const { row, context } = this;
    if (!row) return undefined;
    const current = await readCurrentAdjustment(context, row);
    this.row = current ?? row;
    return current;
  }

  async save(adjustment: AdjustmentToSave, options: SaveOptions): Promise<AdjustmentSaveResult> {
    const { lostRequest } = this;
    let requestId = Tracker.generateUUID();
    if (lostRequest) {
      const foundSave = await this.findSaved(lostRequest);
      if (foundSave) this.lostRequest = undefined;
      const isEarlierTry = !isEqual(lostRequest.adjustment, adjustment);
      if (!foundSave && !this.row) {
        // A colleague may have corrected the adjustment after it was saved. Adding it again would
        // pay it twice.
        const hasSimilar = await this.hasNewOfSameType(lostRequest);
        if (hasSimilar) await confirmIdenticalAdjustment();
        // The first request may still be running, so the retry uses the same id.
        else if (!isEarlierTry) requestId = lostRequest.requestId;
      }
      // If copies are involved, the user has to see first which of them were saved. A single
      // adjustment is simply changed.
      const hasCopies = lostRequest.adjustment.copies.length + adjustment.copies.length > 0;
      if (foundSave && (!isEarlierTry || hasCopies))
        return { unsavedDays: foundSave.unsavedDays, isEarlierTry };
      if (foundSave) this.row = foundSave.row;
    }
    const rows = await this.readRowsFor(adjustment);
    const isThis = ({ PayAdjustmentDataID }: PersonAdjustment) =>
      PayAdjustmentDataID === this.row?.PayAdjustmentDataID;
    const current = this.row && rows.find(isThis);
    // The service would overwrite a colleague's change without an error. So the user has to see
    // that change first.
    if (current?.HashCode !== this.row?.HashCode)
      throw current ? changedMeanwhileError() : objection(`${textPrefix}.gone`);
    await options.check?.(rows.filter((one) => !isThis(one)));
    const idsBefore = new Set(rows.map(({ PayAdjustmentDataID }) => PayAdjustmentDataID));
    this.lostRequest = undefined;
    const request = { adjustment, idsBefore, requestId };
    try {
      return { unsavedDays: await this.send(request, options), isEarlierTry: false };
    } catch (error) {
      if (error instanceof UserCancellationError || isRefusal(error)) throw error;
      this.lostRequest = request;
      const foundSave = await this.findSaved(request).catch(() => undefined);
      if (!foundSave) throw error;
      return { unsavedDays: foundSave.unsavedDays, isEarlierTry: false };
    }
  }

  /** Two identical adjustments can be intended, but the user has to confirm it. */
  private async send(
    request: SentAdjustment,
    options: SaveOptions,
  ): Promise<AdjustmentSaveResult['unsavedDays']> {
    const call = async ({ refusesIdentical }: { refusesIdentical: boolean }) => {
      const { CopyResult = [] } = await this.call(request, { ...options, refusesIdentical });
      return unsavedDaysIn(CopyResult);
    };
    try {
      return await call({ refusesIdentical: true });
    } catch (error) {
      const hasIdentical =
        error instanceof TimeRefusal &&
        error.statusCode === serviceStatusCodes.PAY_ADJUSTMENT_DATA_EXACT_COPY_FOUND;
      if (!hasIdentical) throw error;
      // Browsers repeat a request by themselves if the connection breaks. The identical adjustment
      // is then this one.
      const foundSave = await this.findSaved(request);
      if (foundSave) return foundSave.unsavedDays;
      await confirmIdenticalAdjustment();
      return call({ refusesIdentical: false });
    }
  }

  private call(
    { adjustment, requestId }: SentAdjustment,
    options: SaveOptions & { refusesIdentical: boolean },
  ): Promise<SaveAdjustmentAnswer> {
    const { account, person } = this.context;
    const { typeId: PayAdjustmentID, units: Unit, note: Note, copies: CopyDates } = adjustment;
    const PayAdjustmentDate = dayStartWallClock(adjustment.day);
    const step = { ...options.step, requestId };
    const { row } = this;
    const { JCDetailID, LDDetailID, ...units } = bookingOf(
      adjustment.details,
      options.levels,
      row && unitsOf(row),
    );
    const copyOptions = { CopyDates, CheckExactCopy: options.refusesIdentical };
    if (!row)
      return account.call(
        'ADDPAYADJUSTMENTDATA',
        {
          EmployeeID: person.UserID,
          PayAdjustmentID,
          PayAdjustmentDate,
          Unit,
          Note,
          PayTypeId: adjustment.payTypeId ?? 0,
          ...copyOptions,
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
      UseExtendedCheck: true as const,
      UseEnhancedValidation: true as const,
      PayAdjustmentDataModel: {
        ...units,
        PayAdjustmentID,
        PayAdjustmentDate,
        Unit,
        JCDetailID,
        LDDetailID,
      },
    };
    return this.canCopy
      ? account.call('UPDATEPAYADJUSTMENTDATAV2', { ...change, ...copyOptions }, step)
      : account.call('UPDATEPAYADJUSTMENTDATA', change, step);
  }

  /** Looks for an adjustment that was saved although its response was lost. */
  private async findSaved({
    adjustment,
    idsBefore,
  }: SentAdjustment): Promise<
    (Pick<AdjustmentSaveResult, 'unsavedDays'> & { row?: PersonAdjustment }) | undefined
  > {
    const { day, typeId, note, units, details, copies } = adjustment;
    const rows = await this.readRowsFor(adjustment);
    const hasSameValues = (one: PersonAdjustment) =>
      one.PayAdjustmentID === typeId && one.Notes === note && (one.Unit ?? units) === units;
    const addedRows = rows.filter(
      (one) => !idsBefore.has(one.PayAdjustmentDataID) && hasSameValues(one),
    );
    const addedOn = (date: Day) => addedRows.find((one) => dayIn(one.PayAdjustmentDate) === date);
    const unsavedOf = (days: readonly Day[]) =>
      days.filter((date) => !addedOn(date)).map((date) => ({ day: date }));
    if (!this.row) {
      if (addedRows.length === 0) return undefined;
      return { row: addedOn(day), unsavedDays: unsavedOf([day, ...copies]) };
    }
    const changedRow = rows.find(
      (one) =>
        one.PayAdjustmentDataID === this.row?.PayAdjustmentDataID &&
        hasSameValues(one) &&
        dayIn(one.PayAdjustmentDate) === day &&
        isEqual(workDetailsOfAdjustment(one), details),
    );
    const hasCopies = copies.length === 0 || addedRows.length > 0;
    return changedRow && hasCopies
      ? { row: changedRow, unsavedDays: unsavedOf(copies) }
      : undefined;
  }

  private async hasNewOfSameType({ adjustment, idsBefore }: SentAdjustment): Promise<boolean> {
    const rows = await this.readRowsFor(adjustment);
    return rows.some(
      (one) => one.PayAdjustmentID === adjustment.typeId && !idsBefore.has(one.PayAdjustmentDataID),
    );
  }

  /** Loads all adjustments on the days that this one affects. */
  private async readRowsFor({
    day,
    copies,
  }: AdjustmentToSave): Promise<readonly PersonAdjustment[]> {
    const dayBefore = this.row ? [dayIn(this.row.PayAdjustmentDate)] : [];
    const days = [day, ...copies, ...dayBefore].sort();
    const period = { from: days[0]!, to: days.at(-1)! };
    const { rows } = await readAdjustments(this.context, period);
    return rows;
  }
}

/** Asks whether the employee should get the same adjustment twice. Throws if not. */
async function confirmIdenticalAdjustment(): Promise<void> {
  const labels = { yes: `${textPrefix}.copy.yes`, no: `${textPrefix}.copy.no` };
  const question = new YesNoMessage(
    `${textPrefix}.copy.text` satisfies Key,
    `${textPrefix}.copy.title` satisfies Key,
    labels,
  );
  const isConfirmed = await agreed(question);
  if (!isConfirmed) throw new UserCancellationError('The same adjustment is there already.');
}

const unsavedDaysIn = (copies: readonly AdjustmentCopyResult[]) =>
  copies
    .filter(({ Success }) => !Success)
    .map((one) => ({ day: dayIn(one.Date), reason: one.Value }));

/** Returns the organization unit with all units above it. */
function unitsOf({ LaborLevels: levels }: PersonAdjustment) {
  const assigned = (levels ?? []).filter((one) => !one.IsUnassigned);
  const idsByLevel = Object.fromEntries(
    assigned.map(({ OrdinalPosition, LLDetailID }) => [`LLDetailID${OrdinalPosition}`, LLDetailID]),
  );
  return orgDetailsOf(idsByLevel);
}
