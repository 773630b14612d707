import { addYears, today } from '@vandrel/core/day';
import { criticalTransaction, measured } from '@vandrel/framework/measured';
import { taxCenter } from '../shared/client';
import type { Penalty } from '../shared/records';

const loading = 'Tax Center: Load Penalty Data';

/** Those of a year. */
export const noticesOf = (caid: string): Promise<readonly Penalty[]> =>
  measured(loading, { criticalTransaction: criticalTransaction(loading) }, async () => {
    const penalties = await taxCenter.penalties({ caid, since: addYears(today(), -1) });
    // Not every service names them.
    return penalties.map((one, at) => ({ ...one, id: one.id ?? `${at}` }));
  });
