import { addDays } from '@vandrel/core/day';
import { objection, UserCancellationError } from '@vandrel/framework/errors';
import { IdempotentRequest } from '@vandrel/framework/idempotent-requests';
import { IdempotentSave } from '@vandrel/framework/idempotent-save';
import { KnownRecord } from '@vandrel/framework/known-record';
import { VandrelMessage } from '@vandrel/framework/messages';
import { showMessage } from '@vandrel/framework/notifications';
import { TimeRefusal } from '@vandrel/time/account';
import type { AdminShift } from '@vandrel/time/admin-time-card';
import { dayIn } from '@vandrel/time/clock';
import { serviceStatusCodes } from '@vandrel/time/codes';
import { intersection, isEqual, pickBy } from 'es-toolkit';
import { readCard } from '../read-card';
import type { Key } from '../texts/en';
import type { OpenTimeCard } from './card-context';
import { entriesOf, mustBeAsSeen } from './change-card';
import {
  daysOf,
  type EntryFields,
  fieldsOf,
  isAsTyped,
  isOnlyRebooked,
  isSameEntry,
  newPunchesOf,
  nonWorkOf,
  punchesOf,
} from './entry';

const idPrefix = 'vandrel.app.time.card.entry';

/**
 * Saves one entry. Retries never save it twice, and never overwrite a colleague's change that the
 * user hasn't seen.
 */
export class EntrySaver {
  private readonly changeRequest = new IdempotentRequest();
  private newEntrySave = this.createNewEntrySave();

  /** The new entry as it was last sent, and the ids that its day had before. */
  private lastSent: { fields: EntryFields; idsBefore: readonly number[] } | undefined = undefined;
  /** The entry's fields as the service last had them. */
  private readonly knownFields = new KnownRecord({} as EntryFields);

  constructor(
    private readonly context: OpenTimeCard,
    /** The entry as it was last loaded. */
    private entry: AdminShift | undefined,
    /** Called with a colleague's changes to fields that the user hasn't edited. */
    private readonly onColleaguesChange: (fields: Partial<EntryFields>) => void,
  ) {}

  private createNewEntrySave() {
    return new IdempotentSave<EntryFields, AdminShift | undefined>({
      create: async (fields, requestId) => {
        await this.send(fields, requestId);
        return undefined;
      },
      find: (fields) => this.readAround(fields),
      isIt: isAsTyped,
      change: async (entry, fields) => {
        this.entry = entry;
        await this.change(fields);
        return undefined;
      },
    });
  }

  async save(fields: EntryFields): Promise<void> {
    try {
      await (this.entry ? this.change(fields) : this.add(fields));
    } catch (error) {
      await this.throwExplained(error, fields);
      throw error;
    }
    await this.context.onChange();
  }

  private async add(fields: EntryFields): Promise<void> {
    const { card } = this.context;
    const { idsBefore = idsOf(entriesOf(card)) } = this.lastSent ?? {};
    const isFirstTry = !this.lastSent;
    const isDayShown = card?.Days.some(({ ApplyToDate }) => dayIn(ApplyToDate) === fields.inDay);
    if (card && ((isFirstTry && isDayShown) || this.newEntrySave.isInDoubt))
      await this.throwIfColleaguesAddedEntries(this.lastSent ?? { fields, idsBefore });
    this.lastSent = { fields, idsBefore };
    await this.newEntrySave.save(fields);
  }
  /**
   * Throws if a colleague may have entered the same hours, or corrected this entry after it was
   * saved. Its hours would count twice. Once the user has seen the card, they can save it anyway.
   */
  private async throwIfColleaguesAddedEntries({
    fields,
    idsBefore,
  }: {
    fields: EntryFields;
    idsBefore: readonly number[];
  }): Promise<void> {
    const [first, ...repeated] = daysOf(fields);
    // Days that the card doesn't show are skipped, because it isn't known which entries they had
    // before.
    const shownDays = this.context.card!.Days.map(({ ApplyToDate }) => dayIn(ApplyToDate));
    const days = [first, ...intersection(repeated, shownDays)];
    const entries = await this.readAround(fields);
    const newEntries = entries.filter(
      ({ ApplyToDate, TimeSlicePostID }) =>
        days.includes(dayIn(ApplyToDate)) && !idsBefore.includes(TimeSlicePostID),
    );
    const wasSaved = this.lastSent && newEntries.some((one) => isAsTyped(one, fields));
    if (newEntries.length === 0 || wasSaved) return;
    this.lastSent = { fields, idsBefore: [...idsBefore, ...idsOf(newEntries)] };
    this.newEntrySave = this.createNewEntrySave();
    await this.context.onChange();
    throw objection('vandrel.app.time.card.overtaken');
  }

  private async change(fields: EntryFields): Promise<void> {
    const hasArrived = async () => {
      const { unanswered } = this.knownFields;
      const entries = await this.readAround(fields, ...unanswered);
      // An entry that matches an earlier try is the user's own change, not a colleague's. Some
      // services give it a new id.
      const ownChange = entries.find((one) => unanswered.some((sent) => isAsTyped(one, sent)));
      this.entry = ownChange ?? this.entry;
      return entries.some((one) => isAsTyped(one, fields));
    };
    await this.knownFields.send(fields, () =>
      this.changeRequest.send(() => this.send(fields), hasArrived),
    );
  }

  private async send(fields: EntryFields, requestId?: string): Promise<unknown> {
    const { context, entry } = this;
    if (entry) await mustBeAsSeen(context, entry);
    const HashCode = entry?.HashCode;
    const { account, person } = context;
    const UserID = person.UserID;
    if (fields.payType === 0) {
      const nextEntry = entriesOf(context.card).find(
        (one) => one.TimeSlicePreIDIn > 0 && one.TimeSlicePreIDIn === entry?.TimeSlicePreIDOut,
      );
      const changeKind = entry && isOnlyRebooked(fields, entry) ? 'LaborLevel' : 'Edit';
      const change = {
        UserID,
        HashCode,
        Kind: entry ? changeKind : 'Add',
        Punches: entry ? punchesOf(fields, entry, nextEntry) : newPunchesOf(fields),
      } as const;
      return account.call('ADMIN.TIMECARD.SAVE_WORK_PUNCHES', change, { requestId });
    }
    const change = {
      UserID,
      HashCode,
      TimeSlicePreID: entry?.TimeSlicePreIDIn ?? 0,
      IsManagerApproved: entry?.IsApproved ?? false,
      IsEmployeeApproved: entry?.EmployeeApprovalStatus ?? false,
      Entry: nonWorkOf(fields, entry),
    };
    return account.call('ADMIN.TIMECARD.SAVE_NON_WORK_ENTRY', change, { requestId });
  }

  /** Loads the entries around the given days, after a response was lost. */
  private async readAround(...entries: readonly EntryFields[]): Promise<AdminShift[]> {
    const { account, person } = this.context;
    const days = entries.flatMap((one) => [...daysOf(one), one.outDay]).sort();
    const card = await readCard(account, person.UserID, {
      from: addDays(days[0]!, -1),
      to: addDays(days.at(-1)!, 1),
    });
    return entriesOf(card);
  }

  /** Throws an error with the reason for the user, if the service has refused the entry. */
  private async throwExplained(error: unknown, typed: EntryFields): Promise<void> {
    if (!(error instanceof TimeRefusal)) return;
    if (error.statusCode === serviceStatusCodes.FAILED_HASH_CHECK && this.entry) {
      const { preference } = this.context;
      await this.context.onChange();
      const current = entriesOf(this.context.card).find((one) => isSameEntry(one, this.entry!));
      if (!current) throw objection(`${idPrefix}.gone`);
      const fieldsBefore = fieldsOf(this.entry, preference);
      this.entry = current;
      const isUnedited = (name: keyof EntryFields) => isEqual(typed[name], fieldsBefore[name]);
      this.onColleaguesChange(pickBy(fieldsOf(current, preference), (_, name) => isUnedited(name)));
      throw objection(`${idPrefix}.changed`);
    }
    if (error.statusCode === serviceStatusCodes.CANNOT_MODIFY_APROVED_TIMEOFF_REQUEST) {
      const actions = [{ actionId: 'OK', actionName: `${idPrefix}.gotIt`, isDefault: true }];
      const message = new VandrelMessage(
        undefined,
        `${idPrefix}.approvedText` satisfies Key,
        'ERROR',
        actions,
        `${idPrefix}.approved` satisfies Key,
      );
      await showMessage(message);
      throw new EntryGivenUp('The entry belongs to a request that has been approved.');
    }
  }
}

const idsOf = (entries: readonly AdminShift[]) =>
  entries.map(({ TimeSlicePostID }) => TimeSlicePostID);

/**
 * Thrown if the entry belongs to an approved request, so that it can't be saved. The user has been
 * told, so the editor just closes.
 */
export class EntryGivenUp extends UserCancellationError {}
