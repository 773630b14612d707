import './check-detail.css';
import { useController } from '@vandrel/framework/controller';
import { inject } from '@vandrel/framework/injector';
import { QelAlert } from '@vandrel/framework/kit/alert';
import { QelButton } from '@vandrel/framework/kit/button';
import { DrawerFrame } from '@vandrel/framework/kit/drawer-frame';
import { IconButton } from '@vandrel/framework/kit/icon-button';
import { KeyFigure, KeyFigures } from '@vandrel/framework/kit/key-figures';
import { QelLoad } from '@vandrel/framework/kit/load';
import { QelMessages } from '@vandrel/framework/kit/messages';
import { Money } from '@vandrel/framework/kit/money';
import { QelReusableError } from '@vandrel/framework/kit/reusable-error';
import { QelTabs } from '@vandrel/framework/kit/tabs';
import { useText } from '@vandrel/framework/locale';
import { messageStatusOf } from '@vandrel/framework/messages';
import { ZrtButton } from '@vandrel/zarnet/react/button';
import { observer } from 'mobx-react-lite';
import { type KeyboardEvent, useEffect, useRef } from 'react';
import { AssignmentsCard } from '../assignments/assignments-card';
import type { PayrollCheck } from '../model/payroll-check';
import { checkStatusOf, Status } from '../pay-entry/check-status';
import { ConflictChoice } from '../pay-entry/conflict-choice';
import { interceptSaveKey } from '../pay-entry/fields';
import { checkName } from '../services/check-name';
import { distributionMessageArea, distributionNotSavedText } from '../services/distributions';
import { PayrollTimeFormatterService } from '../services/payroll-time-formatter-service';
import { CheckDetailController, checkDetailMessageAreaOf } from './check-detail-controller';
import { CheckSettings } from './check-settings';
import { AddCheck } from './pay/add-check';
import { PayLines } from './pay/pay-lines';
import { PrintCheck } from './print/print-check';
import { TaxCards } from './taxes/tax-cards';
import type { Key } from './texts/en';

const autoId = 'vandrel.app.payroll.drawer.checkDetail';

export const CheckDetailDrawer = observer(function CheckDetailDrawer() {
  const text = useText<Key>();
  const details = useController(() => new CheckDetailController());
  const { payee, check, isEditable, isSaving } = details;
  const name = payee?.getFullNameV2({ isFirstNameFirst: true }) ?? text('payroll.check.title');
  const title = details.canOpenPayee ? (
    // The button needs its own label. The heading around it takes its name from its direct content,
    // not from slotted content.
    <ZrtButton
      role="link"
      aria-label={name}
      data-vndlautoid={`${autoId}.payee`}
      onClick={() => void details.openPayee()}
    >
      {name}
    </ZrtButton>
  ) : (
    name
  );
  const saveWithKey = (event: KeyboardEvent) => {
    const isSaveKey = interceptSaveKey(event);
    if (isSaveKey && isEditable && !isSaving && check?.isUIDirty()) void details.save();
  };
  const actions = check && (isEditable || details.isVoidInOpenPayroll) && (
    <>
      <QelButton
        kind="tertiary"
        destructive
        text="payroll.check.delete"
        autoId={`${autoId}.delete`}
        disabled={!details.canDelete}
        onClick={() => void details.delete()}
      />
      {isEditable && (
        <QelButton
          kind="primary"
          text={
            check.isUIDirty() || check.isNewCheck() ? 'payroll.entry.save' : 'payroll.entry.saved'
          }
          autoId={`${autoId}.save`}
          loading={isSaving}
          waiting={!check.isUIDirty()}
          onClick={() => void details.save()}
        />
      )}
    </>
  );
  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: the keys are those of the fields in it.
    <div className="payroll-check-drawer" onKeyDown={saveWithKey}>
      <DrawerFrame title={title} subtitle={<PayeeNavigation details={details} />} actions={actions}>
        {details.payee && (
          <QelMessages key={details.payee.id} id={checkDetailMessageAreaOf(details.payee)} />
        )}
        {check ? (
          <Checks details={details} check={check} />
        ) : (
          <QelLoad
            className="payroll-check-detail"
            load={details.loading}
            header="payroll.check.failed"
          >
            {() => text('payroll.check.none')}
          </QelLoad>
        )}
      </DrawerFrame>
    </div>
  );
});

/** The buttons for the previous and next payee, and the payee's notes. */
const PayeeNavigation = observer(function PayeeNavigation({
  details,
}: {
  details: CheckDetailController;
}) {
  const text = useText<Key>();
  const { payee, payeeIndex, payeeCount, hasPreviousPayee, hasNextPayee, notesText, canOpenPayee } =
    details;
  if (payeeIndex === 0) return null;
  return (
    <span className="payroll-check-payees">
      <IconButton
        icon="arrow-line-left"
        label={text('payroll.check.previous')}
        data-vndlautoid={`${autoId}.previousPayee`}
        disabled={!hasPreviousPayee}
        onClick={() => void details.moveToPreviousPayee()}
      />
      <span role="status">
        <span className="sr-only">{payee?.getFullNameV2({ isFirstNameFirst: true })}</span>{' '}
        {text('payroll.check.payee', payeeIndex, payeeCount)}
      </span>
      <IconButton
        icon="arrow-line-right"
        label={text('payroll.check.next')}
        data-vndlautoid={`${autoId}.nextPayee`}
        disabled={!hasNextPayee}
        onClick={() => void details.moveToNextPayee()}
      />
      {notesText && canOpenPayee && (
        <ZrtButton
          role="link"
          data-vndlautoid={`${autoId}.notes`}
          onClick={() => void details.openPayee('notes')}
        >
          {notesText}
        </ZrtButton>
      )}
      {notesText && !canOpenPayee && <span>{notesText}</span>}
    </span>
  );
});

const Checks = observer(function Checks({
  details,
  check,
}: {
  details: CheckDetailController;
  check: PayrollCheck;
}) {
  const { checks, payee, drawer, collapsed, toggleTaxes, isLeaving } = details;
  const tabs = checks.map((one) => {
    const hasStatus = one.isUIDirty() || one.needsAttention;
    return {
      id: one.id.correlationId!,
      text: checkName(one),
      mark: hasStatus ? <Status status={checkStatusOf(one)} /> : undefined,
    };
  });
  const { correlationId } = check.id;
  const selectCheck = (id: string) => {
    const selected = checks.find((one) => one.id.correlationId === id)!;
    void details.selectCheck(selected);
  };
  return (
    <QelTabs
      className="payroll-check-detail"
      label="payroll.check.checks"
      tabs={tabs}
      value={correlationId}
      onChange={selectCheck}
      actions={!payee?.isVendor && <AddCheck details={details} />}
    >
      <div className="payroll-check-shown" inert={isLeaving} aria-busy={isLeaving}>
        <Findings key={`${correlationId} findings`} check={check} details={details} />
        <Figures check={check} />
        <PayLines key={correlationId} check={check} details={details} />
        {!payee?.isVendor && (
          <>
            <AssignmentsCard
              key={`${correlationId} charge`}
              check={check}
              isEditable={details.isEditable}
            />
            <TaxCards
              key={`${correlationId} taxes`}
              check={check}
              drawer={drawer}
              collapsed={collapsed}
              onToggle={toggleTaxes}
            />
            <CheckSettings key={`${correlationId} settings`} check={check} details={details} />
            <PrintCheck key={`${correlationId} printing`} check={check} />
          </>
        )}
      </div>
    </QelTabs>
  );
});

/** The service's messages about the check. */
const Findings = observer(function Findings({
  check,
  details,
}: {
  check: PayrollCheck;
  details: CheckDetailController;
}) {
  const element = useRef<HTMLDivElement>(null);
  const { isLeaving } = details;
  const { messages, messagesToShow, conflictingRecord } = check;
  const isEmpty = messagesToShow.length === 0 && !conflictingRecord;
  // `QelReusableError` shows this error, with a retry button.
  const alerts = messagesToShow.filter(({ messageId }) => messageId !== distributionNotSavedText);
  useEffect(() => {
    if (messages.length === 0 || isLeaving) return;
    // The user may have pressed a button at the bottom. The first field with an error gets the
    // focus, because it shows its error itself. Without one, the messages are scrolled into view.
    const checkElement = element.current?.parentElement;
    const faultyField = checkElement?.querySelector<HTMLElement>('[aria-invalid=true]');
    if (faultyField) faultyField.focus();
    else element.current?.scrollIntoView({ block: 'nearest' });
  }, [messages, isLeaving]);
  return (
    <div ref={element} className={isEmpty ? undefined : 'payroll-check-findings'} hidden={isEmpty}>
      <QelReusableError
        id={distributionMessageArea}
        onRetry={() => details.retryAssignmentSave()}
      />
      {alerts.map((message) => (
        <QelAlert
          key={message.messageText}
          status={messageStatusOf(message)}
          text={message.messageText}
        />
      ))}
      <ConflictChoice check={check} m3HandlerId={checkDetailMessageAreaOf(check.payee)} />
    </div>
  );
});

/**
 * The totals of the check, such as net pay. The service calculates them when the check is saved.
 */
const Figures = observer(function Figures({ check }: { check: PayrollCheck }) {
  const isSaved = !check.isNewCheck() && !check.isUIDirty();
  const isKnown = isSaved || check.checkParameters.checkEntryMethod !== 'NTOG';
  return (
    <KeyFigures>
      <KeyFigure label="payroll.check.net">
        {isSaved && <Money amount={check.total && check.netPayAmount} />}
      </KeyFigure>
      <KeyFigure label="payroll.check.gross">{isKnown && <Money amount={check.total} />}</KeyFigure>
      {!check.payee.isVendor && (
        <KeyFigure label="payroll.check.hours">
          {inject(PayrollTimeFormatterService).textOf(check.totalHours)}
        </KeyFigure>
      )}
    </KeyFigures>
  );
});
