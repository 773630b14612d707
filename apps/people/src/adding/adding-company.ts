import { DataError } from '@vandrel/framework/errors';
import type { ClientSelectionItem } from '@vandrel/framework/global-state';
import { UserInfoHelper } from '@vandrel/framework/user';
import type { AddWorkerDrawerContext } from '@vandrel/people/adding';

export interface AddingCompany {
  caid: string;
  displayId: string;
  displayName?: string;
}

/** Returns the company to which the person is added. Callers may know only one of its ids. */
export function addingCompanyOf(
  { ssoCaid, clientId }: Pick<AddWorkerDrawerContext, 'ssoCaid' | 'clientId'>,
  currentCompany: ClientSelectionItem | undefined,
): AddingCompany {
  const knownCompanies = [currentCompany, ...UserInfoHelper.helper.getKnownClients()];
  const company = knownCompanies.find((one) =>
    ssoCaid ? one?.caid === ssoCaid : one?.displayId === clientId,
  );
  if (company) return company;
  if (!ssoCaid) throw new DataError('The company to which the person is added is not known.');
  return { caid: ssoCaid, displayId: clientId };
}
