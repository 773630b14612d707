import { done, idsAsStrings, record, textsInUserLanguage } from '@vandrel/framework/answers';
import { get, post, restService } from '@vandrel/framework/rest-service';
import { canSeeLastDigits, guarded, maskNumbers, rightsOrNone } from '@vandrel/framework/rights';
import { guardedFieldRights } from '@vandrel/people/codes';
import type { GladSubmission, ReportInputs, ReportSubmission } from './records';

/** Fired after runs have changed. Lists of runs load again. */
export const RUNS_CHANGED = 'vandrel.app.reporting.runs.changed';

const codes = { taxId: guardedFieldRights.taxId } as const;
/** Returns the strictest rights of several companies. */
async function rightsIn({ caids }: { caids: readonly string[] }) {
  const rights = await Promise.all(caids.map((caid) => rightsOrNone(caid, codes)));
  const withoutDigits = rights.find(({ taxId }) => !canSeeLastDigits(taxId));
  const withLastDigits = rights.find(({ taxId }) => taxId.isMasked);
  return withoutDigits ?? withLastDigits ?? rights[0] ?? rightsOrNone('', codes);
}

const calls = restService(
  'quon.reporting.remote.url',
  {
    inputs: record(
      get<ReportInputs>()('/reporting-rem/inputs/:renditionId?caid=:caids?&presetId=:presetId?', {
        retryCount: 1,
      }),
    ),
    // Both `submit` and `savePreset` store the options as the user's last choice. They accept
    // exactly the fields of the form, and answer 400 if a field is missing or unknown.
    submit: done(
      post<unknown, ReportSubmission>()(
        '/reporting-rem/submissions?requestId=:requestId&presetId=:presetId?',
        { tells: RUNS_CHANGED },
      ),
    ),
    submitGlad: done(
      post<unknown, GladSubmission>()('/reporting-rem/glad?requestId=:requestId', {
        tells: RUNS_CHANGED,
      }),
    ),
    /** Saves options for an entry of a set, and returns their id. */
    savePreset: record(
      post<string, ReportSubmission>()('/reporting-rem/presets?requestId=:requestId'),
      'presetId',
    ),
  },
  { ...textsInUserLanguage, ...idsAsStrings },
);
export const optionsService = guarded(calls, rightsIn, {
  inputs: { employees: { ssn: (number, { taxId }) => maskNumbers(number, taxId) } },
});
