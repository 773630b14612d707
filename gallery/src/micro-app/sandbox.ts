import type { Adapter, DataResponse } from '@vandrel/core/data';
import { delay } from 'es-toolkit';
import type { Contact } from './remote';

/**
 * Returns a service in memory for one worker. The first request with each method in `failing`
 * fails.
 */
export function createSandbox(failing: readonly string[]): Adapter {
  let contact: Contact = { name: 'Nadia Finch', relation: 'partner', phone: '3125550148' };
  const methodsToFail = new Set(failing);
  const answer = (status: number, data: unknown = null): DataResponse => ({
    status,
    data,
    meta: { headers: {} },
  });
  return async ({ method, url, body }) => {
    await delay(50);
    const hasToFail = methodsToFail.delete(method!);
    if (hasToFail) return answer(503);
    if (method === 'POST' && url.endsWith('/test-messages'))
      return answer(202, { time: new Date().toISOString() });
    if (method === 'PUT') contact = body as Contact;
    return answer(200, contact);
  };
}
