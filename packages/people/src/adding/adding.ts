import type { Day } from '@vandrel/core/day';
import type { OneOf } from '@vandrel/core/one-of';
import {
  idsAsStrings,
  optionalRecord,
  page,
  record,
  rows,
  textsInUserLanguage,
} from '@vandrel/framework/answers';
import { DataError } from '@vandrel/framework/errors';
import { get, post, restService } from '@vandrel/framework/rest-service';

/** Reported when the people of a company have changed. All lists of them follow it. */
export const PEOPLE = 'vandrel.app.party.people.changed';

type WorkerKind = 'EMPLOYEE' | 'CONTRACTOR';
/** Pay as it was entered. The amount has no "$" and no commas, such as "18.50". */
export interface EnteredPay {
  amount: string;
  per: 'HOUR' | 'YEAR';
}
export interface EnteredAddress {
  line1?: string;
  line2?: string;
  city?: string;
  /** Such as "OH". */
  state?: string;
  postalCode?: string;
  country?: string;
}
/**
 * The data of a new employee or contractor. A contractor that is a company has only a
 * `companyName`.
 */
export interface NewWorker {
  workerType: WorkerKind;
  firstName?: string;
  middleName?: string;
  lastName?: string;
  companyName?: string;
  /** Employees get an invitation at this address, and enter the remaining data themselves. */
  email?: string;
  phone?: string;
  /** All digits. */
  taxId?: string;
  birthDate?: Day;
  address?: EnteredAddress;
  hireDate?: Day;
  jobTitle?: string;
  organizationUnitId?: string;
  locationId?: string;
  pay?: EnteredPay;
  /**
   * The job application with which the person was hired. Nobody is added twice for the same
   * application.
   */
  applicationId?: string;
}

/** An error in the data of a new person. `field` is a member of `NewWorker`. */
export interface WorkerFault {
  field?: string;
  text: string;
}
/** A row of an imported file, as the service has read it. */
export interface WorkerRow {
  line: number;
  worker: NewWorker;
  faults?: WorkerFault[];
}
/** The column titles of an import file. They have to be in the first row, in any order. */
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

/** The options for a new employee. */
export interface AddingChoices {
  /** `locationIds` are the places of the unit. If missing, it can be at any place. */
  units: { id: string; name: string; locationIds?: readonly string[] }[];
  locations: { id: string; name: string }[];
  jobTitles: string[];
}

type SentWorker = NewWorker & { requestId: string };

const company = '/party-rem/companies/:caid';
const remote = restService(
  'tovlik.people.remote.url',
  {
    /** Some services send nothing if a company has no options. */
    choices: optionalRecord(get<Partial<AddingChoices>>()(`${company}/workers/choices`)),
    /**
     * Adds a person. A repeated request with the same `requestId` or `applicationId` returns the
     * same person. For invalid data, the service sends the status 422, and messages whose
     * `entityKey` is the field.
     */
    add: record(post<{ weid: string }, SentWorker>()(`${company}/workers`, { tells: PEOPLE })),
    /**
     * Hires a person whom the company already knows. A former employee comes back with the new job
     * data. For a current employee nothing changes. This is a separate request, so that a service
     * without it refuses, instead of adding the person a second time.
     */
    hireKnown: record(
      post<{ weid: string }, SentWorker>()(`${company}/workers/:weid/hire`, { tells: PEOPLE }),
    ),
    /**
     * Reads a CSV or XLSX file (`file`), but doesn't add anybody. If it can't be read, the service
     * sends the status 422 and messages. `unreadColumns` in the metadata contains the columns that
     * were ignored although they aren't empty.
     */
    read: page(post<WorkerRow, FormData>()(`${company}/workers/file`)),
    /**
     * Adds all people without errors, and returns the errors of each person in the same order.
     * People with a known `requestId` aren't added again.
     */
    addAll: rows(
      post<{ faults?: WorkerFault[] }, SentWorker[]>()(`${company}/workers/all`, { tells: PEOPLE }),
    ),
  },
  { ...textsInUserLanguage, ...idsAsStrings },
);

export const addingChoices = async (caid: string): Promise<AddingChoices> => ({
  units: [],
  locations: [],
  jobTitles: [],
  ...(await remote.choices({ caid })),
});
/** Adds a new person, or hires one whom the company already knows by a `weid`. */
export async function addWorker(
  caid: string,
  { weid, ...worker }: SentWorker & { weid?: string },
): Promise<{ weid: string }> {
  const added = await (weid
    ? remote.hireKnown({ caid, weid }, worker)
    : remote.add({ caid }, worker));
  if (!added.weid) throw new DataError('The service has not answered with the person.');
  return added;
}

export async function readWorkers(
  caid: string,
  file: File,
): Promise<{ rows: WorkerRow[]; unreadColumns: string[] }> {
  const form = new FormData();
  form.set('file', file);
  const { rows, metadata } = await remote.read({ caid }, form);
  return { rows, unreadColumns: metadata['unreadColumns'] ?? [] };
}
export const addWorkers = async (caid: string, workers: SentWorker[]): Promise<WorkerFault[][]> => {
  const outcomes = await remote.addAll({ caid }, workers);
  // An empty list means that all of them were added.
  if (outcomes.length > 0 && outcomes.length !== workers.length)
    throw new DataError('The service has not answered for each of them.');
  return workers.map((_, index) => outcomes[index]?.faults ?? []);
};

/**
 * The choices for a new person in the drawer. The service has only one type for contractors, and
 * recognises a company by its name.
 */
export const newWorkerTypes = {
  employee: 'EMPLOYEE',
  independentContractor: 'INDEPENDENT_CONTRACTOR',
  companyContractor: 'COMPANY_CONTRACTOR',
} as const;
export type NewWorkerType = OneOf<typeof newWorkerTypes>;

export const ADD_WORKER_DRAWER = 'vandrel.app.party.adminPartyDrawer.addWorkerDrawer';
export interface AddWorkerDrawerContext {
  /** If missing, the drawer uses the company whose display id is `clientId`. */
  ssoCaid?: string;
  /** The company's display id. */
  clientId: string;
  /** The initial choice. The user can change it in the drawer. */
  addType?: NewWorkerType;
  /** The data that is already known about a hired applicant. */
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
