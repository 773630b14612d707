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

/** The firm’s staff look at everything, and change nobody. */
export const mayOnlyLook = (): boolean => isStaff();
export function refuseStaff() {
  if (mayOnlyLook()) throw objection('census.staff');
}

/** What is said of somebody who was added. After a lost answer there is no number. */
export interface AddedEmployee extends Pick<RetirementWorker, 'missingInfo'> {
  confirmationNumber?: string;
}
type AddedWorker = AddedEmployee & Partial<RetirementWorker>;

async function missingOf(company: PlanCompany, employeeNumber: number | undefined) {
  const { retirementWorkers } = await workersOf(company, true);
  return retirementWorkers.find((one) => one.employeeNumber === employeeNumber)?.missingInfo;
}

/** Somebody new, once, also where an answer is lost. */
export const idempotentEmployeeSave = (company: PlanCompany): IdempotentSave<CensusEmployee, AddedWorker> =>
  new IdempotentSave<CensusEmployee, AddedWorker>({
    async create(body) {
      refuseStaff();
      const call = { suffix: '/employees', method: 'POST', body, tells: PEOPLE } as const;
      const { confirmationNumber, employeeNumber } = await withFieldRefusals(
        ask.saved<CensusEmployee & AddedEmployee>(company, rels.census, call),
      );
      // Then they are looked for among the others.
      if (!confirmationNumber) throw new DataError('The service has not confirmed the employee.');
      // They are in the plan, whatever becomes of this question.
      const missingInfo = await missingOf(company, employeeNumber).catch(() => undefined);
      return { confirmationNumber, missingInfo };
    },
    find: async () => (can(company, rels.workers) ? (await workersOf(company)).retirementWorkers : []),
    idOf: ({ employeeNumber }) => employeeNumber,
    isIt(one, typed) {
      const known = hidesBirthDates(company) ? names : identity;
      return isEqual(pick(one, known), pick(typed, known));
    },
    refuse: () => objection('census.already'),
  });
const names = ['firstName', 'lastName'] as const;
const identity = [...names, 'dateOfBirth'] as const;

/** What is refused is said beside its field. */
export const withFieldRefusals = <T>(answer: Promise<T>): Promise<T> =>
  answer.catch((error) => {
    throw asFieldRefusal(error);
  });

export function employeeOf({ company, employee }: EmployeeDrawerContext): Promise<CensusEmployee> {
  const call = { suffix: '/employees/:employeeId', params: { employeeId: employee.employeeNumber } };
  return ask.record<CensusEmployee>(company, rels.census, call);
}

export type EmployeeWithMissingInfo = CensusEmployee & Pick<RetirementWorker, 'missingInfo'>;
/** With what the plan lacks of them. Of what is hidden nothing else tells whether it has been entered since they were listed. */
export async function readEmployeeWithMissingInfo(context: EmployeeDrawerContext): Promise<EmployeeWithMissingInfo> {
  const { company, employee } = context;
  const isHidden = hidesTaxIds(company) || hidesBirthDates(company);
  const [found, missingInfo] = await Promise.all([
    employeeOf(context),
    isHidden ? missingOf(company, employee.employeeNumber).catch(() => undefined) : employee.missingInfo,
  ]);
  return { ...found, missingInfo };
}

export async function changeEmployee(context: EmployeeDrawerContext, known: CensusForm, form: CensusForm): Promise<void> {
  const { company, employee } = context;
  refuseStaff();
  const jsonPatch = patchesOf(known, form);
  if (jsonPatch.length === 0) return;
  const body: CensusPatch = { useHrsIds: true, clientId: company.companyId, workerId: employee.employeeNumber, jsonPatch };
  const headers = { 'x-vndl-account-type': userInfo().accountType };
  const call = { suffix: '/employees', method: 'PATCH', body, headers, tells: PEOPLE } as const;
  const changed = await withFieldRefusals(ask.maybe<CensusEmployee>(company, rels.census, call));
  const isStored = async () => {
    const found = formOf(await employeeOf(context));
    // Who may not see a birth date may have entered it all the same.
    return patchesOf(hidesBirthDates(company) ? { ...found, dateOfBirth: form.dateOfBirth } : found, form).length === 0;
  };
  if (!changed && !(await isStored())) throw new DataError('The service has not changed the employee.');
}

/** What the service makes of a spreadsheet. Unless it is only to look at it, those in it are added, or none of them where something is wrong. */
export async function importSpreadsheet(company: PlanCompany, file: File, validateOnly: boolean): Promise<FileFindings & AddedEmployee> {
  if (!validateOnly) refuseStaff();
  const body = new FormData();
  body.append('importFile', file);
  body.append('validateOnly', JSON.stringify(validateOnly));
  try {
    const call = { suffix: '/employees/bulk', method: 'POST', body, ...(!validateOnly && { tells: PEOPLE }) } as const;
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
