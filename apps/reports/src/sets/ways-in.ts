import type { ReportArtifact } from '../data/records';
import { codeLoader } from '../parts/code-loader';
import type { ReportsStage } from '../stage/stage';

/** The dialogs are loaded when they are first needed. */
const loadDialogs = codeLoader(() => import('./set-dialog'));

export async function createSet(stage: ReportsStage) {
  const dialogs = await loadDialogs();
  dialogs?.createSet(stage);
}
export async function addToSet(stage: ReportsStage, report: ReportArtifact) {
  const dialogs = await loadDialogs();
  dialogs?.addToSet(stage, report);
}
/**
 * Adds a report to a set after asking for its options. A set can contain the same report several
 * times with different options.
 */
export async function addWithOptions(stage: ReportsStage, report: ReportArtifact) {
  const dialogs = await loadDialogs();
  await dialogs?.addWithOptions(stage, report);
}
