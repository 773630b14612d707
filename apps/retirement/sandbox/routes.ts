import { forUser, type Routes, refuse } from '@vandrel/sandbox/area';
import { fileAnswer } from '@vandrel/sandbox/file-answer';
import { reportFormats } from '@vandrel/sandbox/files';
import { jsonPartOf, refuseInfectedFile } from '@vandrel/sandbox/uploads';
import { sum } from 'es-toolkit';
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
  const all = census.members.map(({ worker }) => worker);
  const asked =
    parameters['missingInfo'] === 'true' ? all.filter(({ missingInfo }) => missingInfo) : all;
  return answer<RetirementWorkers>({
    totalRetirementWorkers: asked.length,
    retirementWorkers: asked.map((worker) => {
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
  const fields =
    Array.isArray(jsonPatch) &&
    jsonPatch.map((one) => (one?.op === 'replace' ? fieldsByPatchPath.get(one.path) : undefined));
  if (
    clientId !== employer.companyId ||
    !fields ||
    fields.length === 0 ||
    fields.includes(undefined)
  )
    return refuse(400, [], 'See `CensusPatch`.');
  const member = census.find(Number(workerId)) ?? refuse(404);
  // True if payroll updates the employee's data automatically. Employees who left aren't updated
  // any more.
  const isFed =
    employer.isPayrollIntegration &&
    member.details.employmentStatus !== employmentStatuses.TERMINATED;
  if (employer.isBrume || isFed) return refuse(403);
  const change: CensusDetails = Object.fromEntries(
    fields.map((field, index) => [field, asFieldValue(field!, jsonPatch[index]!.value)]),
  );
  const faults = census.change(member, change);
  return faults.length > 0
    ? refuseWith(faults.map(({ code }) => code))
    : answer(employeeOf(member.employeeNumber, member.details));
}

async function addMany({ census, request, user }: AreaRequest) {
  const form = await request.formData();
  const files = form.getAll('importFile').filter((one) => one instanceof File);
  const isTrial = await jsonPartOf(form, 'validateOnly');
  if (typeof isTrial !== 'boolean' || files.length === 0)
    return refuse(400, [], 'A form has `importFile` and `validateOnly`.');
  // The firm's staff can check a file, but not import it.
  if (!isTrial && accessOf(user) !== 'change') return refuse(403);
  const refuseFile = (
    fileErrors: BulkProblem[],
    rowErrors: BulkProblem[] = [],
    totalValidImports = 0,
    headers: HeadersInit = {},
  ) => {
    throw Response.json(
      { metadata: { totalValidImports }, content: { fileErrors, rowErrors } },
      { status: 422, headers },
    );
  };

  if (files.length > 1) return refuseFile([{ code: 'multipleFiles' }]);
  refuseInfectedFile(files[0]!, (headers) => refuseFile([], [], 0, headers));
  const { fileErrors, rows, problemsOf, virusId } = await readPeople(files[0]!);
  if (fileErrors.length > 0 || virusId)
    return refuseFile(fileErrors, [], 0, virusId ? { 'x-virus-id': virusId } : {});
  const faults = census.faultsIn(rows);
  const totalValidImports = sum(faults.map((own) => (own.length === 0 ? 1 : 0)));
  if (totalValidImports < rows.length) return refuseFile([], problemsOf(faults), totalValidImports);
  return answer(
    {},
    {
      metadata: {
        totalErrors: 0,
        totalValidImports,
        ...(!isTrial && { confirmationNumber: census.add(rows) }),
      },
    },
  );
}

const company = '/retirement-rem/companies/:companyId';

export const routes: Routes = {
  ...form5500Routes,
  ...planRoutes,
  ...accountRoutes,
  ...payrollRoutes,
  ...employerContributionRoutes,
  ...complianceRoutes,
  'GET /retirement-rem/plans': forUser((asked) =>
    accessOf(asked.user)
      ? ({
          plansList: plansFor(asked, asked.parameters['clientId']),
          isAdvisor: asked.user.kind === 'advisor',
        } satisfies PlanList)
      : refuse(403),
  ),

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
