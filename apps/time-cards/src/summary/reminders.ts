import { lastNameFirst } from '@vandrel/core/person-name';
import { isRefusal } from '@vandrel/framework/errors';
import { translator } from '@vandrel/framework/locale';
import { toast } from '@vandrel/framework/toasts';
import { Tracker } from '@vandrel/framework/tracking';
import type { TimeAccount } from '@vandrel/time/account';
import type { SummaryEmployee } from '@vandrel/time/operations';
import type { UserId } from '@vandrel/time/records';
import { observable } from 'mobx';
import type { Key } from './texts/en';

const textOf = translator<Key>();

/**
 * Reminds employees to complete their time cards. Each gets one reminder for as long as the list is
 * open.
 */
export class Reminders {
  private readonly remindedUserIds = observable.set<UserId>();
  /** Employees whose reminder is being sent. Other reminders don't wait for it. */
  private readonly remindingUserIds = new Set<UserId>();

  constructor(private readonly account: TimeAccount) {}

  wasReminded({ UserID }: SummaryEmployee): boolean {
    return this.remindedUserIds.has(UserID);
  }

  async send({ UserID, FirstName, LastName }: SummaryEmployee): Promise<void> {
    if (this.remindingUserIds.has(UserID)) return;
    this.remindingUserIds.add(UserID);
    const showToast = (key: Key) => toast(textOf(key, lastNameFirst(LastName, FirstName)), 3000);
    try {
      await this.account.call('ADMIN.TIMETRACK.TIMECARD.SEND_TIMECARD_NOTIFICATION', { UserID });
    } catch (error) {
      Tracker.errors.log(error);
      void showToast(`vandrel.app.time.cards.reminder.${isRefusal(error) ? 'failed' : 'unknown'}`);
      return;
    } finally {
      this.remindingUserIds.delete(UserID);
    }
    this.remindedUserIds.add(UserID);
    await showToast('vandrel.app.time.cards.reminder.sent');
  }
}
