import { forUser, type Routes, refuse, type SandboxUserRequest } from '@vandrel/sandbox/area';
import { findByRequestId } from '@vandrel/sandbox/find-by-request-id';
import { isPlainObject, mapKeys, pickBy } from 'es-toolkit';
import type { GladSubmission, ReportInputs, ReportSubmission } from '../src/data/records';
import { clientOf, reportInputsOf } from './choices';
import { type Report, reportsOf } from './library';
import { lastChoicesOf, ownRunsOf, type Preset, presetsOf, startRun } from './own-runs';
import { isInSets } from './sets';
import { faultyFieldIn, runRequestRulesByReport } from './submission-rules';

const gladRenditionId = 'GLAD';

const reportIn = (asked: SandboxUserRequest, id: string | undefined): Report | undefined =>
  asked.companies
    .flatMap((company) => reportsOf(asked, company))
    .find((report) => report.id === id);
const refuseFor = (name: string) =>
  refuse(400, { reason: `"${name}" is missing, is none of this report’s, or has no such value.` });
const lastChoiceKeyOf = ({ user }: SandboxUserRequest, renditionId: string | undefined) =>
  `${user.guid} ${renditionId}`;

/** Returns the saved options that the form still offers. */
function savedInputsOf(
  options: ReportSubmission | undefined,
  inputs: ReportInputs,
  now: number,
): Partial<ReportInputs> {
  if (!options) return {};
  const rules = runRequestRulesByReport[inputs.renditionId]?.options ?? {};
  const { layoutId, ...others } = pickBy(
    options,
    (value, name) => rules[name]?.isValid(value, { inputs, now }) ?? false,
  );
  const clients = options.clients.filter(({ caid }) =>
    inputs.clients.some((client) => client.caid === caid),
  );
  // Staff may have opened another client since. Even the saved name can be about the former one, so
  // nothing is kept.
  if (clients.length === 0) return {};
  return {
    ...mapKeys(others, (_, name) => `${name}Value`),
    ...(options.reportName.trim() && { reportNameValue: options.reportName }),
    clientsValue: clients,
    ...(layoutId !== undefined && { layoutId: `${layoutId}` }),
  };
}

/** Returns the submission of a request after checking it. */
function submissionIn(asked: SandboxUserRequest): ReportSubmission {
  const { body, world } = asked;
  if (!isPlainObject(body)) return refuse(400, { reason: 'A submission is a record.' });
  const submission = body as unknown as ReportSubmission;
  const report =
    runRequestRulesByReport[`${submission.renditionId}`] && reportIn(asked, submission.renditionId);
  if (!report) return refuseFor('renditionId');
  const caids = Array.isArray(submission.clients)
    ? submission.clients.map((client) => client?.caid)
    : [];
  const fault = faultyFieldIn(submission, {
    inputs: reportInputsOf(asked, report, caids),
    now: world.now().getTime(),
  });
  return fault ? refuseFor(fault) : submission;
}

/**
 * Stores the options as the user's last choice, whether the report runs now or they are saved as a
 * preset.
 */
const withOptions = (handle: (asked: SandboxUserRequest, options: ReportSubmission) => object) =>
  forUser((asked) => {
    const options = submissionIn(asked);
    lastChoicesOf(asked.world).set(lastChoiceKeyOf(asked, options.renditionId), options);
    return handle(asked, options);
  });

/** Returns the preset that a request names. A colleague who can see the set may use it as well. */
const presetIn = (asked: SandboxUserRequest): Preset | undefined =>
  presetsOf(asked.world).find(
    ({ id, owner }) =>
      id === asked.parameters['presetId'] && (owner === asked.user || isInSets(asked, id)),
  );

/** Starts a run. If a request is repeated with the same id, no second run starts. */
function runOnce(asked: SandboxUserRequest, options: ReportSubmission): object {
  const { world, parameters } = asked;
  const { requestId, presetId } = parameters;
  const known = findByRequestId(asked, requestId, ownRunsOf(world), (one) => one.requestId);
  if (!known) startRun(world, options, { requestId, presetId });
  return {};
}

export const optionRoutes: Routes<'reports'> = {
  'GET /reporting-rem/inputs/:renditionId': forUser((asked) => {
    const { world, parameters, request } = asked;
    const { renditionId, presetId } = parameters;
    const report = reportIn(asked, renditionId);
    if (!report || !runRequestRulesByReport[report.id]) return refuse(404);
    const preset = presetIn(asked);
    if (presetId && !preset) return refuse(404);
    const caids = new URL(request.url).searchParams.getAll('caid');
    if (caids.some((caid) => !asked.companies.some((company) => company.caid === caid)))
      return refuse(403);
    const inputs = reportInputsOf(asked, report, caids);
    const options = preset?.options ?? lastChoicesOf(world).get(lastChoiceKeyOf(asked, report.id));
    return { ...inputs, ...savedInputsOf(options, inputs, world.now().getTime()) };
  }),
  'POST /reporting-rem/submissions': withOptions((asked, options) => {
    const preset = presetIn(asked);
    if (asked.parameters['presetId']) {
      if (preset?.options.renditionId !== options.renditionId) return refuseFor('presetId');
      // The set's entry uses these options from now on.
      preset.options = options;
    }
    return runOnce(asked, options);
  }),
  'POST /reporting-rem/presets': withOptions((asked, options) => {
    const { world, user, parameters } = asked;
    const { requestId } = parameters;
    const presets = presetsOf(world);
    const known = findByRequestId(asked, requestId, presets, (one) => one.requestId);
    const preset = known ?? { id: `PRESET-${presets.length + 1}`, owner: user, options, requestId };
    if (!known) presets.push(preset);
    return { presetId: preset.id };
  }),
  'POST /reporting-rem/glad': forUser((asked) => {
    const { user, companies, body } = asked;
    const { companyId, companyIds, userGuid, reportName, subtitle, ...others }: GladSubmission =
      body ?? {};
    const [unknown] = Object.keys(others);
    if (unknown) return refuseFor(unknown);
    if (typeof reportName !== 'string') return refuseFor('reportName');
    if (typeof subtitle !== 'string') return refuseFor('subtitle');
    if (userGuid !== user.guid) return refuseFor('userGuid');
    if (!reportIn(asked, gladRenditionId)) return refuse(404);
    const offered = companies.map(clientOf);
    if (!offered.some((client) => client.companyId === companyId)) return refuseFor('companyId');
    const clients = offered.filter(
      (client) => Array.isArray(companyIds) && companyIds.includes(client.companyId),
    );
    if (clients.length === 0 || clients.length < companyIds.length) return refuseFor('companyIds');
    return runOnce(asked, { renditionId: gladRenditionId, reportName, subtitle, clients });
  }),
};
