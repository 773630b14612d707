import type { Company, Person } from '@vandrel/sandbox/world';
import { serviceStatusCodes } from '../../src/codes/codes';
import { type RequestContext, refuse } from '../handlers';
import { bookForAdmin } from '../people/administrators';

/** The task has already been decided or withdrawn. */
export const refuseAsDecided = (): never => refuse(serviceStatusCodes.INVALID_REQUEST);

/** The time service's id of a company: "A10071" becomes 10071. */
export const customerIdOf = ({ caid }: Company): number => Number(caid.slice(1));
/**
 * Refuses tasks of other companies. An id of 0 is allowed, as screens that don't open the task from
 * its list only know the current company.
 */
export function mustBeOwnCompany(context: RequestContext, customerId: number): void {
  if (customerId !== 0 && customerId !== customerIdOf(bookForAdmin(context).company))
    refuse(serviceStatusCodes.CUSTOMER_NOT_FOUND);
}

export const nameAndNumberOf = (person: Person) => ({
  EmployeeName: `${person.lastName}, ${person.firstName}`,
  EmployeeId: person.employeeNumber,
});
