import { addDays } from '@vandrel/core/day';
import { objection, UserCancellationError } from '@vandrel/framework/errors';
import { inject } from '@vandrel/framework/injector';
import { VandrelMessage } from '@vandrel/framework/messages';
import { INotificationService } from '@vandrel/framework/notifications';
import { SingleEntry } from '@vandrel/framework/sent-once';
import { WrittenOnce } from '@vandrel/framework/written-once';
import { TimeRefusal } from '@vandrel/time/account';
import type { AdminShift } from '@vandrel/time/admin-time-card';
import { statusCodes } from '@vandrel/time/codes';
import { isEqual, pickBy } from 'es-toolkit';
import { readCard } from '../read-card';
import type { Key } from '../texts/en';
import type { CardContext } from './card-context';
import { entriesOf } from './change-card';
import { type EntryFields, fieldsOf, isAsTyped, isSameEntry, newPunchesOf, nonWorkOf, punchesOf } from './entry';

const own = 'vandrel.app.time.card.entry';

/** Saves one entry, however often that is tried: it is there once, and nothing that a colleague has changed is lost unseen. */
export class EntrySaver {
  private readonly changed = new SingleEntry();
  private readonly added = new WrittenOnce<EntryFields, AdminShift | undefined>({
    create: async (fields) => void (await this.send(fields)),
    find: (fields) => this.readAround(fields),
    isIt: isAsTyped,
    change: async (entry, fields) => {
      this.entry = entry;
      await this.change(fields);
      return undefined;
    },
  });

  constructor(
    private readonly context: CardContext,
    /** As it was last seen. */
    private entry: AdminShift | undefined,
    /** Told of what a colleague has changed in fields that nobody has touched here. */
    private readonly onNews: (fields: Partial<EntryFields>) => void,
  ) {}

  async save(fields: EntryFields): Promise<void> {
    try {
      await (this.entry ? this.change(fields) : this.added.save(fields));
    } catch (error) {
      await this.explain(error, fields);
      throw error;
    }
    await this.context.onChange();
  }

  private change(fields: EntryFields): Promise<void> {
    const isThere = async () => (await this.readAround(fields)).some((one) => isAsTyped(one, fields));
    return this.changed.send(() => this.send(fields), isThere);
  }

  private send(fields: EntryFields): Promise<unknown> {
    const { context, entry } = this;
    const HashCode = entry?.HashCode;
    const { account, person } = context;
    const UserID = person.UserID;
    if (fields.payType === 0) {
      const next = entriesOf(context.card).find((one) => one.TimeSlicePreIDIn > 0 && one.TimeSlicePreIDIn === entry?.TimeSlicePreIDOut);
      const Punches = entry ? punchesOf(fields, entry, next) : newPunchesOf(fields);
      return account.call('ADMIN.TIMECARD.SAVE_WORK_PUNCHES', { UserID, HashCode, Kind: entry ? 'Edit' : 'Add', Punches });
    }
    return account.call('ADMIN.TIMECARD.SAVE_NON_WORK_ENTRY', {
      UserID,
      HashCode,
      TimeSlicePreID: entry?.TimeSlicePreIDIn ?? 0,
      IsManagerApproved: entry?.ShiftManagerApprovalStatus === 'APPROVED',
      IsEmployeeApproved: entry?.EmployeeApprovalStatus ?? false,
      Entry: nonWorkOf(fields, entry),
    });
  }

  /** Asked where an answer was lost. */
  private async readAround({ inDay, outDay }: EntryFields): Promise<AdminShift[]> {
    const { account, person } = this.context;
    return entriesOf(await readCard(account, person.UserID, { from: addDays(inDay, -1), to: addDays(outDay, 1) }));
  }

  private async explain(error: unknown, typed: EntryFields): Promise<void> {
    if (!(error instanceof TimeRefusal)) return;
    if (error.statusCode === statusCodes.FAILED_HASH_CHECK && this.entry) {
      await this.context.onChange();
      const now = entriesOf(this.context.card).find((one) => isSameEntry(one, this.entry!));
      if (!now) throw objection(`${own}.gone` satisfies Key);
      const before = fieldsOf(this.entry);
      this.entry = now;
      this.onNews(pickBy(fieldsOf(now), (_, name) => isEqual(typed[name], before[name])));
      throw objection(`${own}.changed` satisfies Key);
    }
    if (error.statusCode === statusCodes.CANNOT_MODIFY_APROVED_TIMEOFF_REQUEST) {
      const actions = [{ actionId: 'OK', actionName: `${own}.gotIt` satisfies Key, isDefault: true }];
      const message = new VandrelMessage(undefined, `${own}.approvedText` satisfies Key, 'ERROR', actions, `${own}.approved` satisfies Key);
      await inject(INotificationService).displaySingleMessage({ message });
      throw new EntryGivenUp('The entry belongs to a request that has been approved.');
    }
  }
}

/** Nothing can be saved, which somebody has read: the editor closes. */
export class EntryGivenUp extends UserCancellationError {}
