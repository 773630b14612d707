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
import { workersOf } from '../shared/workers';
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

async function missingOf(company: PlanCompany, employeeNumber: number | undefined) {
  const { retirementWorkers } = await workersOf(company, true);
  return retirementWorkers.find((one) => one.employeeNumber === employeeNumber)?.missingInfo;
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
      const missingInfo = await missingOf(company, employeeNumber).catch(() => undefined);
      return { confirmationNumber, missingInfo };
    },
    find: async () =>
      can(company, rels.workers) ? (await workersOf(company)).retirementWorkers : [],
    idOf: ({ employeeNumber }) => employeeNumber,
    isIt(one, typed) {
      const known = hidesBirthDates(company) ? names : identity;
      return isEqual(pick(one, known), pick(typed, known));
    },
    refuse: () => objection('census.already'),
  });
const names = ['firstName', 'lastName'] as const;
const identity = [...names, 'dateOfBirth'] as const;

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
  const isHidden = hidesTaxIds(company) || hidesBirthDates(company);
  const [found, missingInfo] = await Promise.all([
    employeeOf(context),
    isHidden
      ? missingOf(company, employee.employeeNumber).catch(() => undefined)
      : employee.missingInfo,
  ]);
  return { ...found, missingInfo };
}

export async function changeEmployee(
  context: EmployeeDrawerContext,
  known: CensusForm,
  form: CensusForm,
): Promise<void> {
  const { company, employee } = context;
  refuseStaff();
  const jsonPatch = patchesOf(known, form);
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
  const isStored = async () => {
    const found = formOf(await employeeOf(context));
    // A user who may not see birth dates can still enter one. So the birth date isn't compared.
    return (
      patchesOf(
        hidesBirthDates(company) ? { ...found, dateOfBirth: form.dateOfBirth } : found,
        form,
      ).length === 0
    );
  };
  if (!changed && !(await isStored()))
    throw new DataError('The service has not changed the employee.');
}

/**
 * Sends a spreadsheet to the service. With `validateOnly`, it is only checked. Otherwise, all
 * employees are added, or none if there are errors.
 */
export async function importSpreadsheet(
  company: PlanCompany,
  file: File,
  validateOnly: boolean,
): Promise<FileFindings & AddedEmployee> {
  if (!validateOnly) refuseStaff();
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
    const { totalErrors = 0, totalValidImports = 0, confirmationNumber } = findings;
    if (!['totalErrors', 'totalValidImports', 'confirmationNumber'].some((one) => one in findings))
      throw new DataError('The service has not said what it makes of the file.');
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
