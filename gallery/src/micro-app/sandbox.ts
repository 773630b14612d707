import type { Adapter, DataResponse } from '@vandrel/core/data';
import { delay } from 'es-toolkit';
import type { Contact } from './remote';

/** The service that the application asks, in memory. It can be told to fail the next requests. */
export function createSandbox() {
  let contact: Contact = { name: 'Nadia Finch', relation: 'partner', phone: '3125550148' };
  const sandbox = {
    failures: 0,
    get contact() {
      return contact;
    },
    adapter: (async ({ method, url, body }) => {
      await delay(50);
      const answer = (status: number, data: unknown = null): DataResponse => ({ status, data, meta: { headers: {} } });
      if (sandbox.failures > 0) {
        sandbox.failures -= 1;
        return answer(503);
      }
      if (method === 'POST' && url.endsWith('/test-messages')) return answer(202, { time: new Date().toISOString() });
      if (method === 'PUT') contact = body as Contact;
      return answer(200, contact);
    }) satisfies Adapter,
  };
  return sandbox;
}
