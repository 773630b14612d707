import type { DayRange } from '@vandrel/core/day';
import { lastNameFirst } from '@vandrel/core/person-name';
import { Action } from '@vandrel/framework/action';
import { objection } from '@vandrel/framework/errors';
import { IdempotentRequest } from '@vandrel/framework/idempotent-requests';
import { inject } from '@vandrel/framework/injector';
import { translator } from '@vandrel/framework/locale';
import { showMessage } from '@vandrel/framework/notifications';
import { ServerMessageService } from '@vandrel/framework/server-messages';
import { toast } from '@vandrel/framework/toasts';
import type { AdminShift, AdminTimeCard, TimeCardDay } from '@vandrel/time/admin-time-card';
import type { Approver } from '@vandrel/time/approval';
import { dayIn } from '@vandrel/time/clock';
import { HashVarianceAlertPrompt } from '@vandrel/time/messages';
import { sendNotice } from '@vandrel/time/notices';
import type { TimePerson } from '@vandrel/time/records';
import type { OpenTimeCard } from './entry/card-context';
import { changeCard, currentEntryOf } from './entry/change-card';
import { readCard } from './read-card';
import type { Key } from './texts/en';

const textOf = translator<Key>();

const textPrefix = 'vandrel.app.time.card.approval';
export const cardMessageAreaOf = ({ UserID }: Pick<TimePerson, 'UserID'>) => `timeCard.${UserID}`;
/** The message names the employee, because the user may already be on another card. */
export const failurePlace = ({ person }: OpenTimeCard) => ({
  id: cardMessageAreaOf(person),
  about: lastNameFirst(person.LastName, person.FirstName),
});

const isOpen = ({ Days }: AdminTimeCard) => Days.some((day) => !day.IsTimeCardClosed);
/** True if a manager can still approve some of the time on this card. */
export const hasTimeToApprove = (card: AdminTimeCard | undefined): boolean => {
  const { NotApproved, PartApproved } = card?.GrandTotals.ManagerApprovals ?? {};
  return Boolean(NotApproved || PartApproved) && isOpen(card!);
};
export const hasApprovedTime = (card: AdminTimeCard | undefined): boolean => {
  const { Approved, PartApproved } = card?.GrandTotals.ManagerApprovals ?? {};
  return Boolean(Approved || PartApproved) && isOpen(card!);
};

/** True for entries that are approved together with their day. */
export const isEditable = ({ IsEditable = true }: AdminShift): boolean => IsEditable;

interface ApprovalChange {
  /** A hash of the data to approve, as it was loaded. */
  hash: string;
  days: DayRange;
  level: 'PERIOD_LEVEL' | 'DAY_LEVEL' | 'SHIFT_LEVEL';
  /** Limits the approval to these entries. */
  entries?: readonly AdminShift[];
  /** True to withdraw an approval. */
  isWithdrawal: boolean;
  /** The text that tells the user about a new approval. */
  approvedText: Key;
}

export class CardApproval {
  readonly approvingPeriod = new Action(
    (context: OpenTimeCard, days: DayRange) =>
      this.changePeriod(context, { days, isWithdrawal: false }),
    failurePlace,
  );
  readonly unapprovingPeriod = new Action(
    (context: OpenTimeCard, days: DayRange) =>
      this.changePeriod(context, { days, isWithdrawal: true }),
    failurePlace,
  );
  readonly togglingDay = new Action(
    (context: OpenTimeCard, day: TimeCardDay) => this.toggleDay(context, day),
    failurePlace,
  );
  readonly togglingEntry = new Action(
    (context: OpenTimeCard, day: TimeCardDay, entry: AdminShift) =>
      this.toggleEntry(context, day, entry),
    failurePlace,
  );

  private readonly request = new IdempotentRequest();

  constructor(readonly approver: Approver) {}

  connect() {
    return this.approver.connect();
  }

  get isRunning(): boolean {
    return (
      this.approvingPeriod.isRunning ||
      this.unapprovingPeriod.isRunning ||
      this.togglingDay.isRunning ||
      this.togglingEntry.isRunning
    );
  }

  private async changePeriod(
    context: OpenTimeCard,
    { days, isWithdrawal }: Pick<ApprovalChange, 'days' | 'isWithdrawal'>,
  ) {
    const { card } = context;
    if (!card) return;
    await this.change(context, {
      hash: card.HashCode,
      days,
      level: 'PERIOD_LEVEL',
      isWithdrawal,
      approvedText: `${textPrefix}.done`,
    });
  }

  private toggleDay(context: OpenTimeCard, day: TimeCardDay) {
    const date = dayIn(day.ApplyToDate);
    return this.change(context, {
      hash: day.HashCode,
      days: { from: date, to: date },
      level: 'DAY_LEVEL',
      entries: day.TimeCardShiftDetails.filter(isEditable),
      isWithdrawal: day.ManagerApprovalStatus === 'APPROVED',
      approvedText: `${textPrefix}.dayDone`,
    });
  }

  private toggleEntry(context: OpenTimeCard, day: TimeCardDay, entry: AdminShift) {
    const date = dayIn(day.ApplyToDate);
    return this.change(context, {
      hash: entry.HashCode,
      days: { from: date, to: date },
      level: 'SHIFT_LEVEL',
      entries: [entry],
      isWithdrawal: entry.IsApproved,
      approvedText: `${textPrefix}.entryDone`,
    });
  }

  private async change(
    context: OpenTimeCard,
    { hash, days, level, entries, isWithdrawal, approvedText }: ApprovalChange,
  ) {
    let answer: Awaited<ReturnType<Approver['approve']>> = {};
    const send = () =>
      changeCard(context, async () => {
        answer = await this.approver.approve(
          [{ UserID: context.person.UserID, HashCode: hash }],
          days,
          {
            approveActions: [isWithdrawal ? 'UNAPPROVE_TIMECARD' : 'APPROVE_TIMECARD', level],
            ...(entries && {
              timeSlicePostsToProcess: entries.map(({ TimeSlicePostID }) => TimeSlicePostID),
            }),
          },
        );
        // The card has changed since it was loaded. The user sees the new data before approving
        // anything.
        if (answer.FAILED_HASH_CHECK)
          await showMessage(new HashVarianceAlertPrompt(), { showClose: false });
      });
    // Once an approval is saved, the same button withdraws it. If the response was lost, this
    // checks whether the change was saved.
    const hasArrived = async () => {
      const card = await readCard(context.account, context.person.UserID, days);
      await context.onChange();
      if (!entries) return isWithdrawal ? !hasApprovedTime(card) : !hasTimeToApprove(card);
      const hasChanged = (entry: AdminShift) =>
        Boolean(currentEntryOf({ card }, entry).IsApproved) === !isWithdrawal;
      return entries.length > 0 && entries.every(hasChanged);
    };
    await this.request.send(send, hasArrived);
    if (answer.FAILED_HASH_CHECK) return;
    if (answer.FAILED) throw objection(`${textPrefix}.failed`);
    // Only these entries were to be approved, and the missing punch prevented it.
    if (answer.MISSINGPUNCHES && entries) throw objection(`${textPrefix}.lacking`);
    sendNotice('REFRESH_ADMIN_HUB', undefined);
    const newApprovalText = answer.MISSINGPUNCHES
      ? (`${textPrefix}.incomplete` as const)
      : approvedText;
    const message = textOf(isWithdrawal ? `${textPrefix}.undone` : newApprovalText);
    const { id, about } = failurePlace(context);
    const isCardShown = inject(ServerMessageService).areas.has(id);
    await toast(isCardShown ? message : `${about}: ${message}`);
  }
}
