import type { TimeCardDay } from '@vandrel/time/admin-time-card';
import type { AccessTemplate } from '@vandrel/time/records';
import { type CardApproval, isEditable } from '../details/card-actions';
import { detailsRights, isOpenFor, type OpenTimeCard } from '../details/entry/card-context';
import type { NextDayAction } from '../details/entry-tools';

/** Returns true if the user can add the missing punches of a day. */
export function canAddPunches(day: TimeCardDay, access: AccessTemplate): boolean {
  const rights = detailsRights(access);
  return rights.edit && isOpenFor(day, rights);
}

interface ClassicCardContext {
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
  { approval, access, context, addMissingPunch }: ClassicCardContext,
  day: TimeCardDay,
): NextDayAction | undefined {
  const {
    TimeCardShiftDetails: entries,
    MissingPunchCount,
    ManagerApprovalStatus = 'NO_STATUS',
    IsTimeCardClosed,
  } = day;
  if (MissingPunchCount > 0) {
    if (!canAddPunches(day, access)) return undefined;
    return { text: 'vandrel.app.time.card.fix', run: () => addMissingPunch(day) };
  }
  if (!approval.approver.canApproveTime || IsTimeCardClosed) return undefined;
  if (!entries.some(isEditable) || ManagerApprovalStatus === 'NO_STATUS') return undefined;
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
