import type { DayRange } from '@vandrel/core/day';
import { lastNameFirst } from '@vandrel/core/person-name';
import { EditDrawer } from '@vandrel/framework/edit-drawer';
import { DataError, isRefusal, logAndSwallow, objection } from '@vandrel/framework/errors';
import { translator } from '@vandrel/framework/locale';
import { type TimeAccount, timeAccount } from '@vandrel/time/account';
import type { ReminderUsers } from '@vandrel/time/letters';
import { type BatchAnswer, hasOutcome } from '@vandrel/time/many-people';
import { rightsIn } from '@vandrel/time/rights';
import {
  everybodyIn,
  recipientsFor,
  reminderKinds,
  type Ticked,
  tickedAtFirst,
  withoutReminded,
} from './recipients';
import type { Key } from './texts/en';

const textOf = translator<Key>();

/** The days of the time cards that the reminders are about. */
export type RemindersDrawerContext = DayRange;

interface Edited extends Ticked {
  account: TimeAccount;
  users: ReminderUsers;
  canChangeCards: boolean;
}

const idPrefix = 'vandrel.app.time.admin.reminders';
const mostNamed = 3;

/**
 * Ids of requests whose response was lost, by company and days. A retry uses the same id, even if
 * the drawer was closed in the meantime. The service then doesn't send the reminders twice.
 */
const unanswered = new Map<string, string>();

/** Sends reminders, each only once. The confirmation counts only those that were really sent. */
export class ReminderSender {
  readonly edit = new EditDrawer<Edited, RemindersDrawerContext>({
    open: (days) => this.open(days),
    save: (edited, days) => this.save(edited, days),
    toast: (count: number) => textOf(`${idPrefix}.sent`, count),
  });
  readonly connect = this.edit.connect;
  /** How many employees have got a reminder since the drawer opened. */
  private count = 0;

  private async open({ from: StartDate, to: EndDate }: RemindersDrawerContext): Promise<Edited> {
    const account = timeAccount();
    const [users, access] = await Promise.all([
      account.call('ADMIN.TIMECARD.GET_REMINDER_USERS', { StartDate, EndDate }),
      account.access(),
    ]);
    const { add, edit } = rightsIn(access).section('TIMECARD');
    const listed = { users, canChangeCards: add && edit };
    return { account, ...listed, ...tickedAtFirst(listed) };
  }

  private async save(edited: Edited, days: RemindersDrawerContext): Promise<number> {
    const about = `${edited.account.caid} ${days.from} ${days.to}`;
    const RequestID = unanswered.get(about) ?? crypto.randomUUID();
    unanswered.set(about, RequestID);
    const { Results = [], Success } = await this.send(RequestID, edited, days);
    // The response has arrived, so the next request gets a new id.
    unanswered.delete(about);
    const wanted = everybodyIn(edited);
    const results = new Map(Results.map((one) => [one.UserID, one]));
    const reminded = new Set(
      results.size > 0 ? wanted.filter((id) => results.get(id)?.Success) : Success ? wanted : [],
    );
    this.count += reminded.size;
    const left = wanted.filter((id) => !reminded.has(id));
    if (left.length === 0) return this.count;

    this.edit.change(withoutReminded(edited, reminded));
    const people = reminderKinds.flatMap((kind) => recipientsFor(kind, edited));
    const said = left.slice(0, mostNamed).map((id) => {
      const { LastName, FirstName } = people.find(({ UserID }) => UserID === id)!;
      const why = results.get(id)?.Message;
      return lastNameFirst(LastName, FirstName) + (why ? ` (${why})` : '');
    });
    const key: Key = reminded.size > 0 ? `${idPrefix}.someSent` : `${idPrefix}.noneSent`;
    throw objection(key, `${left.length}`, said.join('; '), `${reminded.size}`);
  }

  private async send(
    RequestID: string,
    edited: Edited,
    { from, to }: RemindersDrawerContext,
  ): Promise<BatchAnswer> {
    const { account, PunchesNeedFix, EntriesNeedApproval } = edited;
    const asked = { RequestID, StartDate: from, EndDate: to, PunchesNeedFix, EntriesNeedApproval };
    try {
      const answer = await account.call('ADMIN.TIMECARD.SEND_REMINDERS', asked);
      if (hasOutcome(answer)) return answer;
      throw new DataError('The service has not said who was reminded.');
    } catch (error) {
      if (isRefusal(error)) throw error;
      const unknown = logAndSwallow('What has become of the reminders is not known.');
      const found = await account
        .call('ADMIN.BATCHACTION.GET_OUTCOME', { RequestID })
        .catch(unknown);
      if (!found?.Outcome) throw error;
      return found.Outcome;
    }
  }
}
