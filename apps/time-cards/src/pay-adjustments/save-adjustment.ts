import type { Day } from '@vandrel/core/day';
import { isRefusal, objection, UserCancellationError } from '@vandrel/framework/errors';
import { changedMeanwhileError } from '@vandrel/framework/known-record';
import { agreed } from '@vandrel/framework/notifications';
import { Tracker } from '@vandrel/framework/tracking';
import { TimeRefusal } from '@vandrel/time/account';
import { dayIn, startOf } from '@vandrel/time/clock';
import { statusCodes } from '@vandrel/time/codes';
import { bookingOf, type LaborLevels, orgDetailsOf, workDetailsOfAdjustment } from '@vandrel/time/labor-levels';
import { YesNoMessage } from '@vandrel/time/messages';
import type { AdjustmentCopyResult, PersonAdjustment, SaveAdjustmentAnswer } from '@vandrel/time/person-adjustments';
import type { WorkDetails } from '@vandrel/time/records';
import type { MeasuredStep } from '@vandrel/time/step';
import { isEqual } from 'es-toolkit';
import type { OpenPersonRecords } from '../person-records/person-records';
import { readAdjustments, readCurrentAdjustment } from './adjustment-list';
import type { Key } from './texts/en';

const own = 'vandrel.app.time.card.adjustments';

export interface AdjustmentToSave {
  day: Day;
  typeId: number;
  payTypeId?: number;
  units: number;
  note: string;
  details: WorkDetails;
  /** On which further days. */
  copies: readonly Day[];
}

export interface AdjustmentSaveResult {
  /** Days on which it is not, and why, as far as the service tells. */
  unsavedDays: readonly { day: Day; why?: string }[];
  /** An earlier try has arrived after all: what was changed since then is not in it. */
  isEarlierTry: boolean;
}

interface Sent {
  what: AdjustmentToSave;
  /** What there was on its days before: somebody may enter others meanwhile. */
  before: ReadonlySet<number>;
  requestId: string;
}

type SentStep = MeasuredStep & Pick<Sent, 'requestId'>;

/** Saves one adjustment with its copies, however often that is tried: nobody is paid twice, and nobody’s change is lost unseen. */
export class AdjustmentSaver {
  /** Without an answer so far. */
  private lost: Sent | undefined;

  constructor(
    private readonly context: OpenPersonRecords,
    /** As it was last seen; none for a new one. */
    private row: PersonAdjustment | undefined,
    /** Where it can’t be entered on further days, it is changed by the older operation. */
    private readonly copies = true,
  ) {}

  /** As it is by now. Of one that is gone `save` says so. */
  async readAnew(): Promise<PersonAdjustment | undefined> {
    const { row, context } = this;
    if (!row) return undefined;
    const now = await readCurrentAdjustment(context, row);
    this.row = now ?? row;
    return now;
  }

  /** `check` looks at what there is on those days already. */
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
        // Somebody may have corrected it since it arrived: added anew, it would be paid twice.
        if (await this.isLikeThere(lost)) await mustBeMeantTwice();
        // It may still be on its way.
        else if (!isEarlierTry) requestId = lost.requestId;
      }
      // Of several, somebody has to see what is there; a single one is changed.
      if (arrived && (!isEarlierTry || lost.what.copies.length + what.copies.length > 0))
        return { unsavedDays: arrived.missing, isEarlierTry };
      if (arrived) this.row = arrived.row;
    }
    const there = await this.rowsFor(what);
    const now = this.row && this.foundIn(there);
    // The service takes a change of what a colleague has changed meanwhile: here it is seen first.
    if (now?.HashCode !== this.row?.HashCode) throw now ? changedMeanwhileError() : objection(`${own}.gone`);
    await check(there.filter(({ PayAdjustmentDataID }) => PayAdjustmentDataID !== this.row?.PayAdjustmentDataID));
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

  /** The very same may be meant twice: somebody has to say so. */
  private async send(sent: Sent, levels: LaborLevels, step: MeasuredStep): Promise<AdjustmentSaveResult['unsavedDays']> {
    const call = async (checksCopies: boolean) => {
      const { CopyResult = [] } = await this.call(sent.what, levels, checksCopies, { ...step, requestId: sent.requestId });
      return missingIn(CopyResult);
    };
    try {
      return await call(true);
    } catch (error) {
      const isCopy = error instanceof TimeRefusal && error.statusCode === statusCodes.PAY_ADJUSTMENT_DATA_EXACT_COPY_FOUND;
      if (!isCopy) throw error;
      // Where a connection breaks off, browsers send the same again by themselves: then it is this one that is there.
      const arrived = await this.find(sent);
      if (arrived) return arrived.missing;
      await mustBeMeantTwice();
      return call(false);
    }
  }

  private call(what: AdjustmentToSave, levels: LaborLevels, CheckExactCopy: boolean, step: SentStep): Promise<SaveAdjustmentAnswer> {
    const { account, person } = this.context;
    const { day, typeId: PayAdjustmentID, units: Unit, note: Note, copies: CopyDates } = what;
    const PayAdjustmentDate = startOf(day);
    const { row } = this;
    const { JCDetailID, LDDetailID, ...units } = bookingOf(what.details, levels, row && unitsOf(row));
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
      PayAdjustmentDataModel: { ...units, PayAdjustmentID, PayAdjustmentDate, Unit, JCDetailID, LDDetailID },
    };
    return this.copies
      ? account.call('UPDATEPAYADJUSTMENTDATAV2', { ...change, ...copying }, step)
      : account.call('UPDATEPAYADJUSTMENTDATA', change, step);
  }

  /** What was sent may be there without its answer. */
  private async find({
    what,
    before,
  }: Sent): Promise<{ row?: PersonAdjustment; missing: AdjustmentSaveResult['unsavedDays'] } | undefined> {
    const rows = await this.rowsFor(what);
    const isIt = (one: PersonAdjustment) =>
      one.PayAdjustmentID === what.typeId && one.Notes === what.note && (one.Unit ?? what.units) === what.units;
    const added = rows.filter((one) => !before.has(one.PayAdjustmentDataID) && isIt(one));
    const isOn = (day: Day) => (one: PersonAdjustment) => dayIn(one.PayAdjustmentDate) === day;
    const changed = rows.find(
      (one) =>
        one.PayAdjustmentDataID === this.row?.PayAdjustmentDataID &&
        isIt(one) &&
        isOn(what.day)(one) &&
        isEqual(workDetailsOfAdjustment(one), what.details),
    );
    const isThere = this.row ? changed && (what.copies.length === 0 || added.length > 0) : added.length > 0;
    const days = this.row ? what.copies : [what.day, ...what.copies];
    const missing = days.filter((day) => !added.some(isOn(day))).map((day) => ({ day }));
    return isThere ? { row: changed ?? added.find(isOn(what.day)), missing } : undefined;
  }

  /** Another of its kind has come to its days since. */
  private async isLikeThere({ what, before }: Sent): Promise<boolean> {
    const rows = await this.rowsFor(what);
    return rows.some((one) => one.PayAdjustmentID === what.typeId && !before.has(one.PayAdjustmentDataID));
  }

  private foundIn(rows: readonly PersonAdjustment[]): PersonAdjustment | undefined {
    return rows.find(({ PayAdjustmentDataID }) => PayAdjustmentDataID === this.row?.PayAdjustmentDataID);
  }

  private async rowsFor({ day, copies }: AdjustmentToSave): Promise<readonly PersonAdjustment[]> {
    const days = [day, ...copies, ...(this.row ? [dayIn(this.row.PayAdjustmentDate)] : [])].sort();
    return (await readAdjustments(this.context, { from: days[0]!, to: days.at(-1)! })).rows;
  }
}

async function mustBeMeantTwice(): Promise<void> {
  const labels = { yes: `${own}.copy.yes`, no: `${own}.copy.no` };
  const question = new YesNoMessage(`${own}.copy.text` satisfies Key, `${own}.copy.title` satisfies Key, labels);
  if (!(await agreed(question))) throw new UserCancellationError('The same adjustment is there already.');
}

const missingIn = (copies: readonly AdjustmentCopyResult[]) =>
  copies.filter(({ Success }) => !Success).map((one) => ({ day: dayIn(one.Date), why: one.Value }));

/** The whole way down to its unit. */
const unitsOf = ({ LaborLevels: levels }: PersonAdjustment) =>
  orgDetailsOf(
    Object.fromEntries(
      (levels ?? [])
        .filter((one) => !one.IsUnassigned)
        .map(({ OrdinalPosition, LLDetailID }) => [`LLDetailID${OrdinalPosition}`, LLDetailID]),
    ),
  );
