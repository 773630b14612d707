import type { OneOf } from '@vandrel/core/one-of';
import {
  done,
  idsAsStrings,
  optionalRecord,
  rows,
  storedRecord,
  textsInUserLanguage,
} from '@vandrel/framework/answers';
import { del, get, post, put, restService } from '@vandrel/framework/rest-service';
import { optionalCall } from '../optional-call/optional-call';

export { areApprovalsAvailable, openApprovals } from './open-approvals';

/** The kinds of changes that may need an approval. */
export const changeTypes = {
  clientAccess: 'CLIENT_ACCESS',
  directDeposit: 'DIRECT_DEPOSIT',
  personalData: 'PERSONAL_DATA',
} as const;
export type ChangeType = OneOf<typeof changeTypes>;

/** The users to whose changes a rule applies. */
export const changesBy = {
  everybody: 'EVERYBODY',
  employees: 'EMPLOYEES',
  administrators: 'ADMINISTRATORS',
} as const;
export type ChangesBy = OneOf<typeof changesBy>;
/** Who approves the changes: any administrator, the employee's supervisor, or one person. */
export const approverTypes = {
  administrators: 'ADMINISTRATORS',
  supervisor: 'SUPERVISOR',
  person: 'PERSON',
} as const;
export type ApproverType = OneOf<typeof approverTypes>;

export interface NamedPerson {
  /** The guid of a user of the portal. */
  guid?: string;
  name?: string;
  /** Shown to distinguish people with the same name. */
  email?: string;
}
/**
 * A rule for changes that need an approval. The service holds them back until then, not the page.
 */
export interface ApprovalRule {
  id: string;
  changeTypes: ChangeType[];
  changesBy: ChangesBy;
  approverType: ApproverType;
  approver?: NamedPerson;
}

export type RequestStatus = 'PENDING' | 'APPROVED' | 'DECLINED' | 'WITHDRAWN';
export interface RequestedChange {
  name: string;
  before?: string | null;
  after?: string | null;
  /** The component whose permissions decide who may see these values. Missing if everybody may. */
  securityGuid?: string;
}
export interface ApprovalRequest {
  id: string;
  changeType: ChangeType;
  status?: RequestStatus;
  requestedAt?: string;
  requestedBy?: NamedPerson;
  /** The person whom the change is about, if that isn't the requester. */
  about?: NamedPerson & { weid?: string };
  comment?: string;
  /**
   * The changed fields. Values that nobody may see in full are masked. Null means that the user may
   * not see the value.
   */
  changes?: RequestedChange[];
  /** The users who can decide. `canDecide` tells whether the current user is one of them. */
  approvers?: NamedPerson[];
  canDecide?: boolean;
  decidedBy?: NamedPerson;
  decidedAt?: string;
  reason?: string;
}

/** The component whose permissions tell whether the user can change the rules (`enabled`). */
export const approvalRulesRight = 'APPROVAL_RULES_ADMINISTRATION';

/** Reported when requests or rules have changed. All lists of them follow these. */
export const APPROVAL_REQUESTS_CHANGED = 'vandrel.app.approvals.requests.changed';
export const APPROVAL_RULES_CHANGED = 'vandrel.app.approvals.rules.changed';

const company = '/company/:caid';
const base = ['quon.approvals.remote.url', '/approvals-rem'] as const;
const changesRequests = { changesClient: true, tells: APPROVAL_REQUESTS_CHANGED };
const changesRules = { changesClient: true, tells: APPROVAL_RULES_CHANGED };

/** Changes that wait for an approval, and the rules for them. */
export const approvals = restService(
  base,
  {
    /** `state` is "current" or "history". */
    requests: rows(get<ApprovalRequest>()(`${company}/requests?state=:state`)),
    decide: done(
      post<unknown, { status: 'APPROVED' | 'DECLINED'; reason?: string }>()(
        `${company}/requests/:id/decision`,
        changesRequests,
      ),
    ),
    rules: rows(get<ApprovalRule>()(`${company}/rules`)),
    approvers: optionalCall(rows(get<NamedPerson>()(`${company}/approvers`)), []),
    /** A repeated request with the same `requestId` doesn't add a second rule. */
    addRule: storedRecord(
      post<ApprovalRule, Omit<ApprovalRule, 'id'>>()(
        `${company}/rules?requestId=:requestId`,
        changesRules,
      ),
    ),
    changeRule: optionalRecord(
      put<ApprovalRule, ApprovalRule>()(`${company}/rules/:id`, changesRules),
    ),
    deleteRule: done(del()(`${company}/rules/:id`, changesRules)),
  },
  { ...textsInUserLanguage, ...idsAsStrings },
);
