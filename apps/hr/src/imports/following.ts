import { GlobalStateService, workingCompany } from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import { poll } from '@vandrel/framework/poll';
import { toast } from '@vandrel/framework/toasts';
import { delay } from 'es-toolkit';
import { importStatuses, runningImportStatuses } from '../data/assessment-codes';
import type { ImportFile } from '../data/assessments';
import { imports } from './imports-service';
import type { Key } from './texts/en';

const interval = 5000;
const longest = 60 * 60_000;

export const isRunning = ({ status }: Pick<ImportFile, 'status'>): boolean =>
  runningImportStatuses.includes(status);

const known: readonly string[] = Object.values(importStatuses);
/**
 * Returns the status of a file. Services may use other words at the end: those that mean "done"
 * count as completed, and all others as an error.
 */
export function stateOf({ status }: { status: string }): ImportFile['status'] {
  if (known.includes(status)) return status as ImportFile['status'];
  return /^(posted|completed?|done|success(ful)?)$/i.test(status)
    ? importStatuses.completed
    : importStatuses.errorValidating;
}

/**
 * Returns the message about a finished file. Only posted rows count as complete. A checked file
 * still waits for the user, and a file with only errors adds nothing.
 */
export function importOutcomeTextOf(file: Pick<ImportFile, 'status' | 'validRecordCount'>): Key {
  const state = stateOf(file);
  if (state === importStatuses.completed) return 'imports.complete';
  return state === importStatuses.pendingApproval && file.validRecordCount > 0
    ? 'imports.checked'
    : 'imports.hasErrors';
}

const followed = new Map<string, Promise<ImportFile>>();

/**
 * Resolves once the service has checked or posted the file. Users who have left the wizard get a
 * message, too.
 */
export function followImport(caid: string, importId: number): Promise<ImportFile> {
  const id = `${caid} ${importId}`;
  const known = followed.get(id);
  if (known) return known;
  const following = untilDone(caid, importId).finally(() => followed.delete(id));
  followed.set(id, following);
  return following;
}

async function untilDone(caid: string, importId: number) {
  await delay(interval);
  const done = await poll(() => imports.status(caid, importId), {
    until: (one) => !isRunning(one),
    delays: [interval],
    longest,
  });
  if (workingCompany(inject(GlobalStateService).getState())?.caid === caid)
    void toast(importOutcomeTextOf(done));
  return done;
}
