import { noWorkersFoundId } from '@vandrel/company/codes';
import { placeService } from '@vandrel/company/places';
import type { PositionWorker } from '@vandrel/company/records';
import { lastNameFirst } from '@vandrel/core/person-name';
import { failureDataOf } from '@vandrel/framework/answers';
import { sortBy } from 'es-toolkit';

export interface Holder {
  id: string;
  name: string;
  /** The one that the company knows them by. */
  number: string;
}

/** None for a record that doesn't say who it is: a company has one name, a person has both, and each has a number. */
export function holderOf({ partyID: id, workerInfo }: PositionWorker): Holder | undefined {
  const { companyName, partyName, contractorId, employeeId } = workerInfo?.demographics ?? {};
  const hasName = Boolean(companyName || (partyName?.firstName && partyName.lastName));
  const number = contractorId ?? employeeId;
  return id && number && hasName
    ? { id, number, name: companyName || lastNameFirst(partyName!.lastName, partyName!.firstName) }
    : undefined;
}

/** A search that finds nobody fails with a code of its own: that is no failure. */
function emptyIfNobody(error: unknown): [] {
  const { errors = [] } = failureDataOf<{ errors: { code?: string }[] }>(error);
  if (errors[0]?.code !== noWorkersFoundId) throw error;
  return [];
}

/** Who works as that, by name. */
export async function holdersOf(caid: string, clientPositionId: string): Promise<Holder[]> {
  const workers = await placeService.positionWorkers({ caid, clientPositionId }).catch(emptyIfNobody);
  return sortBy(
    workers.flatMap((worker) => holderOf(worker) ?? []),
    ['name'],
  );
}
