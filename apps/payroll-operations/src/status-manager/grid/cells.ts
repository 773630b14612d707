import { dayOf } from '@vandrel/core/day';
import { lastNameFirst } from '@vandrel/core/person-name';
import { translator } from '@vandrel/framework/locale';
import { choiceText, holdReasons, statuses } from '../choices';
import type { PayrollInfo, StaffPerson } from '../records';
import type { Key } from '../texts/en';

/** The user id for holds that were set by the system, not by a person. */
const systemUser = 1188120;
const textOf = translator<Key>();

export const nameOf = ({ lastName, firstName, middleInitial }: StaffPerson = {}) =>
  lastNameFirst(lastName, firstName, middleInitial);
export const holdSetByText = ({ hold }: PayrollInfo) =>
  Number(hold?.setBy?.id) === systemUser ? textOf('psm.system') : nameOf(hold?.setBy);
export const holdSetDay = ({ hold }: PayrollInfo) => dayOf(hold?.setDate);

export const holdReasonText = ({ hold }: PayrollInfo) =>
  choiceText(holdReasons, hold?.type?.id, textOf);
export const payrollStatusText = ({ payPeriodStatus }: Pick<PayrollInfo, 'payPeriodStatus'>) =>
  choiceText(statuses, payPeriodStatus?.id, textOf);

/** Returns for example "W-Albany-0007". */
export const branchOf = ({ serviceLocation: place }: PayrollInfo) =>
  [place?.cluster?.toUpperCase(), place?.branchName, place?.branchNumber?.padStart(4, '0')]
    .filter(Boolean)
    .join('-');

/** Returns for example "0071 4482". */
export const accountNumberText = (number = '') => number.replace(/^(.{4})(.{4})$/, '$1 $2');
