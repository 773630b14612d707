import { Action } from '@vandrel/framework/action';
import { inject } from '@vandrel/framework/injector';
import { ToastFactory } from '@vandrel/framework/toasts';
import type { AdminShift, TimeCardDay } from '@vandrel/time/admin-time-card';
import type { Approver } from '@vandrel/time/approval';
import { dayIn } from '@vandrel/time/clock';
import { objection } from '@vandrel/time/messages';
import { tell } from '@vandrel/time/notices';
import type { ApprovalStatus } from '@vandrel/time/operations';
import type { ShownPeriod } from '@vandrel/time/period-navigator';
import type { CardContext } from './entry/card-context';
import { changeCard } from './entry/change-card';
import type { Key } from './texts/en';

const own = 'vandrel.app.time.card.approval';
/** Where it shows what has gone wrong. */
export const cardMessages = 'timeCard';

/** What a manager approves of a card, or takes back. */
export class CardApproval {
  readonly ofPeriod = new Action((context: CardContext, period: ShownPeriod) => this.approvePeriod(context, period), cardMessages);
  readonly ofEntry = new Action(
    (context: CardContext, day: TimeCardDay, entry: AdminShift) => this.turn(context, day, entry),
    cardMessages,
  );

  constructor(readonly approver: Approver) {}

  connect() {
    return this.approver.connect();
  }

  private async approvePeriod(context: CardContext, period: ShownPeriod) {
    const { card, person } = context;
    if (!card) return;
    const read = { UserID: person.UserID, HashCode: card.HashCode };
    const what = { approveActions: ['APPROVE_TIMECARD', 'PERIOD_LEVEL'] } as const;
    await this.judge(await changeCard(context, () => this.approver.approve([read], period, what)));
  }

  private async turn(context: CardContext, day: TimeCardDay, { IsApproved, HashCode, TimeSlicePostID }: AdminShift) {
    const at = dayIn(day.ApplyToDate);
    const what = {
      approveActions: [IsApproved ? 'UNAPPROVE_TIMECARD' : 'APPROVE_TIMECARD', 'SHIFT_LEVEL'],
      timeSlicePostsToProcess: [TimeSlicePostID],
    } as const;
    const read = { UserID: context.person.UserID, HashCode };
    const answer = await changeCard(context, () => this.approver.approve([read], { from: at, to: at }, what));
    // Nothing else was to be approved.
    if (answer.MISSINGPUNCHES) throw objection(`${own}.lacking` satisfies Key);
    await this.judge(answer, IsApproved ? `${own}.undone` : `${own}.entryDone`);
  }

  private async judge(answer: Partial<Record<ApprovalStatus, unknown[]>>, done: Key = `${own}.done`) {
    if (answer.FAILED_HASH_CHECK) throw objection('vandrel.app.time.card.overtaken' satisfies Key);
    if (answer.FAILED) throw objection(`${own}.failed` satisfies Key);
    tell('REFRESH_ADMIN_HUB', undefined);
    await inject(ToastFactory).showSimpleToast(answer.MISSINGPUNCHES ? (`${own}.incomplete` satisfies Key) : done);
  }
}
