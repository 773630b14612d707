import type { WorkingCompany } from '@vandrel/company/identity';
import { tabStorage } from '@vandrel/framework/local-storage';

/** Older applications of the set-up read the company from the tab's storage. */
export function storeCompanyForOlderApps({ caid, cltAcctNbr }: WorkingCompany): void {
  tabStorage.set('caid', caid);
  tabStorage.set('cltAcctNbr', cltAcctNbr);
}
