import type { ReportArtifact } from '../data/records';
import { codeLoader } from './code-loader';

/** The options dialog is loaded when it is first needed. */
const options = codeLoader(() => import('../options/open-options'));

/**
 * Runs a report after asking for its options. They begin with those of the last run, or of an entry
 * in a set. Resolves with `undefined` if the user cancels.
 */
export const runReport = async (
  report: ReportArtifact,
  caids: readonly string[],
  presetId?: string,
) => (await options())?.openOptions(report, caids, 'run', presetId);

/**
 * Asks for the options with which a report runs in a set, and saves them. Resolves with their id.
 */
export const chooseOptions = async (
  report: ReportArtifact,
  caids: readonly string[],
): Promise<string | undefined> =>
  (await (await options())?.openOptions(report, caids, 'addToSet'))?.presetId;
