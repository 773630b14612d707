import { GlobalStateService, workingCompany } from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import { poll } from '@vandrel/framework/poll';
import { toast } from '@vandrel/framework/toasts';
import { delay } from 'es-toolkit';
import { importStatuses, runningImportStatuses } from '../data/assessment-codes';
import type { ImportFile } from '../data/assessments';
import { imports } from './imports-service';
import type { Key } from './texts/en';

/** How often the status is checked, in milliseconds. */
const interval = 5000;
const oneHour = 60 * 60_000;

export const isRunning = ({ status }: Pick<ImportFile, 'status'>): boolean =>
  runningImportStatuses.includes(status);

const knownStatuses: readonly string[] = Object.values(importStatuses);
/**
 * Returns the status of a file. Services may use other words at the end: those that mean "done"
 * count as completed, and all others as an error.
 */
export function knownStatusOf({ status }: { status: string }): ImportFile['status'] {
  if (knownStatuses.includes(status)) return status as ImportFile['status'];
  return /^(posted|completed?|done|success(ful)?)$/i.test(status)
    ? importStatuses.completed
    : importStatuses.errorValidating;
}

/**
 * Returns the message about a finished file. Only posted rows count as complete. A checked file
 * still waits for the user, and a file with only errors adds nothing.
 */
export function importOutcomeTextOf(file: Pick<ImportFile, 'status' | 'validRecordCount'>): Key {
  const status = knownStatusOf(file);
  if (status === importStatuses.completed) return 'imports.complete';
  const canBePosted = status === importStatuses.pendingApproval && file.validRecordCount > 0;
  return canBePosted ? 'imports.checked' : 'imports.hasErrors';
}

/** The files that are being checked or posted, so that each has only one series of requests. */
const followedFiles = new Map<string, Promise<ImportFile>>();

/**
 * Resolves once the service has checked or posted the file. Users who have left the wizard get a
 * message, too.
 */
export function followImport(caid: string, importId: number): Promise<ImportFile> {
  const id = `${caid} ${importId}`;
  const running = followedFiles.get(id);
  if (running) return running;
  const following = waitUntilDone(caid, importId).finally(() => followedFiles.delete(id));
  followedFiles.set(id, following);
  return following;
}

async function waitUntilDone(caid: string, importId: number) {
  await delay(interval);
  const done = await poll(() => imports.status(caid, importId), {
    until: (file) => !isRunning(file),
    delays: [interval],
    maxDuration: oneHour,
  });
  const company = workingCompany(inject(GlobalStateService).getState());
  if (company?.caid === caid) void toast(importOutcomeTextOf(done));
  return done;
}
