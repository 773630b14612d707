import { type SandboxUserRequest, sandboxOnly } from './area';

/**
 * What has been stored under the id that the page has chosen for it. Not every service knows such
 * ids.
 */
export function findByRequestId<Kept>(
  { toJson }: SandboxUserRequest,
  requestId: string | undefined,
  kept: readonly Kept[],
  idOf: (one: Kept) => string | undefined,
): Kept | undefined {
  const isKnown = requestId !== undefined && toJson(sandboxOnly({ requestId })) !== '{}';
  return isKnown ? kept.find((one) => idOf(one) === requestId) : undefined;
}
