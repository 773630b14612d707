import type { WorkingCompany } from '@vandrel/company/identity';
import { logAndSwallow } from '@vandrel/framework/errors';
import { quon } from '@vandrel/quon/quon';

/** Older applications of the set-up read here whose it is. */
export function keepCompany({ caid, cltAcctNbr }: WorkingCompany): void {
  const { sessionStore } = quon.stores;
  void Promise.all([sessionStore.set('caid', caid), sessionStore.set('cltAcctNbr', cltAcctNbr)]).catch(
    logAndSwallow('Other applications don’t know the company.'),
  );
}
