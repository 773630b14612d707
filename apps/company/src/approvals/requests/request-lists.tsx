import {
  APPROVAL_REQUESTS_CHANGED,
  APPROVAL_RULES_CHANGED,
  type ApprovalRequest,
  changeTypes,
} from '@vandrel/company/approvals';
import { useController } from '@vandrel/framework/controller';
import { optionsFilter } from '@vandrel/framework/filters';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { QelList } from '@vandrel/framework/kit/list';
import { list } from '@vandrel/framework/list';
import { compact } from 'es-toolkit';
import { useListTracking } from '../../charges/list-use';
import { approvalAnalytics } from '../approval-analytics';
import type { ApprovalKey } from '../texts/en';
import { concernedName } from './concerned';
import { openRequest } from './open-request';
import { loadRequests } from './requests';
import { RequestStatusCell } from './status';

const typeTexts = {
  [changeTypes.clientAccess]: 'approvals.type.CLIENT_ACCESS',
  [changeTypes.directDeposit]: 'approvals.type.DIRECT_DEPOSIT',
  [changeTypes.personalData]: 'approvals.type.PERSONAL_DATA',
} as const satisfies Record<string, ApprovalKey>;
const resultTexts = {
  APPROVED: 'approvals.status.APPROVED',
  DECLINED: 'approvals.status.DECLINED',
  WITHDRAWN: 'approvals.status.WITHDRAWN',
} as const satisfies Record<string, ApprovalKey>;
const deciderTexts = {
  you: 'approvals.decides.you',
  others: 'approvals.decides.others',
} as const satisfies Record<string, ApprovalKey>;

/** Returns a text such as "Last name: O'Keeffe Byrne". */
function changesText({ changes = [] }: ApprovalRequest): string {
  const texts = changes.map(({ name, after }) => compact([name, after]).join(': '));
  return compact(texts).join(', ');
}
const dateOf = (moment: string | undefined) => moment && new Date(moment);
const commonColumns = {
  about: {
    text: 'approvals.person',
    value: (request: ApprovalRequest) => concernedName(request) ?? '–',
    sort: 'asc',
    search: true,
  },
  changeType: { text: 'approvals.type', sort: 'asc' },
  changes: {
    text: 'approvals.what',
    value: changesText,
    search: true,
  },
  requestedBy: {
    text: 'approvals.requestedBy',
    value: ({ requestedBy }: ApprovalRequest) => requestedBy?.name ?? '–',
    sort: 'asc',
    search: true,
    phone: false,
  },
  comment: { text: 'approvals.request.comment', search: true, hidden: true },
} as const;
const common = {
  key: ({ id }: ApprovalRequest) => id,
  size: 50,
  sizes: [50, 100, 200],
  // The rules determine who has to decide.
  follows: [APPROVAL_REQUESTS_CHANGED, APPROVAL_RULES_CHANGED],
};

const currentList = () =>
  list<ApprovalRequest>()({
    ...common,
    load: ({ caid }) => loadRequests(caid, 'current'),
    columns: {
      ...commonColumns,
      requestedAt: {
        text: 'approvals.requestedAt',
        value: ({ requestedAt }) => dateOf(requestedAt),
        date: 'medium',
        sort: 'desc',
      },
      canDecide: {
        text: 'approvals.waitsFor',
        value: ({ canDecide }) => (canDecide ? 'you' : 'others'),
        phone: false,
      },
    },
    sortedBy: 'requestedAt',
    filters: { changeType: optionsFilter(typeTexts), canDecide: optionsFilter(deciderTexts) },
  });

const pastList = () =>
  list<ApprovalRequest>()({
    ...common,
    load: ({ caid }) => loadRequests(caid, 'history'),
    columns: {
      ...commonColumns,
      status: { text: 'approvals.status', draw: RequestStatusCell, sort: 'asc' },
      decidedAt: {
        text: 'approvals.decidedAt',
        value: ({ decidedAt }) => dateOf(decidedAt),
        date: 'medium',
        sort: 'desc',
        phone: false,
      },
      decidedBy: {
        text: 'approvals.decides',
        value: ({ decidedBy }) => decidedBy?.name,
        search: true,
        phone: false,
      },
    },
    sortedBy: 'decidedAt',
    filters: { changeType: optionsFilter(typeTexts), status: optionsFilter(resultTexts) },
  });

export function CurrentRequests() {
  const requests = useController(currentList);
  useListTracking(requests, approvalAnalytics);
  return (
    <QelList
      list={requests}
      label="approvals.current"
      onOpen={openRequest}
      empty={
        <QelEmptyStateMessage
          icon="check"
          title="approvals.current.none"
          description="approvals.current.noneText"
        />
      }
    />
  );
}

export function PastRequests() {
  const requests = useController(pastList);
  useListTracking(requests, approvalAnalytics);
  return (
    <QelList
      list={requests}
      label="approvals.history"
      onOpen={openRequest}
      empty={
        <QelEmptyStateMessage
          title="approvals.history.none"
          description="approvals.history.noneText"
        />
      }
    />
  );
}
