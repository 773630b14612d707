import type { ReportArtifact } from '../data/records';
import { codeLoader } from './code-loader';

/** The forms are fetched once somebody needs them. */
const options = codeLoader(() => import('../options/open-options'));

/** With the options that it has run with before, or those of an entry of a set. Resolves with nothing where somebody has thought better of it. */
export const runReport = async (report: ReportArtifact, caids: readonly string[], presetId?: string) =>
  (await options())?.openOptions(report, caids, 'run', presetId);

/** Keeps the options with which a report runs in a set, and resolves with their id. */
export const chooseOptions = async (report: ReportArtifact, caids: readonly string[]): Promise<string | undefined> =>
  (await (await options())?.openOptions(report, caids, 'addToSet'))?.presetId;
