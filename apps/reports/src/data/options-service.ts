import { done, idsAsStrings, inLanguage, record } from '@vandrel/framework/answers';
import { get, post, restService } from '@vandrel/framework/rest-service';
import { canSeeLastDigits, guarded, maskNumbers, rightsOrNone } from '@vandrel/framework/rights';
import { guardedFieldRights } from '@vandrel/people/codes';
import type { GladSubmission, ReportInputs, ReportSubmission } from './records';

/** Whoever lists a report’s runs follows this. */
export const RUNS_CHANGED = 'vandrel.app.reporting.runs.changed';

const codes = { taxId: guardedFieldRights.taxId } as const;
/** Of several companies, the strictest. */
async function rightsIn({ caids }: { caids: readonly string[] }) {
  const all = await Promise.all(caids.map((caid) => rightsOrNone(caid, codes)));
  return all.find(({ taxId }) => !canSeeLastDigits(taxId)) ?? all.find(({ taxId }) => taxId.isMasked) ?? all[0] ?? rightsOrNone('', codes);
}

const calls = restService(
  'quon.reporting.remote.url',
  {
    inputs: record(get<ReportInputs>()('/reporting-rem/inputs/:renditionId?caid=:caids?&presetId=:presetId?', { retryCount: 1 })),
    // This and `savePreset` also keep what the user has chosen last. They take just the fields of the form: others, or too few, are a 400.
    submit: done(
      post<unknown, ReportSubmission>()('/reporting-rem/submissions?requestId=:requestId&presetId=:presetId?', { tells: RUNS_CHANGED }),
    ),
    submitGlad: done(post<unknown, GladSubmission>()('/reporting-rem/glad?requestId=:requestId', { tells: RUNS_CHANGED })),
    /** Under which id a set finds them. */
    savePreset: record(post<string, ReportSubmission>()('/reporting-rem/presets?requestId=:requestId'), 'presetId'),
  },
  { ...inLanguage, ...idsAsStrings },
);
/** What a report runs with. */
export const optionsService = guarded(calls, rightsIn, {
  inputs: { employees: { ssn: (number, { taxId }) => maskNumbers(number, taxId) } },
});
