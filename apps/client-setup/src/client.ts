import type { JsonPatchOperation } from '@vandrel/company/profile';
import { idsAsStrings, inLanguage, record, rows, storedRecord } from '@vandrel/framework/answers';
import { get, patch, post, restService } from '@vandrel/framework/rest-service';
import { recordOrBareList } from './record-or-bare-list';
import type { OnboardingTemplate } from './records';

/** Whoever lists those who set the company up follows this. */
export const ADMINISTRATORS_CHANGED = 'vandrel.app.clientSetup.administrators.changed';
const people = { changesClient: true, tells: ADMINISTRATORS_CHANGED };

interface ClientTask {
  companyTaskId: string;
  taskName: string;
  status: string;
  /** The firm’s staff do it, not the client. */
  internal?: boolean;
  assignment?: string;
}
export interface ClientActivity {
  activityName: string;
  clientTasks: ClientTask[];
  totalTasks: number;
  completedTasks: number;
}

export interface Administrator {
  userId: string;
  firstName: string;
  lastName: string;
  emailAddress: string;
  primaryTelephone?: { country: string; areaCode: string; number: string };
  /** One of the `securityRoles` in `packages/company/src/codes/codes.ts`. */
  role: { id: string };
  /** Invited, but hasn’t signed in yet. */
  isInvited?: boolean;
}
interface ProgressAnswer {
  templates?: OnboardingTemplate[];
  /** Ours. The client can pay its people by now. */
  runsPayroll?: boolean;
  /** Ours. The names of its employees whose pay nobody has entered. */
  withoutPay?: string[];
}
/** As it is asked for by its type. */
export interface CompanyTask {
  type: string;
  id?: string;
  status?: string;
  details?: { documentTaskDetails?: { envelopeId?: unknown } };
}
export interface ProductSubscription {
  productCode?: string;
  productName?: string;
}
const asPatch = { 'Content-Type': 'application/json-patch+json', 'x-requested-with': 'html5' };

const company = '/v1/companies/:caid/users';

/** Where a new client stands with its set-up, and who works on it. */
export const onboardingService = restService(
  ['quon.onboarding.remote.url', '/onboarding-rem'],
  {
    /** What all set-ups share: see `progress`. */
    progress: recordOrBareList(get<ProgressAnswer>()('/copl/onboarding-clients/:caid/progress'), 'templates', 'name'),
    /** The first one is the one asked for. */
    templates: rows(
      get<{ clientActivities?: ClientActivity[] }>()(
        '/copl/onboarding-clients/:caid/client-templates?templateName=:templateName?&projection=:projection',
      ),
      'clientTemplates',
    ),
    companyTasks: rows(get<CompanyTask>()('/copl/onboarding-clients/:caid/company-tasks?type=:types?')),
    /** What the client has bought. */
    subscriptions: rows(get<ProductSubscription>()('/product-subscription/:caid'), 'productSubscriptions'),
    roleAssignments: rows(get<{ role?: { id: string }; branch?: string }>()(`${company}/:userId/roleassignments`)),
    administrators: rows(get<Administrator>()(company)),
    administrator: record(get<Administrator>()(`${company}/:userId`)),
    /** Whoever is invited and gets another address is invited there. */
    changeAdministrator: storedRecord(patch<unknown, JsonPatchOperation[]>()(`${company}/:userId`, { ...people, headers: asPatch })),
    invite: storedRecord(post<unknown, Omit<Administrator, 'userId' | 'isInvited'>>()(`${company}/invite`, people)),
  },
  { ...inLanguage, ...idsAsStrings },
);
