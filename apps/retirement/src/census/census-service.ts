import { DataError, objection } from '@vandrel/framework/errors';
import { IdempotentSave } from '@vandrel/framework/idempotent-save';
import { isStaff } from '@vandrel/framework/runtime-config';
import { saveFile } from '@vandrel/framework/save-file';
import { userInfo } from '@vandrel/framework/user';
import { PEOPLE } from '@vandrel/people/adding';
import { isEqual, pick } from 'es-toolkit';
import type { CensusEmployee, CensusPatch } from '../shared/census-records';
import { rels } from '../shared/codes';
import type { EmployeeDrawerContext } from '../shared/drawers';
import { hidesBirthDates, hidesTaxIds } from '../shared/pay-figures';
import type { PlanCompany, RetirementWorker } from '../shared/records';
import { ask, askForFile, can } from '../shared/remote';
import { loadIncompleteWorkers, workersOf } from '../shared/workers';
import { type CensusForm, formOf, patchesOf } from './census-form';
import { asFieldRefusal, type FileFindings, findingsIn } from './refusals';

/** True for the firm's staff. They can see everything, but can't save. */
export const mayOnlyLook = (): boolean => isStaff();
export function refuseStaff() {
  if (mayOnlyLook()) throw objection('census.staff');
}

/**
 * The result after an employee was added. The confirmation number is missing if the response was
 * lost.
 */
export interface AddedEmployee extends Pick<RetirementWorker, 'missingInfo'> {
  confirmationNumber?: string;
}
type AddedWorker = AddedEmployee & Partial<RetirementWorker>;

async function missingInfoOf(company: PlanCompany, employeeNumber: number | undefined) {
  const { retirementWorkers } = await loadIncompleteWorkers(company);
  const worker = retirementWorkers.find((one) => one.employeeNumber === employeeNumber);
  return worker?.missingInfo;
}

/** Adds an employee. If the response is lost, a retry doesn't add them again. */
export const idempotentEmployeeSave = (
  company: PlanCompany,
): IdempotentSave<CensusEmployee, AddedWorker> =>
  new IdempotentSave<CensusEmployee, AddedWorker>({
    async create(body) {
      refuseStaff();
      const call = { suffix: '/employees', method: 'POST', body, tells: PEOPLE } as const;
      const { confirmationNumber, employeeNumber } = await withFieldRefusals(
        ask.saved<CensusEmployee & AddedEmployee>(company, rels.census, call),
      );
      // Without a confirmation, the employee is searched in the plan's list.
      if (!confirmationNumber) throw new DataError('The service has not confirmed the employee.');
      // The employee was added, even if this request fails.
      const missingInfo = await missingInfoOf(company, employeeNumber).catch(() => undefined);
      return { confirmationNumber, missingInfo };
    },
    async find() {
      if (!can(company, rels.workers)) return [];
      const { retirementWorkers } = await workersOf(company);
      return retirementWorkers;
    },
    idOf: ({ employeeNumber }) => employeeNumber,
    isIt(worker, entered) {
      const comparedFields = hidesBirthDates(company) ? nameFields : identityFields;
      return isEqual(pick(worker, comparedFields), pick(entered, comparedFields));
    },
    refuse: () => objection('census.already'),
  });
const nameFields = ['firstName', 'lastName'] as const;
const identityFields = [...nameFields, 'dateOfBirth'] as const;

/** Turns errors from the service into errors for the fields. */
export const withFieldRefusals = <T>(answer: Promise<T>): Promise<T> =>
  answer.catch((error) => {
    throw asFieldRefusal(error);
  });

export function employeeOf({ company, employee }: EmployeeDrawerContext): Promise<CensusEmployee> {
  const call = {
    suffix: '/employees/:employeeId',
    params: { employeeId: employee.employeeNumber },
  };
  return ask.record<CensusEmployee>(company, rels.census, call);
}

export type EmployeeWithMissingInfo = CensusEmployee & Pick<RetirementWorker, 'missingInfo'>;
/**
 * Loads an employee with the list of missing data. If values are hidden from the user, only a new
 * list can tell whether they were entered in the meantime.
 */
export async function readEmployeeWithMissingInfo(
  context: EmployeeDrawerContext,
): Promise<EmployeeWithMissingInfo> {
  const { company, employee } = context;
  const hasHiddenValues = hidesTaxIds(company) || hidesBirthDates(company);
  const [record, missingInfo] = await Promise.all([
    employeeOf(context),
    hasHiddenValues
      ? missingInfoOf(company, employee.employeeNumber).catch(() => undefined)
      : employee.missingInfo,
  ]);
  return { ...record, missingInfo };
}

export async function changeEmployee(
  context: EmployeeDrawerContext,
  savedForm: CensusForm,
  form: CensusForm,
): Promise<void> {
  const { company, employee } = context;
  refuseStaff();
  const jsonPatch = patchesOf(savedForm, form);
  if (jsonPatch.length === 0) return;
  const body: CensusPatch = {
    useHrsIds: true,
    clientId: company.companyId,
    workerId: employee.employeeNumber,
    jsonPatch,
  };
  const headers = { 'x-vndl-account-type': userInfo().accountType };
  const call = { suffix: '/employees', method: 'PATCH', body, headers, tells: PEOPLE } as const;
  const changed = await withFieldRefusals(ask.maybe<CensusEmployee>(company, rels.census, call));
  if (changed) return;
  // The service hasn't sent the changed record, so it is loaded.
  const stored = formOf(await employeeOf(context));
  // A user who may not see birth dates can still enter one. So the birth date isn't compared.
  if (hidesBirthDates(company)) stored.dateOfBirth = form.dateOfBirth;
  const isStored = patchesOf(stored, form).length === 0;
  if (!isStored) throw new DataError('The service has not changed the employee.');
}

/** Checks a spreadsheet without adding anybody. */
export const checkSpreadsheet = (company: PlanCompany, file: File): Promise<FileFindings> =>
  sendSpreadsheet(company, file, { validateOnly: true });

/** Adds all employees of a spreadsheet, or none if there are errors. */
export async function importSpreadsheet(
  company: PlanCompany,
  file: File,
): Promise<FileFindings & AddedEmployee> {
  refuseStaff();
  return sendSpreadsheet(company, file, { validateOnly: false });
}

async function sendSpreadsheet(
  company: PlanCompany,
  file: File,
  { validateOnly }: { validateOnly: boolean },
): Promise<FileFindings & AddedEmployee> {
  const body = new FormData();
  body.append('importFile', file);
  body.append('validateOnly', JSON.stringify(validateOnly));
  try {
    const call = {
      suffix: '/employees/bulk',
      method: 'POST',
      body,
      ...(!validateOnly && { tells: PEOPLE }),
    } as const;
    const findings = await ask.saved<FileFindings & AddedEmployee>(company, rels.census, call);
    const hasResult =
      'totalErrors' in findings ||
      'totalValidImports' in findings ||
      'confirmationNumber' in findings;
    if (!hasResult) throw new DataError('The service has not said what it makes of the file.');
    const { totalErrors = 0, totalValidImports = 0, confirmationNumber } = findings;
    return { totalErrors, totalValidImports, confirmationNumber, fileFaults: [], rowFaults: [] };
  } catch (error) {
    const findings = findingsIn(error);
    if (!findings) throw error;
    return findings;
  }
}

export async function downloadCensusTemplate(company: PlanCompany): Promise<void> {
  const { name, blob } = await askForFile(company, rels.census, { suffix: '/templates/nprCensus' });
  await saveFile(name ?? `vndl-${Date.now()}.xlsx`, blob);
}
