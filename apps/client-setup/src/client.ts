import type { Operation } from '@vandrel/company/profile';
import { type Answer, answers, withoutAnswer } from '@vandrel/framework/answers';
import { get, patch, post, restService } from '@vandrel/framework/rest-service';
import type { OnboardingTemplate } from './records';

/** Whoever lists those who set the company up follows this. */
export const ADMINISTRATORS = 'vandrel.app.clientSetup.administrators.changed';
const people = { changesClient: true, tells: ADMINISTRATORS };

export interface ClientTask {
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
  role: { id: string };
  /** Invited, but hasn’t signed in yet. */
  isInvited?: boolean;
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

const base = ['quon.onboarding.remote.url', '/onboarding-rem'] as const;

const records = restService(
  base,
  {
    /** What all set-ups share: see `progress`. `runsPayroll` is ours: the client can pay its people by now. */
    progress: get<Answer<{ templates: OnboardingTemplate[]; runsPayroll?: boolean }>>()('/copl/onboarding-clients/:caid/progress'),
    templates: get<Answer<{ clientTemplates: { clientActivities: ClientActivity[] }[] }>>()(
      '/copl/onboarding-clients/:caid/client-templates?templateName=:templateName?&projection=:projection',
    ),
    companyTasks: get<Answer<CompanyTask[]>>()('/copl/onboarding-clients/:caid/company-tasks?type=:types?'),
    /** What the client has bought. */
    subscriptions: get<Answer<{ productSubscriptions?: ProductSubscription[] }[]>>()('/product-subscription/:caid'),
    roleAssignments: get<Answer<{ role: { id: string }; branch: string }[]>>()('/v1/companies/:caid/users/:userId/roleassignments'),
    administrators: get<Answer<Administrator[]>>()('/v1/companies/:caid/users'),
    administrator: get<Answer<Administrator>>()('/v1/companies/:caid/users/:userId'),
    changeAdministrator: patch<Answer<Administrator>, Operation[]>()('/v1/companies/:caid/users/:userId', { ...people, headers: asPatch }),
  },
  answers,
);

/** They may answer with nothing. */
const orders = restService(
  base,
  {
    invite: post<unknown, Omit<Administrator, 'userId' | 'isInvited'>>()('/v1/companies/:caid/users/invite', people),
  },
  withoutAnswer,
);

/** Where a new client stands with its set-up, and who works on it. */
export const onboardingService = { ...records, ...orders };
