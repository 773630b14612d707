import { ClientSelectionItem } from '@vandrel/framework/global-state';
import { provide } from '@vandrel/framework/injector';
import { signInToSandbox as openPage } from '@vandrel/sandbox/for-tests';
import { platformGroup } from '@vandrel/sandbox/services/landing';
import { TimeCacheService } from '../cache/cache';

/** Signs a user in to one company until the test ends. */
export function signIn(username: string, caid = 'A10071') {
  const page = openPage(username);
  const companyOf = (id: string) =>
    new ClientSelectionItem(platformGroup(page.world, page.world.company(id)!, []));
  // An empty cache, so that a test doesn't find data of the test before.
  provide(
    TimeCacheService,
    new TimeCacheService({ get: async () => undefined, set: async () => {} }),
  );
  return { ...page, company: companyOf(caid), companyOf };
}
