import type { ReportArtifact } from '../data/records';
import { codeLoader } from './code-loader';

/** The options dialog is loaded when it is first needed. */
const loadOptionsDialog = codeLoader(() => import('../options/open-options'));

/**
 * Runs a report after asking for its options. They begin with those of the last run, or of an entry
 * in a set. Resolves with `undefined` if the user cancels.
 */
export async function runReport(
  report: ReportArtifact,
  caids: readonly string[],
  presetId?: string,
) {
  const dialog = await loadOptionsDialog();
  return dialog?.openOptions({ report, caids, mode: 'run', presetId });
}

/**
 * Asks for the options with which a report runs in a set, and saves them. Resolves with their id.
 */
export async function chooseOptions(
  report: ReportArtifact,
  caids: readonly string[],
): Promise<string | undefined> {
  const dialog = await loadOptionsDialog();
  const outcome = await dialog?.openOptions({ report, caids, mode: 'addToSet' });
  return outcome?.presetId;
}
