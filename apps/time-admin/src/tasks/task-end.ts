import { isMissing } from '@vandrel/framework/errors';
import { TimeRefusal } from '@vandrel/time/account';
import { statusCodes } from '@vandrel/time/codes';

/** Why there is nothing to decide. */
export type TaskEnd = 'AccessDenied' | 'taskNoLongerValid' | 'wrongCompany' | 'notOffered';
const ends: Partial<Record<number, TaskEnd>> = {
  [statusCodes.ACCESS_DENIED]: 'AccessDenied',
  [statusCodes.INVALID_REQUEST]: 'taskNoLongerValid',
  [statusCodes.CUSTOMER_NOT_FOUND]: 'wrongCompany',
};

export function endIn(error: unknown): TaskEnd | undefined {
  if (isMissing(error)) return 'notOffered';
  return error instanceof TimeRefusal ? ends[error.statusCode] : undefined;
}
