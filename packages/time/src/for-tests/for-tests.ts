import { ClientSelectionItem } from '@vandrel/framework/global-state';
import { provide } from '@vandrel/framework/injector';
import { UserInfoHelper } from '@vandrel/framework/user';
import { createSandbox } from '@vandrel/sandbox';
import { platformGroup } from '@vandrel/sandbox/services/landing';
import { vi } from 'vitest';
import { TimeCacheService } from '../cache/cache';

/** Until the test ends, the page's requests are this user's, and the sample services answer them. */
export function signIn(username: string, caid = 'A10071') {
  const sandbox = createSandbox(username);
  const { world } = sandbox;
  const companyOf = (id: string) => new ClientSelectionItem(platformGroup(world.company(id)!, []));
  const user = world.users.find((one) => one.username === username)!;
  UserInfoHelper.helper = new UserInfoHelper({ ...user, clients: user.caids.map(companyOf), applications: {} } as never);
  vi.stubGlobal('jspVars', { isExternalUser: user.kind !== 'staff' });
  const fetch = vi.fn<typeof globalThis.fetch>((address, init) => sandbox.fetch(address, init));
  vi.stubGlobal('fetch', fetch);
  // Else a test would find what the one before it has read.
  provide(TimeCacheService, new TimeCacheService({ get: async () => undefined, set: async () => {} }));
  return { ...sandbox, fetch, user, company: companyOf(caid), companyOf };
}
