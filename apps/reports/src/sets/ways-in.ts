import type { ReportArtifact } from '../data/records';
import { codeLoader } from '../parts/code-loader';
import type { ReportsStage } from '../stage/stage';

/** The dialogs are loaded when they are first needed. */
const dialogs = codeLoader(() => import('./set-dialog'));

export const createSet = async (stage: ReportsStage) => (await dialogs())?.createSet(stage);
export const addToSet = async (stage: ReportsStage, report: ReportArtifact) =>
  (await dialogs())?.addToSet(stage, report);
/**
 * Adds a report to a set after asking for its options. A set can contain the same report several
 * times with different options.
 */
export const addWithOptions = async (stage: ReportsStage, report: ReportArtifact) =>
  (await dialogs())?.addWithOptions(stage, report);
