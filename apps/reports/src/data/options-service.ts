import { done, inLanguage, record, textIds } from '@vandrel/framework/answers';
import { get, post, restService } from '@vandrel/framework/rest-service';
import type { GladSubmission, ReportInputs, ReportSubmission } from './records';

/** Whoever lists a report’s runs follows this. */
export const RUNS = 'vandrel.app.reporting.runs.changed';

/** What a report runs with. */
export const optionsService = restService(
  'quon.reporting.remote.url',
  {
    inputs: record(get<ReportInputs>()('/reporting-rem/inputs/:renditionId?caid=:caids?&presetId=:presetId?', { retryCount: 1 })),
    submit: done(post<unknown, ReportSubmission>()('/reporting-rem/submissions?requestId=:requestId&presetId=:presetId?', { tells: RUNS })),
    submitGlad: done(post<unknown, GladSubmission>()('/reporting-rem/glad?requestId=:requestId', { tells: RUNS })),
    /** Under which id a set finds them. */
    savePreset: record(post<string, ReportSubmission>()('/reporting-rem/presets?requestId=:requestId'), 'presetId'),
  },
  { ...inLanguage, ...textIds },
);
