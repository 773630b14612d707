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

const idPrefix = 'vandrel.app.time.card.approval';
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

interface Judged {
  /** A hash of the data to approve, as it was loaded. */
  hash: string;
  days: DayRange;
  level: 'PERIOD_LEVEL' | 'DAY_LEVEL' | 'SHIFT_LEVEL';
  /** Limits the approval to these entries. */
  entries?: readonly AdminShift[];
  isTakenBack: boolean;
  done: Key;
}

export class CardApproval {
  readonly approvingPeriod = new Action(
    (context: OpenTimeCard, period: DayRange) => this.turnPeriod(context, period, false),
    failurePlace,
  );
  readonly unapprovingPeriod = new Action(
    (context: OpenTimeCard, period: DayRange) => this.turnPeriod(context, period, true),
    failurePlace,
  );
  readonly togglingDay = new Action(
    (context: OpenTimeCard, day: TimeCardDay) => this.turnDay(context, day),
    failurePlace,
  );
  readonly togglingEntry = new Action(
    (context: OpenTimeCard, day: TimeCardDay, entry: AdminShift) =>
      this.turnEntry(context, day, entry),
    failurePlace,
  );

  private readonly decision = new IdempotentRequest();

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

  private async turnPeriod(context: OpenTimeCard, days: DayRange, isTakenBack: boolean) {
    const { card } = context;
    if (card)
      await this.judge(context, {
        hash: card.HashCode,
        days,
        level: 'PERIOD_LEVEL',
        isTakenBack,
        done: `${idPrefix}.done`,
      });
  }

  private turnDay(
    context: OpenTimeCard,
    { ApplyToDate, HashCode: hash, TimeCardShiftDetails, ManagerApprovalStatus }: TimeCardDay,
  ) {
    const at = dayIn(ApplyToDate);
    const isTakenBack = ManagerApprovalStatus === 'APPROVED';
    const what = {
      level: 'DAY_LEVEL',
      entries: TimeCardShiftDetails.filter(isEditable),
      isTakenBack,
      done: `${idPrefix}.dayDone`,
    } as const;
    return this.judge(context, { hash, days: { from: at, to: at }, ...what });
  }

  private turnEntry(context: OpenTimeCard, day: TimeCardDay, entry: AdminShift) {
    const at = dayIn(day.ApplyToDate);
    const what = {
      level: 'SHIFT_LEVEL',
      entries: [entry],
      isTakenBack: entry.IsApproved,
      done: `${idPrefix}.entryDone`,
    } as const;
    return this.judge(context, { hash: entry.HashCode, days: { from: at, to: at }, ...what });
  }

  private async judge(
    context: OpenTimeCard,
    { hash, days, level, entries, isTakenBack, done }: Judged,
  ) {
    let answer: Awaited<ReturnType<Approver['approve']>> = {};
    const judge = () =>
      changeCard(context, async () => {
        answer = await this.approver.approve(
          [{ UserID: context.person.UserID, HashCode: hash }],
          days,
          {
            approveActions: [isTakenBack ? 'UNAPPROVE_TIMECARD' : 'APPROVE_TIMECARD', level],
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
      const isLeft = isTakenBack ? hasApprovedTime : hasTimeToApprove;
      const isAsWished = (entry: AdminShift) =>
        Boolean(currentEntryOf({ card }, entry).IsApproved) === !isTakenBack;
      return entries ? entries.length > 0 && entries.every(isAsWished) : !isLeft(card);
    };
    await this.decision.send(judge, hasArrived);
    if (answer.FAILED_HASH_CHECK) return;
    if (answer.FAILED) throw objection(`${idPrefix}.failed`);
    // Only these entries were to be approved, and the missing punch prevented it.
    if (answer.MISSINGPUNCHES && entries) throw objection(`${idPrefix}.lacking`);
    sendNotice('REFRESH_ADMIN_HUB', undefined);
    const said: Key = answer.MISSINGPUNCHES ? `${idPrefix}.incomplete` : done;
    const words = textOf(isTakenBack ? `${idPrefix}.undone` : said);
    const { id, about } = failurePlace(context);
    const isInSight = inject(ServerMessageService).areas.has(id);
    await toast(isInSight ? words : `${about}: ${words}`);
  }
}
