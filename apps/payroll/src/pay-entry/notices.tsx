import { QelAlert } from '@vandrel/framework/kit/alert';
import { QelButton } from '@vandrel/framework/kit/button';
import { Failure } from '@vandrel/framework/kit/failure';
import { QelMessages } from '@vandrel/framework/kit/messages';
import { useText } from '@vandrel/framework/locale';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { PayrollApplicationConstants } from '../constants';
import { useListMode } from './fields';
import type { PayrollEntryViewComponentMixin } from './payroll-entry-view-component-mixin';
import type { Key } from './texts/en';

/** Hints that are shown only once. */
export const PayEntryHints = observer(function PayEntryHints({
  layout,
}: {
  layout: PayrollEntryViewComponentMixin;
}) {
  const text = useText<Key>();
  const { GRID_LAYOUT_GRID } = PayrollApplicationConstants;
  const [isHintClosed, setIsHintClosed] = useState(false);
  /** True if the screen is too narrow for the spreadsheet that the user has chosen. */
  const isListInstead =
    layout.payrollState.gridLayout === GRID_LAYOUT_GRID && layout.gridLayout !== GRID_LAYOUT_GRID;
  const checkStubText = [
    text('payroll.entry.checkStubBlock'),
    layout.checkStubBlock?.checkStubRuleName,
  ]
    .filter(Boolean)
    .join(' · ');
  return (
    <>
      {layout.hasNothingToEnter && (
        <QelAlert
          status="WARNING"
          header="payroll.entry.noEarnings"
          text="payroll.entry.noEarningsText"
        />
      )}
      {isListInstead && !isHintClosed && (
        <QelAlert
          status="INFORMATION"
          text="payroll.entry.listInPlace"
          onDismiss={() => setIsHintClosed(true)}
        />
      )}
      {layout.showCheckStubBlockNotification && (
        <QelAlert
          status="INFORMATION"
          text={checkStubText}
          onDismiss={() => layout.closeCheckStubBlockNotification()}
        />
      )}
      {layout.unflaggedChecks && (
        <QelAlert
          status="INFORMATION"
          text={layout.unflaggedChecks}
          onDismiss={() => layout.closeUnflaggedChecks()}
        />
      )}
    </>
  );
});

/** Messages and warnings. They stay visible above the payees. */
export const PayEntryMessages = observer(function PayEntryMessages({
  layout,
}: {
  layout: PayrollEntryViewComponentMixin;
}) {
  const { checksInSight } = layout;
  return (
    <>
      <QelMessages id={layout.M3_HANDLER_ID} />
      <Refusals layout={layout} />
      <QelMessages id={PayrollApplicationConstants.PAYALL_GROUPVIEW_REFRESH_M3_HANDLER_ID} />
      {checksInSight.hasFailed && (
        <Failure
          header="payroll.entry.loadFailed"
          text="payroll.entry.loadFailedText"
          error={checksInSight.error}
          action={{ text: 'qel.core.label.retry', run: checksInSight.load }}
        />
      )}
      {layout.isOutdated && !layout.isRefreshing && (
        <QelAlert
          status="INFORMATION"
          header="payroll.entry.outdated"
          text="payroll.entry.outdatedText"
        >
          <QelButton text="payroll.entry.refresh" onClick={() => void layout.refresh()} />
        </QelAlert>
      )}
    </>
  );
});

/**
 * One line for all refused checks, which can be expanded. Each payee also shows their own errors.
 */
const Refusals = observer(function Refusals({
  layout,
}: {
  layout: PayrollEntryViewComponentMixin;
}) {
  const text = useText<Key>();
  const checks = layout.checkUtility.unresolvedRefusals;
  // On wide screens, the totals right above have the same button.
  const hasNextButton = useListMode();
  if (checks.length === 0) return null;
  const { messages } = layout.payrollMessageService.getDecoratedMessageGroup(checks);
  const reasons = messages.map(({ messageText }) => messageText);
  const payeeCount = new Set(checks.map(({ payee }) => payee)).size;
  const summary = text(
    payeeCount === 1 ? 'payroll.entry.refusedOne' : 'payroll.entry.refused',
    payeeCount,
  );
  const isList = reasons.length > 1;
  return (
    <QelAlert status="ERROR" text={isList ? undefined : (reasons[0] ?? summary)}>
      {isList && (
        <details>
          <summary>{summary}</summary>
          <ul>
            {reasons.map((reason) => (
              <li key={reason}>{reason}</li>
            ))}
          </ul>
        </details>
      )}
      {hasNextButton && layout.needingAttention.length > 0 && (
        <span slot="top-end">
          <QelButton
            size="small"
            text="payroll.entry.showNext"
            onClick={() => layout.revealNext()}
          />
        </span>
      )}
    </QelAlert>
  );
});
