import { APPROVAL_REQUESTS, type ApprovalRequest, approvals, openApprovals } from '@vandrel/company/approvals';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelCard } from '@vandrel/framework/kit/card';
import { QelRow, QelRows } from '@vandrel/framework/kit/rows';
import { codeText, useText } from '@vandrel/framework/locale';
import { useTile } from '@vandrel/framework/tile';
import { openRequest } from './requests/open-request';
import type { ApprovalKey } from './texts/en';

const shownAtOnce = 3;

/** What waits for the user's own word. Nothing shows where there is nothing. */
async function waitingFor(caid: string): Promise<ApprovalRequest[] | undefined> {
  const waiting = (await approvals.requests({ caid, state: 'current' })).filter(({ id, canDecide }) => id && canDecide);
  return waiting.length > 0 ? waiting : undefined;
}

export function ApprovalsTile() {
  const text = useText<ApprovalKey>();
  const waiting = useTile({ load: ({ caid }) => waitingFor(caid), follows: APPROVAL_REQUESTS });
  if (!waiting) return null;
  return (
    <QelCard
      header={text('approvals.title')}
      description={text('approvals.tile.count', waiting.length)}
      actions={<QelButton kind="tertiary" text="approvals.all" onClick={openApprovals} />}
    >
      <QelRows>
        {waiting.slice(0, shownAtOnce).map((request) => (
          <QelRow key={request.id} onOpen={() => openRequest(request)}>
            <span>{codeText('approvals.type.', request.changeType)}</span>
            <small>{request.requestedBy?.name}</small>
          </QelRow>
        ))}
      </QelRows>
    </QelCard>
  );
}
