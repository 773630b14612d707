import { contentOf } from '@vandrel/framework/answers';
import { DataError, objection } from '@vandrel/framework/errors';
import { inject } from '@vandrel/framework/injector';
import { RuntimeConfigService } from '@vandrel/framework/runtime-config';
import { saveFile } from '@vandrel/framework/save-file';
import { UserInfoHelper } from '@vandrel/framework/user';
import { WrittenOnce } from '@vandrel/framework/written-once';
import { compact, isEqual, pick } from 'es-toolkit';
import type { CensusEmployee, CensusPatch } from '../shared/census-records';
import { rels } from '../shared/codes';
import { type EmployeeContext, PEOPLE_CHANGED } from '../shared/drawers';
import type { PlanCompany, RetirementWorker, RetirementWorkers } from '../shared/records';
import { ask, askForFile, can } from '../shared/remote';
import { explained, type FileFindings, findingsIn } from './refusals';
import type { Key } from './texts/en';

/** The firm’s staff look at everything, and change nobody. */
export const mayOnlyLook = (): boolean => inject(RuntimeConfigService).isInternalUser();
export function refuseStaff() {
  if (mayOnlyLook()) throw objection('census.staff' satisfies Key);
}

/** What is said of somebody who was added. After a lost answer there is no number. */
export interface Added extends Pick<RetirementWorker, 'missingInfo'> {
  confirmationNumber?: string;
}
type AddedWorker = Added & Partial<RetirementWorker>;

async function missingOf(company: PlanCompany, employeeNumber: number | undefined) {
  const { content } = await ask<RetirementWorkers>(company, rels.workers, { params: { missingInfo: true } });
  return compact(content?.retirementWorkers ?? []).find((one) => one.employeeNumber === employeeNumber)?.missingInfo;
}

/** Somebody new, once, also where an answer is lost. */
export const newEmployee = (company: PlanCompany): WrittenOnce<CensusEmployee, AddedWorker> =>
  new WrittenOnce<CensusEmployee, AddedWorker>({
    async create(body) {
      refuseStaff();
      const call = { suffix: '/employees', method: 'POST', body, tells: PEOPLE_CHANGED } as const;
      const { content, metadata } = await refusable(ask<CensusEmployee>(company, rels.census, call));
      if (!metadata['confirmationNumber']) throw new DataError('The service has not confirmed the employee.');
      // They are in the plan, whatever becomes of this question.
      const missingInfo = await missingOf(company, content?.employeeNumber).catch(() => undefined);
      return { confirmationNumber: metadata['confirmationNumber'], missingInfo };
    },
    find: async () =>
      can(company, rels.workers) ? compact(contentOf(await ask<RetirementWorkers>(company, rels.workers)).retirementWorkers ?? []) : [],
    idOf: ({ employeeNumber }) => employeeNumber,
    isIt: (one, typed) => isEqual(pick(one, identity), pick(typed, identity)),
    refuse: () => objection('census.already' satisfies Key),
  });
const identity = ['firstName', 'lastName', 'dateOfBirth'] as const;

/** What is refused is said beside its field. */
export const refusable = <T>(answer: Promise<T>): Promise<T> =>
  answer.catch((error) => {
    throw explained(error);
  });

export async function employeeOf({ company, employee }: EmployeeContext): Promise<CensusEmployee> {
  const call = { suffix: '/employees/:employeeId', params: { employeeId: employee.employeeNumber } };
  const [found] = contentOf(await ask<CensusEmployee[]>(company, rels.census, call));
  if (!found) throw new DataError('The plan does not know this employee.');
  return found;
}

export async function changeEmployee({ company, employee }: EmployeeContext, jsonPatch: CensusPatch['jsonPatch']): Promise<void> {
  refuseStaff();
  if (jsonPatch.length === 0) return;
  const body: CensusPatch = { useHrsIds: true, clientId: company.companyId, workerId: employee.employeeNumber, jsonPatch };
  const headers = { 'x-vndl-account-type': UserInfoHelper.helper.getUserInfo().accountType };
  const call = { suffix: '/employees', method: 'PATCH', body, headers, tells: PEOPLE_CHANGED } as const;
  contentOf(await refusable(ask<CensusEmployee>(company, rels.census, call)));
}

/** What the service makes of a spreadsheet. Unless it is only to look at it, those in it are added, or none of them where something is wrong. */
export async function readSpreadsheet(company: PlanCompany, file: File, validateOnly: boolean): Promise<FileFindings & Added> {
  if (!validateOnly) refuseStaff();
  const body = new FormData();
  body.append('importFile', file);
  body.append('validateOnly', JSON.stringify(validateOnly));
  try {
    const call = { suffix: '/employees/bulk', method: 'POST', body, ...(!validateOnly && { tells: PEOPLE_CHANGED }) } as const;
    const { metadata } = await ask(company, rels.census, call);
    const { totalErrors = 0, totalValidImports = 0, confirmationNumber } = metadata;
    if (!['totalErrors', 'totalValidImports', 'confirmationNumber'].some((one) => one in metadata))
      throw new DataError('The service has not said what it makes of the file.');
    return { totalErrors, totalValidImports, confirmationNumber, fileFaults: [], rowFaults: [] };
  } catch (error) {
    const findings = findingsIn(error);
    if (!findings) throw error;
    return findings;
  }
}

export async function saveTemplate(company: PlanCompany): Promise<void> {
  const { name, blob } = await askForFile(company, rels.census, { suffix: '/templates/nprCensus' });
  await saveFile(name ?? `vndl-${Date.now()}.xlsx`, blob);
}
