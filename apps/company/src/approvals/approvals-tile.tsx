import './requests/requests.css';
import {
  APPROVAL_REQUESTS_CHANGED,
  APPROVAL_RULES_CHANGED,
  type ApprovalRequest,
  openApprovals,
} from '@vandrel/company/approvals';
import { GlobalStateService } from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelCard } from '@vandrel/framework/kit/card';
import { QelCardList, QelRow } from '@vandrel/framework/kit/rows';
import { codeText, useText } from '@vandrel/framework/locale';
import { countText } from '@vandrel/framework/money';
import { useTile } from '@vandrel/framework/tile';
import { concernedName, otherRequesterName } from './requests/concerned';
import { openRequest } from './requests/open-request';
import { loadRequests } from './requests/requests';
import type { ApprovalKey } from './texts/en';

const maxRequests = 3;

function Request(request: ApprovalRequest) {
  const text = useText<ApprovalKey>();
  const requester = otherRequesterName(request);
  return (
    <span className="approval-request">
      <strong>{concernedName(request)}</strong>
      <span>{codeText('approvals.type.', request.changeType)}</span>
      {requester && <small>{text('approvals.requestedByName', requester)}</small>}
    </span>
  );
}

/**
 * The dashboard tile with requests that the user has to approve. It only appears if there are any,
 * but then stays after all are decided.
 */
export function ApprovalsTile() {
  const text = useText<ApprovalKey>();
  const waiting = useTile({
    load: async ({ caid }) => {
      const requests = await loadRequests(caid, 'current');
      return requests.filter(({ canDecide }) => canDecide);
    },
    hasTasks: (own) => own.length > 0,
    follows: [APPROVAL_REQUESTS_CHANGED, APPROVAL_RULES_CHANGED],
  });
  if (!waiting) return null;
  const openAll = () => {
    const { app } = inject(GlobalStateService).getState();
    openApprovals(app?.id === 'TASKS' ? text('approvals.tasks') : undefined);
  };
  return (
    <QelCard
      header="approvals.title"
      description={
        waiting.length > 0
          ? text('approvals.tile.count', countText(waiting.length))
          : 'approvals.current.none'
      }
      actions={<QelButton kind="tertiary" text="approvals.all" onClick={openAll} />}
    >
      <QelCardList>
        {waiting.slice(0, maxRequests).map((request) => (
          <QelRow key={request.id} onOpen={() => openRequest(request)}>
            <Request {...request} />
          </QelRow>
        ))}
      </QelCardList>
    </QelCard>
  );
}
