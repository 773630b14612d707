import { UserInfoHelper } from '@vandrel/framework/user';

/** By which payroll knows a company. */
export const accountNumberOf = (caid: string): string => UserInfoHelper.helper.getClientByCaid(caid)?.displayId ?? '';
export const caidOf = (accountNumber: string): string => UserInfoHelper.helper.getClientByDisplayId(accountNumber)?.caid ?? '';
