import { addYears, today } from '@vandrel/core/day';
import { taxCenter } from '../shared/client';
import type { Penalty } from '../shared/records';
import { timed } from '../shared/timings';

export const loadNotices = (caid: string): Promise<readonly Penalty[]> =>
  timed('loadPenalties', caid, async () => {
    const penalties = await taxCenter.penalties({ caid, since: addYears(today(), -1) });
    // Some services send notices without an id.
    return penalties.map((penalty, index) => ({ ...penalty, id: penalty.id ?? `${index}` }));
  });
