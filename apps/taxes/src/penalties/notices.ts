import { dayOf } from '@vandrel/core/day';
import { criticalTransaction, measured } from '@vandrel/framework/measured';
import { subYears } from 'date-fns';
import { taxCenter } from '../shared/client';
import type { Penalty } from '../shared/records';

const loading = 'Tax Center: Load Penalty Data';

/** Those of a year. */
export const noticesOf = (caid: string): Promise<readonly Penalty[]> =>
  measured(loading, { criticalTransaction: criticalTransaction(loading) }, async () => {
    const { content } = await taxCenter.penalties({ caid, since: dayOf(subYears(new Date(), 1)) });
    return content?.penalties ?? [];
  });
