import './requests.css';
import {
  APPROVAL_REQUESTS_CHANGED,
  type ApprovalRequest,
  approvals,
  changeTypes,
} from '@vandrel/company/approvals';
import { useController } from '@vandrel/framework/controller';
import { EditDrawer } from '@vandrel/framework/edit-drawer';
import { isRefusal, UserCancellationError } from '@vandrel/framework/errors';
import { tellChange } from '@vandrel/framework/eventing';
import { IdempotentRequest } from '@vandrel/framework/idempotent-requests';
import { inject } from '@vandrel/framework/injector';
import { QelAlert } from '@vandrel/framework/kit/alert';
import { QelButton } from '@vandrel/framework/kit/button';
import { useDates } from '@vandrel/framework/kit/dates';
import { EditDrawerFrame } from '@vandrel/framework/kit/edit-drawer-frame';
import { Fact, Facts } from '@vandrel/framework/kit/facts';
import { QelField } from '@vandrel/framework/kit/field';
import { HiddenValue } from '@vandrel/framework/kit/secret';
import { codeText, joinNames, useText } from '@vandrel/framework/locale';
import { PartyNotificationFactory } from '@vandrel/framework/notices';
import { observed } from '@vandrel/framework/observed';
import type { Place } from '@vandrel/framework/place';
import { userInfo } from '@vandrel/framework/user';
import { isEqual } from 'es-toolkit';
import { observer } from 'mobx-react-lite';
import { focusOnceDrawn } from '../../focus-once-drawn';
import { approvalAnalytics } from '../approval-analytics';
import type { ApprovalKey } from '../texts/en';
import { concernedName, otherRequesterName } from './concerned';
import { loadRequests } from './requests';
import { RequestStatusCell } from './status';

export interface ApprovalRequestDrawerContext {
  request: ApprovalRequest;
}
type Decision = 'APPROVED' | 'DECLINED';
const decisions = {
  APPROVED: { text: 'approvals.request.approve', toast: 'approvals.request.approved' },
  DECLINED: { text: 'approvals.request.decline', toast: 'approvals.request.declined' },
} as const satisfies Record<Decision, Record<string, ApprovalKey>>;

class RequestController {
  readonly edit = new EditDrawer<{ reason: string }, ApprovalRequestDrawerContext>({
    open: () => ({ reason: '' }),
    save: ({ reason }, { request }) =>
      this.decide(request, this.isDeclining ? 'DECLINED' : 'APPROVED', reason),
    toast: (decision) => decisions[decision as Decision].toast,
  });
  /** True after the user has chosen to decline. They can then enter a reason. */
  isDeclining = false;
  /** The request after another user has already decided on it or canceled it. */
  settledRequest: ApprovalRequest | undefined = undefined;
  private readonly decision = new IdempotentRequest({ isShared: true });

  constructor() {
    observed(this);
  }
  connect(place: Place) {
    return this.edit.connect(place);
  }

  get request(): ApprovalRequest | undefined {
    return this.settledRequest ?? this.edit.context?.request;
  }
  get canDecide(): boolean {
    return this.settledRequest === undefined && this.request?.canDecide === true;
  }

  decline(): void {
    this.isDeclining = true;
  }

  private async decide(
    request: ApprovalRequest,
    status: Decision,
    reason: string,
  ): Promise<Decision> {
    const { id, changeType, about } = request;
    const { caid } = this.edit.company;
    const body = { status, ...(reason.trim() && { reason: reason.trim() }) };
    await this.decision.send(
      () => approvals.decide({ caid, id }, body),
      () => this.checkStored(request, status),
    );
    approvalAnalytics.decide(changeType, status);
    if (about?.weid)
      inject(PartyNotificationFactory).emitPartyItem('vandrel.app.approvals', about.weid, {
        workerInfo: { weid: about.weid },
      });
    return status;
  }

  /**
   * Resolves to true if the decision is already stored, and to an error if the request was changed,
   * canceled or decided by another user.
   */
  private async checkStored(request: ApprovalRequest, status: Decision): Promise<boolean | Error> {
    const { caid } = this.edit.company;
    const isIt = ({ id }: ApprovalRequest) => id === request.id;
    const openRequests = await loadRequests(caid, 'current');
    const pending = openRequests.find(isIt);
    // Users must see what they decide on, such as the account to which pay goes.
    if (pending && !isEqual(pending.changes, request.changes))
      return this.overtaken(request, { status: 'WITHDRAWN' });
    if (pending) return false;
    // Users who can decide on requests may not be allowed to see the history.
    const history = await approvals
      .requests({ caid, state: 'history' })
      .catch((error) => (isRefusal(error) ? [] : Promise.reject(error)));
    const decided: Partial<ApprovalRequest> = history.find(isIt) ?? {};
    const { guid } = userInfo();
    // Some services don't tell who has decided.
    const isOwnDecision = (decided.decidedBy?.guid ?? guid) === guid;
    return (decided.status === status && isOwnDecision) || this.overtaken(request, decided);
  }

  /** Shows the request as it is now, and returns the error that ends the save. */
  private overtaken(request: ApprovalRequest, present: Partial<ApprovalRequest>): Error {
    this.settledRequest = { ...request, status: undefined, ...present, changes: request.changes };
    this.edit.change({ reason: '' });
    tellChange(APPROVAL_REQUESTS_CHANGED);
    return new UserCancellationError('Somebody else has decided on this request.');
  }
}

export const RequestDrawer = observer(function RequestDrawer() {
  const text = useText<ApprovalKey>();
  const controller = useController(() => new RequestController());
  const { edit, request, canDecide, isDeclining } = controller;
  const decision = isDeclining ? 'DECLINED' : 'APPROVED';
  const title = request
    ? codeText('approvals.type.', request.changeType)
    : text('approvals.request');
  return (
    <EditDrawerFrame
      edit={edit}
      title={title}
      subtitle={request && concernedName(request)}
      save={canDecide ? decisions[decision].text : null}
      actions={
        canDecide &&
        !isDeclining && (
          <QelButton
            text="approvals.request.decline"
            waiting={edit.isSending}
            onClick={controller.decline}
          />
        )
      }
    >
      {() =>
        request && (
          <>
            {controller.settledRequest && <SettledNotice request={controller.settledRequest} />}
            <RequestFacts request={request} />
            {canDecide && isDeclining && (
              <QelField {...edit.field('reason')} label="approvals.request.ownReason">
                {(control) => <textarea {...control} ref={focusOnceDrawn} rows={3} />}
              </QelField>
            )}
            {!canDecide && request.status === 'PENDING' && <OtherApprovers request={request} />}
          </>
        )
      }
    </EditDrawerFrame>
  );
});

/** Says who was faster, or that the request was canceled. */
function SettledNotice({
  request: { status, requestedBy, decidedBy },
}: ApprovalRequestDrawerContext) {
  if (status === 'WITHDRAWN') {
    const requester = requestedBy?.name;
    return (
      <QelAlert
        status="INFORMATION"
        text={requester ? 'approvals.request.withdrawnNamed' : 'approvals.request.withdrawnText'}
        args={[requester]}
      />
    );
  }
  const name = decidedBy?.name;
  return (
    <QelAlert
      status="INFORMATION"
      header="approvals.request.quicker"
      text={name ? 'approvals.request.quickerNamed' : 'approvals.request.quickerText'}
      args={[name]}
    />
  );
}

function OtherApprovers({ request: { approvers = [] } }: ApprovalRequestDrawerContext) {
  const text = useText<ApprovalKey>();
  const names = approvers.flatMap(({ name }) => name ?? []);
  return (
    <p>
      {names.length > 0
        ? text('approvals.request.othersNamed', joinNames(names, 'disjunction'))
        : text('approvals.request.others')}
    </p>
  );
}

function RequestFacts({ request }: ApprovalRequestDrawerContext) {
  const text = useText<ApprovalKey>();
  const dates = useDates();
  const {
    changeType,
    status,
    requestedBy,
    requestedAt,
    comment,
    changes = [],
    decidedBy,
    decidedAt,
    reason,
  } = request;
  return (
    <Facts className="approval-facts">
      {changes.map(({ name, before, after }) => (
        <Fact key={name} label={name}>
          {after === null ? <HiddenValue /> : (after ?? '–')}
          {before && (
            <>
              {' '}
              <span className="sr-only">{text('approvals.request.before')}</span>{' '}
              <del>{before}</del>
            </>
          )}
        </Fact>
      ))}
      <Fact label="approvals.requestedBy">{otherRequesterName(request)}</Fact>
      {/* Requesters can enter any name, even that of a colleague. */}
      {changeType === changeTypes.clientAccess && (
        <Fact label="approvals.email">{requestedBy?.email}</Fact>
      )}
      <Fact label="approvals.requestedAt">{dates.moment(requestedAt, 'medium')}</Fact>
      <Fact label="approvals.request.comment">{comment}</Fact>
      {status && status !== 'PENDING' && (
        <>
          <Fact label="approvals.status">
            <RequestStatusCell row={request} />
          </Fact>
          <Fact label="approvals.decides">{decidedBy?.name}</Fact>
          <Fact label="approvals.decidedAt">{dates.moment(decidedAt, 'medium')}</Fact>
          <Fact label="approvals.request.reason">{reason}</Fact>
        </>
      )}
    </Facts>
  );
}
