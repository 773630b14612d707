import type { Day } from '@vandrel/core/day';
import { openDrawer } from '@vandrel/framework/drawers';
import type { TimeAccount } from '@vandrel/time/account';
import type { TimePreference } from '@vandrel/time/records';
import type { DayOfRange, MissingPunchEntry, TimeCardShift } from '@vandrel/time/time-cards';
import { type DayPermissions, permissionsFor } from './permissions';
import { type ApprovalButtonFacts, timeCardAnalytics } from './time-card-analytics';
import type { ShownCard, TimeCardController } from './time-card-controller';

export interface TimeCardDrawerContext {
  account: TimeAccount;
  displayDate: Day;
  preference: TimePreference;
  /** Returns the current data of the card, because another drawer may have changed it. */
  current(): DayPermissions & { day: DayOfRange };
  /** Rejects if the service refuses or fails. So does `approveTheShifts`. */
  addMissingPunches(entries: MissingPunchEntry[]): Promise<void>;
  approveTheShifts(
    shifts: readonly TimeCardShift[],
    options: { isApproved: boolean },
  ): Promise<void>;
  reloadCurrentTimeCard(): Promise<void>;
}

/** Returns the state of the approval button, for analytics. */
export const approvalButtonFactsOf = (
  { day, isOpen, canApprove }: DayPermissions & { day: DayOfRange },
  preference: TimePreference,
): ApprovalButtonFacts => ({
  isApproved: day.state === 'approved',
  disabled: !canApprove,
  isAllowed: preference.TimeCardApprovalsEnabled === true && isOpen,
});

export function openDay(day: DayOfRange, shownCard: ShownCard, controller: TimeCardController) {
  const current = () => {
    const card = controller.shownCard ?? shownCard;
    const currentDay = card.range.days.find((one) => one.day === day.day) ?? day;
    return { day: currentDay, ...permissionsFor(currentDay, card) };
  };
  timeCardAnalytics.openDay(day.shifts, approvalButtonFactsOf(current(), shownCard.preference));
  openDrawer('vandrel.app.time.employee.drawers.TimeCardDrawer', {
    account: controller.account,
    displayDate: day.day,
    preference: shownCard.preference,
    current,
    addMissingPunches: controller.addMissingPunch,
    approveTheShifts: controller.approveShifts,
    reloadCurrentTimeCard: controller.reload,
  });
}
