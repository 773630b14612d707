import './pay-entry.css';
import { useController } from '@vandrel/framework/controller';
import { useMedia } from '@vandrel/framework/device';
import { inject } from '@vandrel/framework/injector';
import { QelAlert } from '@vandrel/framework/kit/alert';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { QelMessages } from '@vandrel/framework/kit/messages';
import { QelReusableErrorInline } from '@vandrel/framework/kit/reusable-error';
import { useText } from '@vandrel/framework/locale';
import { observer } from 'mobx-react-lite';
import type { CSSProperties } from 'react';
import { PayrollApplicationConstants } from '../constants';
import { PayrollStage } from '../stage/payroll-stage';
import { StageActions } from '../stage/stage-actions';
import { columnWidths } from './columns';
import { useListMode, useRoomUnderBar } from './fields';
import { PayTotals } from './pay-totals';
import { PayeeSearch } from './payee-search';
import { PayeeTable } from './payee-table';
import { PayrollGroupedViewComponent } from './payroll-grouped-view-component';
import { PayrollSaveButton } from './payroll-save-button';
import { TableHead } from './table-head';
import type { Key } from './texts/en';

/** The pay-entry screen in its grouped layout. */
export const PayEntryView = observer(function PayEntryView() {
  const text = useText<Key>();
  const layout = useController(() => new PayrollGroupedViewComponent());
  const stage = inject(PayrollStage);
  const isPhone = useMedia('max-width: 760px');
  const isList = useListMode();
  const { sections } = layout;
  const bar = useRoomUnderBar();
  const save = layout.payrollState.isOpenForEntry && !layout.hideGridSaveBtn && (
    <PayrollSaveButton saveButtonState={layout.saveBtnState} onSave={() => void layout.saveChecks()} />
  );
  if (layout.payEntryStateManager.getTotalWorkerCount() === 0) return <QelEmptyStateMessage title={text('payroll.entry.nobody')} />;
  return (
    <>
      <StageActions>
        {isPhone && save}
        {stage.hasNext && (
          <QelButton
            kind="primary"
            text={text(layout.payrollState.isOpenForEntry ? 'payroll.entry.review' : 'payroll.entry.toSubmission')}
            loading={stage.isBusy}
            onClick={() => void stage.next(layout.tellFirst)}
          />
        )}
      </StageActions>
      <PayTotals layout={layout} />
      <section className="payroll-entry" style={columnWidths as CSSProperties}>
        <div ref={bar} className="payroll-entry-bar">
          <Notices layout={layout} />
          <div className="payroll-entry-tools">
            <PayeeSearch sections={sections} />
            {!isList && <small>{layout.payrollState.isOpenForEntry && text('payroll.entry.keys')}</small>}
            {!isPhone && save}
          </div>
          {!isList && sections.rows.length > 0 && <TableHead sections={sections} />}
        </div>
        {sections.rows.length > 0 ? (
          <PayeeTable layout={layout} />
        ) : (
          <div className="payroll-entry-nobody">
            <p>{text('payroll.entry.notFound', sections.searchText)}</p>
            <QelButton text={text('payroll.entry.showAll')} onClick={() => sections.filterWorkers('')} />
          </div>
        )}
      </section>
    </>
  );
});

/** Messages and warnings, which stay in sight above the list. */
const Notices = observer(function Notices({ layout }: { layout: PayrollGroupedViewComponent }) {
  const text = useText<Key>();
  const { inSight } = layout;
  const refused = layout.checkUtility.countedRefusals.length;
  return (
    <>
      <QelMessages id={layout.M3_HANDLER_ID} />
      {refused > 0 && (
        <QelAlert status="ERROR" header={text('payroll.entry.refused', refused)} text={text('payroll.entry.refusedText')}>
          <QelButton text={text('payroll.entry.showNext')} onClick={() => layout.revealNext()} />
        </QelAlert>
      )}
      <QelMessages id={PayrollApplicationConstants.PAYALL_GROUPVIEW_REFRESH_M3_HANDLER_ID} />
      {inSight.hasFailed && (
        <QelReusableErrorInline
          header={text('payroll.entry.loadFailed')}
          text={text('payroll.entry.loadFailedText')}
          onRetry={inSight.load}
        />
      )}
      {layout.showCheckStubBlockNotification && (
        <QelAlert
          status="INFORMATION"
          text={text('payroll.entry.checkStubBlock', layout.checkStubBlock!.checkStubRuleName)}
          onDismiss={() => layout.closeCheckStubBlockNotification()}
        />
      )}
      {layout.isOutdated && (
        <QelAlert status="INFORMATION" header={text('payroll.entry.outdated')} text={text('payroll.entry.outdatedText')}>
          <QelButton text={text('payroll.entry.refresh')} onClick={() => void layout.refresh()} />
        </QelAlert>
      )}
    </>
  );
});
