import type { OneOf } from '@vandrel/core/one-of';
import { done, idsAsStrings, inLanguage, optionalRecord, rows, storedRecord } from '@vandrel/framework/answers';
import { del, get, post, put, restService } from '@vandrel/framework/rest-service';
import { optionalCall } from '../optional-call/optional-call';

export { areApprovalsAvailable, openApprovals } from './open-approvals';

/** What a rule can govern, and what waits for somebody's word. */
export const changeTypes = {
  clientAccess: 'CLIENT_ACCESS',
  directDeposit: 'DIRECT_DEPOSIT',
  personalData: 'PERSONAL_DATA',
} as const;
export type ChangeType = OneOf<typeof changeTypes>;

/** Whose changes a rule is about. */
export const changesBy = { everybody: 'EVERYBODY', employees: 'EMPLOYEES', administrators: 'ADMINISTRATORS' } as const;
export type ChangesBy = OneOf<typeof changesBy>;
/** Who agrees: anybody who may, somebody's supervisor, or one person. */
export const approverTypes = { administrators: 'ADMINISTRATORS', supervisor: 'SUPERVISOR', person: 'PERSON' } as const;
export type ApproverType = OneOf<typeof approverTypes>;

export interface NamedPerson {
  /** Of a user of the portal. */
  guid?: string;
  name?: string;
  /** Tells namesakes apart. */
  email?: string;
}
/** A change of that kind waits until somebody has agreed. The service holds it back, not the screen. */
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
  /** The component whose right says who may read it, where not everybody may. */
  securityGuid?: string;
}
export interface ApprovalRequest {
  id: string;
  changeType: ChangeType;
  status?: RequestStatus;
  requestedAt?: string;
  requestedBy?: NamedPerson;
  /** Whom it is about, where that is somebody else. */
  about?: NamedPerson & { weid?: string };
  comment?: string;
  /** What changes. What nobody may read in full comes masked; null is what the user may not read. */
  changes?: RequestedChange[];
  /** Who can decide: the user may, where `canDecide` says so. */
  approvers?: NamedPerson[];
  canDecide?: boolean;
  decidedBy?: NamedPerson;
  decidedAt?: string;
  reason?: string;
}

/** The component whose right says whether somebody may set rules (`enabled`). */
export const approvalRulesRight = 'APPROVAL_RULES_ADMINISTRATION';

/** Whoever lists requests or rules follows these. */
export const APPROVAL_REQUESTS_CHANGED = 'vandrel.app.approvals.requests.changed';
export const APPROVAL_RULES_CHANGED = 'vandrel.app.approvals.rules.changed';

const company = '/company/:caid';
const base = ['quon.approvals.remote.url', '/approvals-rem'] as const;
const changesRequests = { changesClient: true, tells: APPROVAL_REQUESTS_CHANGED };
const changesRules = { changesClient: true, tells: APPROVAL_RULES_CHANGED };

/** Changes that wait for somebody's word, and the rules by which they do. */
export const approvals = restService(
  base,
  {
    /** `state`: "current" or "history". */
    requests: rows(get<ApprovalRequest>()(`${company}/requests?state=:state`)),
    decide: done(
      post<unknown, { status: 'APPROVED' | 'DECLINED'; reason?: string }>()(`${company}/requests/:id/decision`, changesRequests),
    ),
    rules: rows(get<ApprovalRule>()(`${company}/rules`)),
    /** Who can be asked to agree. */
    approvers: optionalCall(rows(get<NamedPerson>()(`${company}/approvers`)), []),
    /** The same `requestId` once more is the same rule. */
    addRule: storedRecord(post<ApprovalRule, Omit<ApprovalRule, 'id'>>()(`${company}/rules?requestId=:requestId`, changesRules)),
    changeRule: optionalRecord(put<ApprovalRule, ApprovalRule>()(`${company}/rules/:id`, changesRules)),
    deleteRule: done(del()(`${company}/rules/:id`, changesRules)),
  },
  { ...inLanguage, ...idsAsStrings },
);
