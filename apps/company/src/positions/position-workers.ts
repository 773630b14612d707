import { noWorkersFoundId } from '@vandrel/company/codes';
import { placeService } from '@vandrel/company/places';
import type { PositionWorker } from '@vandrel/company/records';
import { lastNameFirst } from '@vandrel/core/person-name';
import { failureDataOf } from '@vandrel/framework/answers';
import { sortBy } from 'es-toolkit';

export interface Holder {
  id: string;
  name: string;
  /** The employee or contractor number that the company uses. */
  number: string;
}

/**
 * Returns undefined if the record is incomplete. A company needs a name, a person needs a first and
 * a last name, and both need a number.
 */
export function holderOf({ partyID: id, workerInfo }: PositionWorker): Holder | undefined {
  const { companyName, partyName, contractorId, employeeId } = workerInfo?.demographics ?? {};
  const number = contractorId ?? employeeId;
  if (!id || !number) return undefined;
  if (companyName) return { id, number, name: companyName };
  const { firstName, lastName } = partyName ?? {};
  return firstName && lastName
    ? { id, number, name: lastNameFirst(lastName, firstName) }
    : undefined;
}

/**
 * If the search finds no one, the service returns an error with this code. It counts as an empty
 * result.
 */
function emptyIfNobody(error: unknown): [] {
  const { errors = [] } = failureDataOf<{ errors: { code?: string }[] }>(error);
  if (errors[0]?.code !== noWorkersFoundId) throw error;
  return [];
}

/** Returns the people who have this position, sorted by name. */
export async function loadHolders(caid: string, clientPositionId: string): Promise<Holder[]> {
  const workers = await placeService
    .positionWorkers({ caid, clientPositionId })
    .catch(emptyIfNobody);
  const holders = workers.flatMap((worker) => holderOf(worker) ?? []);
  return sortBy(holders, ['name']);
}
