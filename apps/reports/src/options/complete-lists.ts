import { inject } from '@vandrel/framework/injector';
import { UserPreferencesService } from '@vandrel/framework/preferences';
import { isEqual, mapValues, pickBy } from 'es-toolkit';
import { firstValueFrom } from 'rxjs';
import { allEntriesId } from '../data/codes';
import type { ReportInputs, ReportSubmission } from '../data/records';
import type { FilledForm } from './submission';

/** The number of ids that were sent for each completely selected list, by the name of the option. */
type CompleteLists = Readonly<Record<string, number>>;

const preferenceKey = (savedOptionsId: string) => `reports.completeLists.${savedOptionsId}`;
const rememberedListsOf = (savedOptionsId: string): Promise<CompleteLists> =>
  firstValueFrom(inject(UserPreferencesService).get(preferenceKey(savedOptionsId), {}));

/**
 * Remembers which lists were completely selected. The service only stores the ids, so entries that
 * are added later would be missing in the next run. `savedOptionsId` is the id of the report, or of
 * its options in a set.
 */
export async function rememberCompleteLists(
  savedOptionsId: string,
  filled: FilledForm,
  submission: ReportSubmission,
): Promise<void> {
  const complete = pickBy({ ...filled }, (value) => isEqual(value, [allEntriesId]));
  const counts = mapValues(complete, (_, option) => {
    const sentIds = submission[option] as readonly string[];
    return sentIds.length;
  });
  const isRemembered = isEqual(counts, await rememberedListsOf(savedOptionsId));
  if (!isRemembered)
    await inject(UserPreferencesService).set(preferenceKey(savedOptionsId), counts);
}

/** Returns the saved inputs, in which all entries are selected again in lists that were complete. */
export async function withCompleteLists(
  inputs: ReportInputs,
  savedOptionsId: string,
): Promise<ReportInputs> {
  const counts = await rememberedListsOf(savedOptionsId);
  const complete = Object.entries(counts).flatMap(([option, count]) => {
    const saved = inputs[`${option}Value`];
    // With another number of entries, the options were saved elsewhere since.
    const isAsSent = Array.isArray(saved) && saved.length === count;
    return isAsSent ? [[`${option}Value`, [allEntriesId]]] : [];
  });
  return { ...inputs, ...Object.fromEntries(complete) };
}
