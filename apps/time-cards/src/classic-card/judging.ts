import type { TimeCardDay } from '@vandrel/time/admin-time-card';
import type { AccessTemplate } from '@vandrel/time/records';
import { type CardApproval, isEditable } from '../details/card-actions';
import { type CardContext, detailsRights, isOpenFor } from '../details/entry/card-context';
import type { DayStep } from '../details/entry-tools';

export function canMend(day: TimeCardDay, access: AccessTemplate): boolean {
  const rights = detailsRights(access);
  return rights.edit && isOpenFor(day, rights);
}

interface JudgedCard {
  approval: CardApproval;
  access: AccessTemplate;
  context: CardContext;
  /** Adds what is missing on a day. */
  mend(day: TimeCardDay): unknown;
}

/** A day that lacks a punch can’t be approved: first it is added. */
export function dayStep({ approval, access, context, mend }: JudgedCard, day: TimeCardDay): DayStep | undefined {
  const { TimeCardShiftDetails: entries, MissingPunchCount, ManagerApprovalStatus = 'NO_STATUS', IsTimeCardClosed } = day;
  if (MissingPunchCount > 0) return canMend(day, access) ? { text: 'vandrel.app.time.card.fix', take: () => mend(day) } : undefined;
  if (!approval.approver.mayApproveTime || IsTimeCardClosed || !entries.some(isEditable)) return undefined;
  if (ManagerApprovalStatus === 'NO_STATUS') return undefined;
  const isApproved = ManagerApprovalStatus === 'APPROVED';
  return {
    text: isApproved ? 'vandrel.app.time.card.menu.unapprove' : 'vandrel.app.time.card.menu.approve',
    isQuiet: isApproved,
    isOn: approval.ofDay.isOnFor(context, day),
    isWaiting: approval.isOn,
    take: () => approval.ofDay.run(context, day),
  };
}
