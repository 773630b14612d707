import { type AskedByUser, ours } from './area';

/** What has been stored under the id that the page has chosen for it. Not every service knows such ids. */
export function sentBefore<Kept>(
  { write }: AskedByUser,
  requestId: string | undefined,
  kept: readonly Kept[],
  idOf: (one: Kept) => string | undefined,
): Kept | undefined {
  const isKnown = requestId !== undefined && write(ours({ requestId })) !== '{}';
  return isKnown ? kept.find((one) => idOf(one) === requestId) : undefined;
}
