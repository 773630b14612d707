import { createSandbox } from '@vandrel/sandbox';
import { clientAccessOf } from '@vandrel/sandbox/services/client-access';
import type { Answer } from '../src/records/records';

/**
 * Sends requests to the payroll service as a user of a company, without the page's code. For
 * example: `ask('/payperiods')`.
 */
export function visitor(username: string, caid = 'A10071') {
  const sandbox = createSandbox(username);
  const { world } = sandbox;
  const company = world.company(caid)!;
  clientAccessOf(world).begin(company.displayId, world.sessions.get(username)!, false);
  const ask = async <T = any>(
    path: string,
    body?: unknown,
  ): Promise<Answer<T> & { status: number }> => {
    const [address, query = ''] = path.split('?');
    const answer = await sandbox.fetch(
      `/payroll-rem${address}?cltacctnbrs=CA:${encodeURIComponent(company.displayId)}&${query}`,
      {
        ...(body !== undefined && { method: 'POST', body: JSON.stringify(body) }),
      },
    );
    return { status: answer.status, ...(await answer.json()) };
  };
  return { sandbox, world, company, book: world.book('payroll', company), ask };
}
