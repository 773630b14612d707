import '../health.css';
import { areApprovalsAvailable, openApprovals } from '@vandrel/company/approvals';
import { dayOf } from '@vandrel/core/day';
import { useController } from '@vandrel/framework/controller';
import { QelButton } from '@vandrel/framework/kit/button';
import { useDates } from '@vandrel/framework/kit/dates';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { Facts } from '@vandrel/framework/kit/facts';
import { QelLoad } from '@vandrel/framework/kit/load';
import { QelMessages } from '@vandrel/framework/kit/messages';
import { useText } from '@vandrel/framework/locale';
import type { BankAccount } from '@vandrel/payroll/records';
import { ZrtButton } from '@vandrel/zarnet/react/button';
import { observer } from 'mobx-react-lite';
import { HealthFlow } from '../flow';
import { HealthHeader } from '../health-header';
import { IssueQueueCards } from '../issue-queue-cards';
import type { Key } from '../texts/en';
import {
  type BankChangeItem,
  BankChangesController,
  bankChangeMessageAreaOf,
} from './bank-changes-controller';

const ids = 'vandrel.payroll.dashboard';

/** Lists changes of employees' bank accounts that the company has to approve. */
export const BankChanges = observer(function BankChanges() {
  const flow = useController(() => new HealthFlow());
  const controller = useController(() => new BankChangesController(flow));
  return (
    <div className="health">
      <HealthHeader flow={flow} title="health.banks.title" autoId="outstandingApprovals" />
      <QelLoad autoId="outstanding-approvals-boundary" load={controller.issue.queue}>
        {(queue) => (
          <>
            {queue.items.length === 0 && (
              <QelEmptyStateMessage icon="notification-checked" title="health.banks.none" />
            )}
            <IssueQueueCards queue={queue} statusText={(status) => `health.banks.status.${status}`}>
              {(item) => <Decision item={item} controller={controller} />}
            </IssueQueueCards>
          </>
        )}
      </QelLoad>
      {!flow.isFromEmail && areApprovalsAvailable() && (
        <div className="health-more">
          <QelButton
            kind="tertiary"
            size="small"
            text="health.banks.all"
            onClick={() => openApprovals()}
          />
        </div>
      )}
    </div>
  );
});

const decisions = [
  { action: 'DECLINE', kind: 'secondary', label: 'health.banks.decline' },
  { action: 'APPROVE', kind: 'primary', label: 'health.banks.approve' },
] as const;

const Decision = observer(function Decision({
  item,
  controller,
}: {
  item: BankChangeItem;
  controller: BankChangesController;
}) {
  const text = useText<Key>();
  const dates = useDates();
  const { deciding } = controller;
  const { present, wished, requestedAt } = item.change;
  const accountText = (account: BankAccount) => {
    const { bankName = '–', accountType = '', accountNumber = '', percent = '–' } = account;
    const values = [bankName, accountType, accountNumber];
    return Number(percent) === 100
      ? text('health.banks.account', ...values)
      : text('health.banks.share', percent, ...values);
  };
  const accountTexts = (accounts: readonly BankAccount[] | undefined) =>
    // Employees without an account are paid by check.
    accounts?.length === 0 ? text('health.banks.check') : accounts?.map(accountText);
  return (
    <>
      <QelMessages id={bankChangeMessageAreaOf(item.id)} />
      {requestedAt && (
        <p className="health-hint">
          {text('health.banks.requested', dates.day(dayOf(requestedAt)))}
        </p>
      )}
      <Facts>
        <RemediationLineItem label={text('health.banks.present')} value={accountTexts(present)} />
        <RemediationLineItem label={text('health.banks.wished')} value={accountTexts(wished)} />
      </Facts>
      <div className="health-actions" data-testid={`${ids}.remediationForm`}>
        {decisions.map(({ action, kind, label }) => {
          const isSending = deciding.isRunningFor(item, action);
          return (
            <ZrtButton
              key={action}
              data-variant={kind}
              data-testid={`${ids}.remediationForm.${kind}`}
              aria-busy={isSending || undefined}
              disabled={deciding.isRunning && !isSending}
              onClick={() => void deciding.run(item, action)}
            >
              {text(label)}
            </ZrtButton>
          );
        })}
      </div>
    </>
  );
});

function RemediationLineItem({
  label,
  value,
}: {
  label: string;
  value: string | readonly string[] | undefined;
}) {
  const lines = [value ?? []].flat();
  return (
    <div>
      <dt data-testid={`${ids}.remediation.LineItem.label.${label}`}>{label}</dt>
      <dd data-testid={`${ids}.remediation.LineItem.value.${lines.join(' ')}`}>
        {lines.length > 0 ? lines.map((line, index) => <div key={index}>{line}</div>) : '—'}
      </dd>
    </div>
  );
}
