import { answers } from '@vandrel/framework/answers';
import { get, post, restService } from '@vandrel/framework/rest-service';
import type { GladSubmission, ReportInputs, ReportSubmission } from './records';

/** Whoever lists a report’s runs follows this. */
export const RUNS = 'vandrel.app.reporting.runs.changed';

/** What a report runs with. */
export const optionsService = restService(
  'quon.reporting.remote.url',
  {
    inputs: get<ReportInputs>()('/reporting-rem/inputs/:renditionId?caid=:caids?&presetId=:presetId?', { retryCount: 1 }),
    submit: post<{ id?: string }, ReportSubmission>()('/reporting-rem/submissions?requestId=:requestId&presetId=:presetId?', {
      tells: RUNS,
    }),
    savePreset: post<{ presetId?: string }, ReportSubmission>()('/reporting-rem/presets?requestId=:requestId'),
    submitGlad: post<{ id?: string }, GladSubmission>()('/reporting-rem/glad?requestId=:requestId', { tells: RUNS }),
  },
  answers,
);
