import { forUser, type Routes, refuse } from '@vandrel/sandbox/area';
import { fileAnswer } from '@vandrel/sandbox/file-answer';
import { reportFormats } from '@vandrel/sandbox/files';
import { jsonPartOf, refuseInfectedFile } from '@vandrel/sandbox/uploads';
import type { BulkProblem, CensusPatch, PlanClassification } from '../src/shared/census-records';
import { employmentStatuses, rels } from '../src/shared/codes';
import type { PlanContacts, PlanList, RetirementWorkers } from '../src/shared/records';
import { accountLinks, accountRoutes } from './account-routes';
import {
  type AreaRequest,
  aboutMember,
  answer,
  forEditors,
  forStaffAndEditors,
  forViewers,
  refuseWith,
} from './asked';
import { classificationOf, classify } from './classifications';
import { contactsOf } from './contacts';
import { complianceRoutes } from './contributions/compliance-routes';
import { employerContributionRoutes } from './contributions/employer-contribution-routes';
import { payrollRoutes } from './contributions/payroll-routes';
import {
  asFieldValue,
  type CensusDetails,
  detailsIn,
  employeeOf,
  fieldsByPatchPath,
} from './details';
import { form5500Routes } from './form5500/routes';
import { planRoutes } from './plan-routes';
import { accessOf, companyPathOf, link, plansFor } from './plans';
import { censusTemplate, readPeople } from './sheet';

function workers({ census, user, employer, parameters }: AreaRequest) {
  const access = accessOf(user);
  const onlyWithMissingInfo = parameters['missingInfo'] === 'true';
  const listed = census.members
    .map(({ worker }) => worker)
    .filter(({ missingInfo }) => missingInfo || !onlyWithMissingInfo);
  return answer<RetirementWorkers>({
    totalRetirementWorkers: listed.length,
    retirementWorkers: listed.map((worker) => {
      const links = accountLinks(employer, worker.employeeNumber);
      // Users who can only view employees don't get birth dates.
      if (access === 'look') return { ...worker, dateOfBirth: undefined, links };
      const classification = `${companyPathOf(employer.companyId)}/employees/${worker.employeeNumber}/classification`;
      return { ...worker, links: [link(rels.classification, classification), ...links] };
    }),
  });
}

function add({ census, body }: AreaRequest) {
  const details = detailsIn(body ?? {});
  const [faults = []] = census.faultsIn([details]);
  if (faults.length > 0) return refuseWith(faults.map(({ code }) => code));
  const confirmationNumber = census.add([details]);
  const member = census.members.find((one) => one.details.taxPayerId === details.taxPayerId)!;
  return answer(employeeOf(member.employeeNumber, member.details), {
    metadata: { confirmationNumber },
  });
}

function patch({ census, body, employer }: AreaRequest) {
  const { clientId, workerId, jsonPatch } = (body ?? {}) as Partial<CensusPatch>;
  const patches = Array.isArray(jsonPatch) ? jsonPatch : [];
  const fields = patches.map((one) =>
    one?.op === 'replace' ? fieldsByPatchPath.get(one.path) : undefined,
  );
  if (clientId !== employer.companyId || fields.length === 0 || fields.includes(undefined))
    return refuse(400, { reason: 'See `CensusPatch`.' });
  const member = census.find(Number(workerId)) ?? refuse(404);
  // True if payroll updates the employee's data automatically. Employees who left aren't updated
  // any more.
  const isUpdatedByPayroll =
    employer.isPayrollIntegration &&
    member.details.employmentStatus !== employmentStatuses.TERMINATED;
  if (employer.isBrume || isUpdatedByPayroll) return refuse(403);
  const change: CensusDetails = Object.fromEntries(
    fields.map((field, index) => [field, asFieldValue(field!, patches[index]!.value)]),
  );
  const faults = census.change(member, change);
  if (faults.length > 0) return refuseWith(faults.map(({ code }) => code));
  return answer(employeeOf(member.employeeNumber, member.details));
}

interface ImportRefusal {
  fileErrors?: BulkProblem[];
  rowErrors?: BulkProblem[];
  totalValidImports?: number;
  headers?: HeadersInit;
}
function refuseImport({
  fileErrors = [],
  rowErrors = [],
  totalValidImports = 0,
  headers,
}: ImportRefusal): never {
  throw Response.json(
    { metadata: { totalValidImports }, content: { fileErrors, rowErrors } },
    { status: 422, headers },
  );
}

async function addMany({ census, request, user }: AreaRequest) {
  const form = await request.formData();
  const files = form.getAll('importFile').filter((one) => one instanceof File);
  const isTrial = await jsonPartOf(form, 'validateOnly');
  if (typeof isTrial !== 'boolean' || files.length === 0)
    return refuse(400, { reason: 'A form has `importFile` and `validateOnly`.' });
  // The firm's staff can check a file, but not import it.
  if (!isTrial && accessOf(user) !== 'change') return refuse(403);

  const [file] = files;
  if (files.length > 1) return refuseImport({ fileErrors: [{ code: 'multipleFiles' }] });
  refuseInfectedFile(file!, (headers) => refuseImport({ headers }));
  const { fileErrors, rows, problemsOf, virusId } = await readPeople(file!);
  if (virusId) return refuseImport({ fileErrors, headers: { 'x-virus-id': virusId } });
  if (fileErrors.length > 0) return refuseImport({ fileErrors });
  const faultsByRow = census.faultsIn(rows);
  const totalValidImports = faultsByRow.filter((faults) => faults.length === 0).length;
  if (totalValidImports < rows.length)
    return refuseImport({ rowErrors: problemsOf(faultsByRow), totalValidImports });
  const metadata = { totalErrors: 0, totalValidImports };
  if (isTrial) return answer({}, { metadata });
  return answer({}, { metadata: { ...metadata, confirmationNumber: census.add(rows) } });
}

const company = '/retirement-rem/companies/:companyId';

export const routes: Routes = {
  ...form5500Routes,
  ...planRoutes,
  ...accountRoutes,
  ...payrollRoutes,
  ...employerContributionRoutes,
  ...complianceRoutes,
  'GET /retirement-rem/plans': forUser((asked): PlanList => {
    if (!accessOf(asked.user)) return refuse(403);
    return {
      plansList: plansFor(asked, asked.parameters['clientId']),
      isAdvisor: asked.user.kind === 'advisor',
    };
  }),

  [`GET ${company}/workers`]: forViewers(workers),
  'GET /retirementquon-rem/companies/:companyId/contacts': forViewers(({ employer }) =>
    answer<PlanContacts>(contactsOf(employer)),
  ),

  [`GET ${company}/census/employees/:employeeNumber`]: forStaffAndEditors(
    aboutMember((_, { employeeNumber, details }) => answer([employeeOf(employeeNumber, details)])),
  ),
  [`POST ${company}/census/employees`]: forEditors(add),
  [`PATCH ${company}/census/employees`]: forEditors(patch),
  [`POST ${company}/census/employees/bulk`]: forStaffAndEditors(addMany),
  [`GET ${company}/census/templates/nprCensus`]: forStaffAndEditors(() =>
    fileAnswer(censusTemplate(), reportFormats.XLSX.type, 'attachment', 'employees.xlsx'),
  ),

  [`GET ${company}/employees/:employeeNumber/classification`]: forStaffAndEditors(
    aboutMember((_, member) => answer<PlanClassification>(classificationOf(member))),
  ),
  [`PATCH ${company}/employees/:employeeNumber/classification`]: forEditors(
    aboutMember(({ body }, member) => {
      const codes = classify(member, body ?? {});
      return codes.length > 0
        ? refuseWith(codes)
        : answer<PlanClassification>(classificationOf(member));
    }),
  ),
};
