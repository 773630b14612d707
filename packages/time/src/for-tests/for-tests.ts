import { ClientSelectionItem } from '@vandrel/framework/global-state';
import { provide } from '@vandrel/framework/injector';
import { signInToSandbox as openPage } from '@vandrel/sandbox/for-tests';
import { platformGroup } from '@vandrel/sandbox/services/landing';
import { TimeCacheService } from '../cache/cache';

/** Until the test ends, the page is this user's, at work for one company. */
export function signIn(username: string, caid = 'A10071') {
  const page = openPage(username);
  const companyOf = (id: string) => new ClientSelectionItem(platformGroup(page.world, page.world.company(id)!, []));
  // Else a test would find what the one before it has read.
  provide(TimeCacheService, new TimeCacheService({ get: async () => undefined, set: async () => {} }));
  return { ...page, company: companyOf(caid), companyOf };
}
