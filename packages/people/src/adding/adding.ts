import type { Day } from '@vandrel/core/day';
import type { OneOf } from '@vandrel/core/one-of';
import { idsAsStrings, inLanguage, optionalRecord, page, record, rows } from '@vandrel/framework/answers';
import { DataError } from '@vandrel/framework/errors';
import { get, post, restService } from '@vandrel/framework/rest-service';

/** Whoever lists people of a company follows this. */
export const PEOPLE = 'vandrel.app.party.people.changed';

type WorkerKind = 'EMPLOYEE' | 'CONTRACTOR';
/** An amount without "$" and ",": "18.50". */
export interface EnteredPay {
  amount: string;
  per: 'HOUR' | 'YEAR';
}
export interface EnteredAddress {
  line1?: string;
  line2?: string;
  city?: string;
  /** "OH". */
  state?: string;
  postalCode?: string;
  country?: string;
}
/** What is typed of somebody new. A contractor that is a company has a `companyName` and nobody's names. */
export interface NewWorker {
  workerType: WorkerKind;
  firstName?: string;
  middleName?: string;
  lastName?: string;
  companyName?: string;
  /** Employees are invited there, to fill in the rest. */
  email?: string;
  phone?: string;
  /** All its digits. */
  taxId?: string;
  birthDate?: Day;
  address?: EnteredAddress;
  hireDate?: Day;
  jobTitle?: string;
  organizationUnitId?: string;
  locationId?: string;
  pay?: EnteredPay;
  /** Who was hired out of an application: nobody is added twice for the same one. */
  applicationId?: string;
}

/** What speaks against somebody, by the field that it is about: `field` is a member of `NewWorker`. */
export interface WorkerFault {
  field?: string;
  text: string;
}
/** A row of a file, as the service has read it. */
export interface WorkerRow {
  line: number;
  worker: NewWorker;
  faults?: WorkerFault[];
}
/** The heads of a file's columns, by what stands under them. The first line has them, in any order. */
export const workerFileColumns = {
  workerType: 'Type',
  firstName: 'First name',
  middleName: 'Middle name',
  lastName: 'Last name',
  companyName: 'Company name',
  taxId: 'Tax ID',
  birthDate: 'Birth date',
  email: 'Email',
  phone: 'Phone',
  hireDate: 'First day',
  jobTitle: 'Job title',
  pay: 'Pay',
  per: 'Pay per',
} as const;

/** What there is to choose from. */
export interface AddingChoices {
  /** `locationIds`: where it is. Left out, it may be anywhere. */
  units: { id: string; name: string; locationIds?: readonly string[] }[];
  locations: { id: string; name: string }[];
  jobTitles: string[];
}

type SentWorker = NewWorker & { requestId: string };

const company = '/party-rem/companies/:caid';
const remote = restService(
  'tovlik.people.remote.url',
  {
    /** Of a company without any, the service may say nothing. */
    choices: optionalRecord(get<Partial<AddingChoices>>()(`${company}/workers/choices`)),
    /** Sent again with the same `requestId`, or for the same application, it is the same person. What is wrong comes as a 422 with messages, about a field by its `entityKey`. */
    add: record(post<{ weid: string }, SentWorker>()(`${company}/workers`, { tells: PEOPLE })),
    /**
     * For who is among the people already. Who has left comes back with what is sent of their work, and of all others nothing changes.
     * It is a call of its own so that a service without it refuses, and doesn’t add them a second time.
     */
    hireKnown: record(post<{ weid: string }, SentWorker>()(`${company}/workers/:weid/hire`, { tells: PEOPLE })),
    /**
     * `file`, a CSV or XLSX, is only read. One that can’t be is a 422 with messages. `unreadColumns` of the metadata names those that hold
     * something of which nothing is taken.
     */
    read: page(post<WorkerRow, FormData>()(`${company}/workers/file`)),
    /** Adds all that nothing speaks against, and answers the faults of each in the same order. Whoever is there by their `requestId` is not added again. */
    addAll: rows(post<{ faults?: WorkerFault[] }, SentWorker[]>()(`${company}/workers/all`, { tells: PEOPLE })),
  },
  { ...inLanguage, ...idsAsStrings },
);

export const addingChoices = async (caid: string): Promise<AddingChoices> => ({
  units: [],
  locations: [],
  jobTitles: [],
  ...(await remote.choices({ caid })),
});
/** Somebody new, or one whom the company knows by a `weid`. */
export async function addWorker(caid: string, { weid, ...worker }: SentWorker & { weid?: string }): Promise<{ weid: string }> {
  const added = await (weid ? remote.hireKnown({ caid, weid }, worker) : remote.add({ caid }, worker));
  if (!added.weid) throw new DataError('The service has not answered with the person.');
  return added;
}

export async function readWorkers(caid: string, file: File): Promise<{ rows: WorkerRow[]; unreadColumns: string[] }> {
  const form = new FormData();
  form.set('file', file);
  const { rows, metadata } = await remote.read({ caid }, form);
  return { rows, unreadColumns: metadata['unreadColumns'] ?? [] };
}
export const addWorkers = async (caid: string, workers: SentWorker[]): Promise<WorkerFault[][]> => {
  const outcomes = await remote.addAll({ caid }, workers);
  // Without any, all of them are there.
  if (outcomes.length > 0 && outcomes.length !== workers.length) throw new DataError('The service has not answered for each of them.');
  return workers.map((_, at) => outcomes[at]?.faults ?? []);
};

/** How the drawer tells new people apart. The service knows a contractor that is a company by its name. */
export const newWorkerTypes = {
  employee: 'EMPLOYEE',
  independentContractor: 'INDEPENDENT_CONTRACTOR',
  companyContractor: 'COMPANY_CONTRACTOR',
} as const;
export type NewWorkerType = OneOf<typeof newWorkerTypes>;

export const ADD_WORKER_DRAWER = 'vandrel.app.party.adminPartyDrawer.addWorkerDrawer';
export interface AddWorkerDrawerContext {
  /** Left out, the one whose display id is `clientId`. */
  ssoCaid?: string;
  /** The company’s display id. */
  clientId: string;
  /** What the drawer begins with: it can be chosen there. */
  addType?: NewWorkerType;
  /** What is known already, of somebody who was hired. */
  worker?: Partial<NewWorker>;
  onAdded?(person: { weid: string }): void;
}
export const IMPORT_WORKERS_DRAWER = 'vandrel.app.party.adminPartyDrawer.importWorkersDrawer';
declare module '@vandrel/framework/drawers' {
  interface DrawerContexts {
    [ADD_WORKER_DRAWER]: AddWorkerDrawerContext;
    [IMPORT_WORKERS_DRAWER]: Pick<AddWorkerDrawerContext, 'ssoCaid' | 'clientId'>;
  }
}
