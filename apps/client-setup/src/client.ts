import type { JsonPatchOperation } from '@vandrel/company/profile';
import {
  idsAsStrings,
  record,
  rows,
  storedRecord,
  textsInUserLanguage,
} from '@vandrel/framework/answers';
import { get, patch, post, restService } from '@vandrel/framework/rest-service';
import { recordOrBareList } from './record-or-bare-list';
import type { OnboardingTemplate } from './records';

/** Sent when the list of administrators changes. Screens that show it reload. */
export const ADMINISTRATORS_CHANGED = 'vandrel.app.clientSetup.administrators.changed';
const change = { changesClient: true, tells: ADMINISTRATORS_CHANGED };

interface ClientTask {
  companyTaskId: string;
  taskName: string;
  status: string;
  /** True if the firm's staff do the task, not the client. */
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
  /** True if the administrator was invited, but hasn't signed in yet. */
  isInvited?: boolean;
}
interface ProgressAnswer {
  templates?: OnboardingTemplate[];
  /** True if the client can already run payroll. Only the sandbox sends it. */
  runsPayroll?: boolean;
  /** Names of employees without pay in this payroll. Only the sandbox sends them. */
  withoutPay?: string[];
}
/** A task, as the service returns it when tasks are requested by type. */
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
const jsonPatchHeaders = {
  'Content-Type': 'application/json-patch+json',
  'x-requested-with': 'html5',
};

const users = '/v1/companies/:caid/users';

/**
 * The service for the progress of a new client's set-up, and for the administrators who work on it.
 */
export const onboardingService = restService(
  ['quon.onboarding.remote.url', '/onboarding-rem'],
  {
    /**
     * The areas of a company's set-up with their activities and tasks. `Progress` keeps them up to
     * date.
     */
    progress: recordOrBareList(
      get<ProgressAnswer>()('/copl/onboarding-clients/:caid/progress'),
      'templates',
      'name',
    ),
    /** The first template is the requested one. */
    templates: rows(
      get<{ clientActivities?: ClientActivity[] }>()(
        '/copl/onboarding-clients/:caid/client-templates?templateName=:templateName?&projection=:projection',
      ),
      'clientTemplates',
    ),
    companyTasks: rows(
      get<CompanyTask>()('/copl/onboarding-clients/:caid/company-tasks?type=:types?'),
    ),
    /** The products that the client has bought. */
    subscriptions: rows(
      get<ProductSubscription>()('/product-subscription/:caid'),
      'productSubscriptions',
    ),
    roleAssignments: rows(
      get<{ role?: { id: string }; branch?: string }>()(`${users}/:userId/roleassignments`),
    ),
    administrators: rows(get<Administrator>()(users)),
    administrator: record(get<Administrator>()(`${users}/:userId`)),
    /**
     * If the email address of an invited administrator changes, the service sends the invitation
     * again.
     */
    changeAdministrator: storedRecord(
      patch<unknown, JsonPatchOperation[]>()(`${users}/:userId`, {
        ...change,
        headers: jsonPatchHeaders,
      }),
    ),
    invite: storedRecord(
      post<unknown, Omit<Administrator, 'userId' | 'isInvited'>>()(`${users}/invite`, change),
    ),
  },
  { ...textsInUserLanguage, ...idsAsStrings },
);
