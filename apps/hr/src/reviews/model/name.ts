import { standardFormatName } from '@vandrel/core/person-name';

/** By which a list tells people apart: whoever has no name by their number. */
export const nameOf = ({ firstName, lastName, employeeId }: { firstName?: string; lastName?: string; employeeId?: string }): string =>
  standardFormatName(firstName, lastName) || (employeeId ?? '–');
