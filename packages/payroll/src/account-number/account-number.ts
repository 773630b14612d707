import { UserInfoHelper } from '@vandrel/framework/user';

export const accountNumberOf = (caid: string): string =>
  UserInfoHelper.helper.getClientByCaid(caid)?.displayId ?? '';
export const caidOf = (accountNumber: string): string =>
  UserInfoHelper.helper.getClientByDisplayId(accountNumber)?.caid ?? '';
