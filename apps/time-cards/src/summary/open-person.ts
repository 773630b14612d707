import { GlobalStateService } from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import { openFrom } from '@vandrel/framework/way-back';
import type { SummaryEmployee } from '@vandrel/time/operations';
import type { Key } from './texts/en';

const person = 'TAA_ADMIN_HUB_EE_DETAILS';

/** Whether time administration tells more of a person: their punches, their week, and what went wrong. */
export const hasPerson = () => inject(GlobalStateService).isAppAvailable(person);

export function openPerson({ UserID, FirstName, LastName, EmpIdentifier }: SummaryEmployee, hasTimeCardViewAccess: boolean) {
  const selectedEmployee = { userId: UserID, firstName: FirstName, lastName: LastName, employeeId: EmpIdentifier };
  const open = () => inject(GlobalStateService).setState({ app: person }, { selectedEmployee, hasTimeCardViewAccess });
  // Whoever stays has answered; any other failure is the page's to show.
  openFrom('vandrel.app.time.cards.title' satisfies Key, open).catch(() => undefined);
}
