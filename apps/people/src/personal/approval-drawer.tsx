import {
  areApprovalsAvailable,
  approvals as companyApprovals,
  openApprovals,
  type RequestStatus,
} from '@vandrel/company/approvals';
import { Action } from '@vandrel/framework/action';
import { useController } from '@vandrel/framework/controller';
import { DrawerBase } from '@vandrel/framework/drawer-base';
import { httpStatusOf, isRefusal, objection } from '@vandrel/framework/errors';
import { IdempotentRequest } from '@vandrel/framework/idempotent-requests';
import { QelButton } from '@vandrel/framework/kit/button';
import { useDates } from '@vandrel/framework/kit/dates';
import { DrawerFrame } from '@vandrel/framework/kit/drawer-frame';
import { Fact, Facts } from '@vandrel/framework/kit/facts';
import { QelMessages } from '@vandrel/framework/kit/messages';
import { isSame } from '@vandrel/framework/known-record';
import { useText } from '@vandrel/framework/locale';
import { loadRights, withHiddenValues } from '@vandrel/framework/rights';
import { toast } from '@vandrel/framework/toasts';
import { guardedFieldRights } from '@vandrel/people/codes';
import { nameOf, type Person } from '@vandrel/people/person';
import type {
  OfficialData,
  PersonalApproval,
  PersonalChangeRequest,
} from '@vandrel/people/records';
import { observer } from 'mobx-react-lite';
import {
  changeApprovalService,
  peopleService,
  personAddressParams,
  refreshOnFailure,
  tellPersonChange,
} from '../data/people-service';
import type { Key } from '../texts/en';
import { letterText } from './addresses';
import { requestAsSeen } from './seen';
import { birthdayText, TextOrDots } from './text-or-dots';

export interface ApprovalDrawerContext {
  person: Person;
  request: PersonalChangeRequest;
}

const messages = 'people-approval';
const labels = {
  firstName: 'people.names.legalFirst',
  lastName: 'people.names.legalLast',
  companyName: 'people.personal.companyName',
  taxId: 'people.add.taxId',
  birthDate: 'people.personal.birthday',
  address: 'people.personal.address',
  deliveryAddress: 'people.personal.deliveryAddress',
} as const satisfies Record<keyof OfficialData, Key>;

interface OfficialValueProps {
  data: OfficialData;
  name: keyof OfficialData;
}

function OfficialValue({ data, name }: OfficialValueProps) {
  const value = data[name];
  if (value === undefined) return null;
  // The user may not see the value, only that it exists.
  if (!value) return <TextOrDots text={null} />;
  if (typeof value === 'object') return letterText(value);
  return name === 'birthDate' ? birthdayText(value) : value.replaceAll('*', '•');
}

/**
 * Declines the change. Some services can't do that, and then the employee has to request another
 * change.
 */
async function decline(params: object, approval: PersonalApproval): Promise<void> {
  try {
    await changeApprovalService.decline(params, approval);
  } catch (error) {
    throw httpStatusOf(error) === 404 ? objection('people.approval.noDecline') : error;
  }
}

class ApprovalController extends DrawerBase<ApprovalDrawerContext> {
  readonly approving = new Action(
    () => this.decide('APPROVED', changeApprovalService.approve, 'people.approval.approved'),
    messages,
  );
  readonly declining = new Action(
    () => this.decide('DECLINED', decline, 'people.approval.declined'),
    messages,
  );
  private readonly decision = new IdempotentRequest({ isShared: true });

  private async decide(
    status: RequestStatus,
    send: typeof decline | typeof changeApprovalService.approve,
    successText: Key,
  ): Promise<void> {
    const { person, request } = this.context!;
    const { workerId, clientId, ssoCaid, weid } = person.key;
    const approval = { workerId, clientId, ssoCaid, changeRequestId: request.id, weid };
    const find = async () => {
      const pending = await peopleService.pendingChange(personAddressParams(person.key));
      // If an earlier decision may have arrived, the request may be gone for that reason.
      if (pending?.id === request.id || !this.decision.isInDoubt) {
        await this.mustBeAsShown(pending);
        return false;
      }
      const history = companyApprovals.requests({ caid: ssoCaid, state: 'history' });
      // Some services have no history of requests, so their refusal counts as an empty list.
      const decidedRequests = await history.catch((error) =>
        isRefusal(error) ? [] : Promise.reject(error),
      );
      const decided = decidedRequests.find(({ id }) => id === request.id);
      if (!decided) return 'untold';
      return decided.status === status || objection('people.approval.overtaken');
    };
    await refreshOnFailure(
      person.key,
      this.decision.send(() => send({}, approval), find),
    );
    tellPersonChange(person.key);
    await this.goBack();
    void toast(successText);
  }

  /**
   * Throws if the request has changed since it was opened. A colleague may have decided on it, or
   * the employee may have changed it. The drawer then shows the current request, and the decision
   * isn't sent.
   */
  private async mustBeAsShown(pending: PersonalChangeRequest | undefined) {
    const { person, request } = this.context!;
    if (!pending) throw objection('people.approval.overtaken');
    const isUnchanged = !pending.wished || isSame(pending.wished, withHiddenValues(request.wished));
    if (pending.id === request.id && isUnchanged) return;
    const rights = await loadRights(person.key.ssoCaid, guardedFieldRights);
    this.context = { person, request: { ...request, ...requestAsSeen(pending, rights) } };
    throw objection('people.approval.overtaken');
  }
}

/**
 * The drawer in which an administrator approves or declines a change of a person's official data.
 */
export const ApprovalDrawer = observer(function ApprovalDrawer() {
  const text = useText<Key>();
  const dates = useDates();
  const drawer = useController(() => new ApprovalController());
  const { context, approving, declining } = drawer;
  if (!context) return <DrawerFrame title="people.approval.title" />;
  const {
    requestedBy,
    requestedOn,
    effectiveDate,
    wished = {},
    present = {},
    mayApprove,
  } = context.request;
  const isBusy = approving.isRunning || declining.isRunning;
  const actions = mayApprove && (
    <>
      <QelButton
        text="people.approval.decline"
        loading={declining.isRunning}
        waiting={isBusy}
        onClick={() => void declining.run()}
      />
      <QelButton
        kind="primary"
        text="people.approval.approve"
        loading={approving.isRunning}
        waiting={isBusy}
        onClick={() => void approving.run()}
      />
    </>
  );
  return (
    <DrawerFrame
      title="people.approval.title"
      subtitle={nameOf(context.person.names)}
      actions={actions}
    >
      <div className="people-record">
        <QelMessages id={messages} />
        <Facts className="people-changes">
          {(Object.keys(labels) as (keyof OfficialData)[]).map((name) => (
            <Fact key={name} label={labels[name]}>
              {wished[name] !== undefined && (
                <>
                  <span>
                    <OfficialValue data={wished} name={name} />
                  </span>
                  <span className="sr-only"> {text('people.history.before')} </span>
                  <del>
                    <OfficialValue data={present} name={name} />
                  </del>
                </>
              )}
            </Fact>
          ))}
          <Fact label="people.approval.from">{dates.day(effectiveDate)}</Fact>
          <Fact label="people.approval.by">{requestedBy}</Fact>
          <Fact label="people.approval.on">{dates.moment(requestedOn, 'medium')}</Fact>
        </Facts>
        {Object.keys(wished).length === 0 && (
          <p className="people-note">{text('people.approval.untold')}</p>
        )}
        {!mayApprove && <p className="people-note">{text('people.approval.others')}</p>}
        {areApprovalsAvailable() && (
          <div>
            <QelButton
              kind="tertiary"
              size="small"
              text="people.approval.all"
              onClick={() => openApprovals()}
            />
          </div>
        )}
      </div>
    </DrawerFrame>
  );
});
