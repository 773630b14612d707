import { area, type Routes, refuse, type SandboxRequest } from '@vandrel/sandbox/area';
import { findByRequestId } from '@vandrel/sandbox/find-by-request-id';
import { forClientChanges } from '@vandrel/sandbox/refusals';
import type { User } from '@vandrel/sandbox/world';
import { omit, partition } from 'es-toolkit';
import {
  type ApprovalRequest,
  type ApprovalRule,
  approvalRulesRight,
  approverTypes,
  changesBy,
  changeTypes,
} from '../../src/approvals/approvals';
import { accessRoutes } from './access';
import { ApprovalBook, type KeptRule } from './book';
import { type HeldChange, namedPersonOf } from './change';
import { type BilingualText, fieldNames, refuseWith } from './texts';

declare module '@vandrel/sandbox/world' {
  interface Books {
    approvals: ApprovalBook;
  }
}

type AreaRequest = SandboxRequest<'approvals'>;

const maySetRules = ({ kind, username }: User): boolean =>
  kind === 'admin' || (kind === 'staff' && username !== 'limited');
const maySee = ({ user, book }: AreaRequest, request: HeldChange): boolean =>
  user.kind === 'admin' ||
  user.kind === 'staff' ||
  request.requestedBy.guid === user.guid ||
  book.mayDecide(request, user);

function requestRecord(
  { user, book, language }: AreaRequest,
  request: HeldChange,
): ApprovalRequest {
  const {
    id,
    changeType,
    status,
    requestedAt,
    requestedBy,
    about,
    comment,
    changes,
    decidedBy,
    decidedAt,
    reason,
  } = request;
  const isWaiting = status === 'PENDING';
  const translated = (text: string | BilingualText) => {
    if (typeof text === 'string') return text;
    const [en, es] = text;
    return language === 'es' ? es : en;
  };
  return {
    id,
    changeType,
    status,
    requestedAt,
    requestedBy,
    comment,
    decidedBy,
    decidedAt,
    reason,
    ...(about && {
      about: {
        weid: about.weid,
        name: about.companyName ?? `${about.firstName} ${about.lastName}`,
      },
    }),
    changes: changes.map(({ name, after, ...change }) => ({
      ...change,
      name: translated(fieldNames[name]),
      after: after && translated(after),
    })),
    ...(isWaiting && {
      approvers: book.approversOf(request).map(namedPersonOf),
      canDecide: book.mayDecide(request, user),
    }),
  };
}

function decide(asked: AreaRequest): unknown {
  const { book, user, body, parameters, language } = asked;
  const request = book.find(parameters['id']);
  if (!request || !maySee(asked, request)) return refuse(404);
  const { status, reason } = body ?? {};
  if (status !== 'APPROVED' && status !== 'DECLINED')
    return refuse(400, { reason: '“status” is APPROVED or DECLINED.' });
  if (!book.mayDecide(request, user)) {
    const isOwn = request.requestedBy.guid === user.guid;
    const approvers = book
      .approversOf(request)
      .map((approver) => `${namedPersonOf(approver).name}`);
    const names = new Intl.ListFormat(language, { type: 'disjunction' }).format(approvers);
    if (isOwn || !names) return refuseWith('APPROVAL103', asked, 403);
    return refuseWith({ id: 'APPROVAL102', args: [names] }, asked, 403);
  }
  const decided = book.decide(request, user, status, `${reason ?? ''}`.trim());
  return { content: requestRecord(asked, decided) };
}

const isOneOf = (values: Readonly<Record<string, string>>, value: unknown) =>
  Object.values(values).includes(`${value}`);

/** Checks a rule from a request, and returns it as it is stored. */
function ruleIn(asked: AreaRequest): Omit<ApprovalRule, 'id'> {
  const { body, book } = asked;
  const {
    changeTypes: types,
    changesBy: by,
    approverType,
    approver,
  } = (body ?? {}) as Partial<ApprovalRule>;
  const areTypesKnown = Array.isArray(types) && types.every((type) => isOneOf(changeTypes, type));
  if (!areTypesKnown || !isOneOf(changesBy, by) || !isOneOf(approverTypes, approverType))
    return refuse(400, { reason: 'See `ApprovalRule`.' });
  if (types.length === 0) return refuseWith('APPROVAL111', asked);
  const person = book.approvers.find(({ guid }) => guid === approver?.guid);
  if (approverType === approverTypes.person && !person) return refuseWith('APPROVAL112', asked);
  return {
    changeTypes: types,
    changesBy: by!,
    approverType: approverType!,
    ...(approverType === approverTypes.person && { approver: namedPersonOf(person!) }),
  };
}
const ruleRecord = (rule: KeptRule): ApprovalRule => omit(rule, ['requestId']);

const forRuleEditors = (handle: (asked: AreaRequest) => unknown) =>
  forClientChanges((asked: AreaRequest) => (maySetRules(asked.user) ? handle(asked) : refuse(403)));

function addRule(asked: AreaRequest): unknown {
  const { book, parameters } = asked;
  const { requestId } = parameters;
  const existing = findByRequestId(asked, requestId, book.rules, (rule) => rule.requestId);
  if (existing) return { content: ruleRecord(existing) };
  const added: KeptRule = {
    id: `R${crypto.randomUUID().slice(0, 8)}`,
    ...ruleIn(asked),
    requestId,
  };
  book.rules = [...book.rules, added];
  return { content: ruleRecord(added) };
}

function changeRule(asked: AreaRequest): unknown {
  const { book, parameters } = asked;
  const former = book.rules.find(({ id }) => id === parameters['id']) ?? refuse(404);
  const changed: KeptRule = { id: former.id, ...ruleIn(asked) };
  book.rules = book.rules.map((one) => (one === former ? changed : one));
  return { content: ruleRecord(changed) };
}

const company = '/approvals-rem/company/:caid';

const routes: Routes<'approvals'> = {
  [`GET ${company}/requests`]: (asked) => {
    const { state } = asked.parameters;
    if (state !== 'current' && state !== 'history')
      return refuse(400, { reason: '“state” is current or history.' });
    const visible = asked.book.changes.filter((change) => maySee(asked, change));
    const [current, history] = partition(visible, ({ status }) => status === 'PENDING');
    const found = state === 'current' ? current : history;
    return { content: found.map((change) => requestRecord(asked, change)) };
  },
  [`POST ${company}/requests/:id/decision`]: forClientChanges(decide),
  [`GET ${company}/approvers`]: ({ book }) => ({ content: book.approvers.map(namedPersonOf) }),
  [`GET ${company}/rules`]: ({ book }) => ({ content: book.rules.map(ruleRecord) }),
  [`POST ${company}/rules`]: forRuleEditors(addRule),
  [`PUT ${company}/rules/:id`]: forRuleEditors(changeRule),
  [`DELETE ${company}/rules/:id`]: forRuleEditors(({ book, parameters }) => {
    const others = book.rules.filter(({ id }) => id !== parameters['id']);
    if (others.length === book.rules.length) return refuse(404);
    book.rules = others;
  }),
};

/** The sample service for changes that need an approval, from all areas of the portal. */
export const approvals = area('approvals', {
  canAsk: ({ kind }, { headcount }) => kind !== 'employee' && headcount > 0,
  book: (of, world) => new ApprovalBook(of, world),
  sandboxOnly: ['approvers', 'securityGuid', 'email'],
  sometimesMissing: ['comment', 'requestedBy', 'requestedAt', 'approvers'],
  routes: { ...accessRoutes, ...routes },
  rights: (user) => ({
    [approvalRulesRight]: { visible: user.kind !== 'employee', enabled: maySetRules(user) },
  }),
  applications: [
    {
      id: 'ApprovalsApp',
      name: 'Approvals',
      es: 'Aprobaciones',
      displaySequence: 115,
      systemAppCode: 'APR',
      modes: ['admin', 'applications', 'support'],
      multiSelect: 'CLIENT_SEARCH',
      icon: 'approvals',
      for: ['admin', 'supervisor', 'bookkeeper', 'staff'],
    },
  ],
});
