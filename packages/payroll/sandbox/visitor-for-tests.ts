import { createSandbox } from '@vandrel/sandbox';
import { clientAccessBookOf } from '@vandrel/sandbox/services/client-access';
import type {
  Answer,
  CheckChanges,
  PartChanges,
  PayComponentRecord,
  SaveChecksAnswer,
} from '../src/records/records';
import { isOpen, type KeptPayPeriod } from './pay-periods';

/** A new line with entered figures. `payComponentId` is one of the ids in `catalogue.ts`. */
export const enteredLine = (
  payComponentId: string,
  figures: Partial<PayComponentRecord>,
): PartChanges<PayComponentRecord> => ({
  id: null,
  correlationId: `line-${payComponentId}`,
  changes: { clientPayCompId: payComponentId, ...figures },
});

/** A new check with entered lines. */
export const enteredCheck = (
  correlationId: string,
  ...payComponents: PartChanges<PayComponentRecord>[]
): CheckChanges => ({ id: { correlationId }, changes: {}, payComponents });

/**
 * Sends requests to the payroll service as a user of a company, without the page's code. For
 * example: `ask('/payperiods')`.
 */
export function visitor(username: string, caid = 'A10071') {
  const sandbox = createSandbox(username);
  const { world } = sandbox;
  const company = world.company(caid)!;
  clientAccessBookOf(world).begin(company.displayId, world.sessions.get(username)!, {
    takesOver: false,
  });
  const ask = async <T = any>(
    path: string,
    body?: unknown,
  ): Promise<Answer<T> & { status: number }> => {
    const [address, query = ''] = path.split('?');
    const answer = await sandbox.fetch(
      `/payroll-rem${address}?cltacctnbrs=CA:${encodeURIComponent(company.displayId)}&${query}`,
      body === undefined ? {} : { method: 'POST', body: JSON.stringify(body) },
    );
    return { status: answer.status, ...(await answer.json()) };
  };
  const book = world.book('payroll', company);
  /** The payroll that is due next. */
  const payPeriod = book.payPeriods.find(isOpen)!;
  const saveChecks = (savedPayPeriod: KeptPayPeriod, pk: string, ...checks: CheckChanges[]) =>
    ask<SaveChecksAnswer>(`/checks/${savedPayPeriod.primaryId.entityKey}/save`, {
      payees: [{ pk, checks }],
    });
  return { sandbox, world, company, book, payPeriod, ask, saveChecks };
}
