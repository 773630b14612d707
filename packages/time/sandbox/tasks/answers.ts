import type { Company, Person } from '@vandrel/sandbox/world';
import { statusCodes } from '../../src/codes/codes';
import { type RequestContext, refuse } from '../handlers';
import { bookForAdmin } from '../people/administrators';

/** It has been decided meanwhile, or taken back. */
export const refuseAsDecided = (): never => refuse(statusCodes.INVALID_REQUEST);

/** By which time knows a company: "A10071" is 10071. */
export const customerIdOf = ({ caid }: Company): number => Number(caid.slice(1));
/** Screens that don't open a task from its list know only the present company: they name none. */
export function mustBeOwnCompany(who: RequestContext, customerId: number): void {
  if (customerId !== 0 && customerId !== customerIdOf(bookForAdmin(who).company)) refuse(statusCodes.CUSTOMER_NOT_FOUND);
}

export const nameAndNumberOf = (person: Person) => ({
  EmployeeName: `${person.lastName}, ${person.firstName}`,
  EmployeeId: person.employeeNumber,
});
