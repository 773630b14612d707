import { lastNameFirst } from '@vandrel/core/person-name';
import type { WorkerWithoutCode } from '../shared/records';

export const nameOf = ({ demographic, employeeId, workerSOCCode }: WorkerWithoutCode): string =>
  lastNameFirst(demographic.displayLastName, demographic.displayFirstName) ||
  employeeId ||
  workerSOCCode.workerId;
/** Returns the key of a row. A worker who is registered in two states has two rows. */
export const keyOf = ({ employeeId, workerSOCCode }: WorkerWithoutCode): string =>
  Object.values({ employeeId, ...workerSOCCode }).join('/');
