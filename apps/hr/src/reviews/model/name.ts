import { standardFormatName } from '@vandrel/core/person-name';

/** The name of an employee in lists, or their number if they have no name. */
export const nameOf = ({
  firstName,
  lastName,
  employeeId,
}: {
  firstName?: string;
  lastName?: string;
  employeeId?: string;
}): string => standardFormatName(firstName, lastName) || (employeeId ?? '–');
