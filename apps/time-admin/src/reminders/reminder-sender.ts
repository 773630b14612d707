import type { DayRange } from '@vandrel/core/day';
import { lastNameFirst } from '@vandrel/core/person-name';
import { EditDrawer } from '@vandrel/framework/edit-drawer';
import { DataError, isRefusal, logAndSwallow, objection } from '@vandrel/framework/errors';
import { translator } from '@vandrel/framework/locale';
import { type TimeAccount, timeAccount } from '@vandrel/time/account';
import type { ReminderUsers } from '@vandrel/time/letters';
import { type BatchAnswer, hasOutcome } from '@vandrel/time/many-people';
import type { UserId } from '@vandrel/time/records';
import { rightsIn } from '@vandrel/time/rights';
import { partition } from 'es-toolkit';
import {
  proposedRecipients,
  recipientsFor,
  reminderKinds,
  type SelectedRecipients,
  selectedUserIds,
  withoutReminded,
} from './recipients';
import type { Key } from './texts/en';

const textOf = translator<Key>();

/** The days of the time cards that the reminders are about. */
export type RemindersDrawerContext = DayRange;

interface EditedReminders extends SelectedRecipients {
  account: TimeAccount;
  users: ReminderUsers;
  canChangeCards: boolean;
}

const textPrefix = 'vandrel.app.time.admin.reminders';
/** How many people an error message names. */
const maxNames = 3;

/**
 * Ids of requests whose response was lost, by company and days. A retry uses the same id, even if
 * the drawer was closed in the meantime. The service then doesn't send the reminders twice.
 */
const unansweredRequestIds = new Map<string, string>();

/** Sends reminders, each only once. The confirmation counts only those that were really sent. */
export class ReminderSender {
  readonly edit = new EditDrawer<EditedReminders, RemindersDrawerContext>({
    open: (days) => this.open(days),
    save: (edited, days) => this.save(edited, days),
    toast: (count: number) => textOf(`${textPrefix}.sent`, count),
  });
  readonly connect = this.edit.connect;
  /** How many employees have got a reminder since the drawer opened. */
  private remindedCount = 0;

  private async open({
    from: StartDate,
    to: EndDate,
  }: RemindersDrawerContext): Promise<EditedReminders> {
    const account = timeAccount();
    const [users, access] = await Promise.all([
      account.call('ADMIN.TIMECARD.GET_REMINDER_USERS', { StartDate, EndDate }),
      account.access(),
    ]);
    const { add, edit } = rightsIn(access).section('TIMECARD');
    const facts = { users, canChangeCards: add && edit };
    return { account, ...facts, ...proposedRecipients(facts) };
  }

  private async save(edited: EditedReminders, days: RemindersDrawerContext): Promise<number> {
    const requestKey = `${edited.account.caid} ${days.from} ${days.to}`;
    const RequestID = unansweredRequestIds.get(requestKey) ?? crypto.randomUUID();
    unansweredRequestIds.set(requestKey, RequestID);
    const { Results = [], Success } = await this.send(RequestID, edited, days);
    // The response has arrived, so the next request gets a new id.
    unansweredRequestIds.delete(requestKey);

    const results = new Map(Results.map((result) => [result.UserID, result]));
    // A response without results for each person has one result for all.
    const wasReminded = (id: UserId) =>
      Boolean(results.size > 0 ? results.get(id)?.Success : Success);
    const [reminded, failed] = partition(selectedUserIds(edited), wasReminded);
    this.remindedCount += reminded.length;
    if (failed.length === 0) return this.remindedCount;

    this.edit.change(withoutReminded(edited, reminded));
    const people = reminderKinds.flatMap((kind) => recipientsFor(kind, edited));
    const failures = failed.slice(0, maxNames).map((id) => {
      const { LastName, FirstName } = people.find(({ UserID }) => UserID === id)!;
      const reason = results.get(id)?.Message;
      const name = lastNameFirst(LastName, FirstName);
      return reason ? `${name} (${reason})` : name;
    });
    const key: Key = reminded.length > 0 ? `${textPrefix}.someSent` : `${textPrefix}.noneSent`;
    throw objection(key, `${failed.length}`, failures.join('; '), `${reminded.length}`);
  }

  private async send(
    RequestID: string,
    edited: EditedReminders,
    { from, to }: RemindersDrawerContext,
  ): Promise<BatchAnswer> {
    const { account, PunchesNeedFix, EntriesNeedApproval } = edited;
    const params = { RequestID, StartDate: from, EndDate: to, PunchesNeedFix, EntriesNeedApproval };
    try {
      const answer = await account.call('ADMIN.TIMECARD.SEND_REMINDERS', params);
      if (hasOutcome(answer)) return answer;
      throw new DataError('The service has not said who was reminded.');
    } catch (error) {
      if (isRefusal(error)) throw error;
      // The response may be lost although the reminders were sent.
      const savedResult = await account
        .call('ADMIN.BATCHACTION.GET_OUTCOME', { RequestID })
        .catch(logAndSwallow('What has become of the reminders is not known.'));
      if (!savedResult?.Outcome) throw error;
      return savedResult.Outcome;
    }
  }
}
