import type { ReportArtifact } from '../data/records';
import { codeLoader } from '../parts/code-loader';
import type { ReportsStage } from '../stage/stage';

/** The dialogs are fetched once somebody needs them. */
const dialogs = codeLoader(() => import('./set-dialog'));

export const createSet = async (stage: ReportsStage) => (await dialogs())?.createSet(stage);
export const addToSet = async (stage: ReportsStage, report: ReportArtifact) => (await dialogs())?.addToSet(stage, report);
/** The same report may be in a set several times, each with options of its own. */
export const addWithOptions = async (stage: ReportsStage, report: ReportArtifact) => (await dialogs())?.addWithOptions(stage, report);
