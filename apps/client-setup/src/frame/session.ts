import type { WorkingCompany } from '@vandrel/company/identity';
import { tabStorage } from '@vandrel/framework/local-storage';

/** Older applications of the set-up read here whose it is. */
export function storeCompanyForOlderApps({ caid, cltAcctNbr }: WorkingCompany): void {
  tabStorage.set('caid', caid);
  tabStorage.set('cltAcctNbr', cltAcctNbr);
}
