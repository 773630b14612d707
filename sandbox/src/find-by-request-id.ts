import { type SandboxUserRequest, sandboxOnly } from './area';

/**
 * Finds the record that an earlier request with the same id has created. The page chooses these
 * ids. Real services may not store them, so this finds nothing if the request must be answered
 * without what only the sandbox has.
 */
export function findByRequestId<Stored>(
  { toJson }: SandboxUserRequest,
  requestId: string | undefined,
  records: readonly Stored[],
  requestIdOf: (record: Stored) => string | undefined,
): Stored | undefined {
  const hasRequestIds = toJson(sandboxOnly({ requestId })) !== '{}';
  if (requestId === undefined || !hasRequestIds) return undefined;
  return records.find((record) => requestIdOf(record) === requestId);
}
