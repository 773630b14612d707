import type { TimeCardDay } from '@vandrel/time/admin-time-card';
import type { AccessTemplate } from '@vandrel/time/records';
import { type CardApproval, isEditable } from '../details/card-actions';
import { detailsRights, isOpenFor, type OpenTimeCard } from '../details/entry/card-context';
import type { NextDayAction } from '../details/entry-tools';

export function canMend(day: TimeCardDay, access: AccessTemplate): boolean {
  const rights = detailsRights(access);
  return rights.edit && isOpenFor(day, rights);
}

interface JudgedCard {
  approval: CardApproval;
  access: AccessTemplate;
  context: OpenTimeCard;
  /** Opens the drawer that adds the missing punches of a day. */
  addMissingPunch(day: TimeCardDay): unknown;
}

/**
 * Returns the next action for a day. A day with a missing punch can't be approved, so adding the
 * punch comes first.
 */
export function nextDayActionOf(
  { approval, access, context, addMissingPunch }: JudgedCard,
  day: TimeCardDay,
): NextDayAction | undefined {
  const {
    TimeCardShiftDetails: entries,
    MissingPunchCount,
    ManagerApprovalStatus = 'NO_STATUS',
    IsTimeCardClosed,
  } = day;
  if (MissingPunchCount > 0)
    return canMend(day, access)
      ? { text: 'vandrel.app.time.card.fix', run: () => addMissingPunch(day) }
      : undefined;
  if (!approval.approver.canApproveTime || IsTimeCardClosed || !entries.some(isEditable))
    return undefined;
  if (ManagerApprovalStatus === 'NO_STATUS') return undefined;
  const isApproved = ManagerApprovalStatus === 'APPROVED';
  return {
    text: isApproved
      ? 'vandrel.app.time.card.menu.unapprove'
      : 'vandrel.app.time.card.menu.approve',
    isOptional: isApproved,
    isRunning: approval.togglingDay.isRunningFor(context, day),
    isWaiting: approval.isRunning,
    run: () => approval.togglingDay.run(context, day),
  };
}
