import { poll } from '@vandrel/framework/poll';
import { rels } from '../shared/codes';
import type { Allocation } from '../shared/contribution-records';
import { ask } from '../shared/remote';

/** In milliseconds. */
const delays = [1000, 1000, 2000, 3000];

/**
 * Returns the allocation with the amount for each employee. The service needs some seconds to
 * calculate it.
 */
export async function awaitAllocation(
  allocation: Allocation,
  signal?: AbortSignal,
): Promise<Allocation> {
  const isCreated = (one: Allocation) => one.isCreated === true;
  if (isCreated(allocation)) return allocation;
  const loadAgain = () => ask.record<Allocation>(allocation, rels.allocation);
  return poll(loadAgain, { until: isCreated, delays, signal });
}
