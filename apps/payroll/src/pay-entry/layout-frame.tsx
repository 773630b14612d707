import './pay-entry.css';
import { useMedia } from '@vandrel/framework/device';
import { inject } from '@vandrel/framework/injector';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { useText } from '@vandrel/framework/locale';
import { observer } from 'mobx-react-lite';
import type { CSSProperties, ReactNode } from 'react';
import { PayrollStage } from '../stage/payroll-stage';
import { StageActions } from '../stage/stage-actions';
import { columnWidths } from './columns';
import { useListMode, useRoomUnderBar } from './fields';
import { Notices } from './notices';
import { PayTotals } from './pay-totals';
import { PayeeTable } from './payee-table';
import type { PayrollEntryViewComponentMixin } from './payroll-entry-view-component-mixin';
import { PayrollMenu } from './payroll-menu';
import { PayrollSaveButton } from './payroll-save-button';
import type { Key } from './texts/en';

interface FrameProps {
  layout: PayrollEntryViewComponentMixin;
  /** Above those that all layouts have. */
  notices?: ReactNode;
  /** What stands above the payees, beside the button that saves them: a search, filters. */
  tools: ReactNode;
  /** Lines of the menu, before those that all layouts have. */
  menu?: ReactNode;
  /** The heads of the columns, where there is room for columns. */
  head: ReactNode;
  /** In place of the payees, where a search or a filter has found nobody. */
  nobody: ReactNode;
  /** Below the payees. */
  foot?: ReactNode;
  /** Others are about to take the place of the payees. */
  isChanging?: boolean;
}

/** What all layouts of the pay-entry screen look like. */
export const LayoutFrame = observer(function LayoutFrame({ layout, notices, tools, menu, head, nobody, foot, isChanging }: FrameProps) {
  const text = useText<Key>();
  const stage = inject(PayrollStage);
  const isPhone = useMedia('max-width: 760px');
  const isList = useListMode();
  const bar = useRoomUnderBar();
  const { isOpenForEntry } = layout.payrollState;
  const save = isOpenForEntry && !layout.hideGridSaveBtn && (
    <PayrollSaveButton saveButtonState={layout.saveBtnState} onSave={() => void layout.saveChecks()} />
  );
  const isAnybodyHere = layout.rows.length > 0;
  if (layout.payEntryStateManager.getTotalWorkerCount() === 0)
    return (
      <QelEmptyStateMessage title={text('payroll.entry.nobody')}>
        {isOpenForEntry && (
          <QelButton text={text('payroll.entry.menu.addPayees')} onClick={() => void layout.drawers.openAddPayeesDrawer()} />
        )}
      </QelEmptyStateMessage>
    );
  return (
    <>
      <StageActions>
        {isPhone && save}
        {stage.hasNext && (
          <QelButton
            kind="primary"
            text={text(isOpenForEntry ? 'payroll.entry.review' : 'payroll.entry.toSubmission')}
            loading={stage.isBusy}
            onClick={() => void stage.next(layout.tellFirst)}
          />
        )}
      </StageActions>
      <PayTotals layout={layout} />
      <section className="payroll-entry" style={columnWidths as CSSProperties}>
        <div ref={bar} className="payroll-entry-bar">
          {notices}
          <Notices layout={layout} />
          <div className="payroll-entry-tools">
            {tools}
            <span className="payroll-entry-actions">
              <PayrollMenu layout={layout}>{menu}</PayrollMenu>
              {!isPhone && save}
            </span>
          </div>
          {!isList && isAnybodyHere && head}
        </div>
        {isAnybodyHere ? <PayeeTable layout={layout} isChanging={isChanging} /> : <div className="payroll-entry-nobody">{nobody}</div>}
        {foot}
      </section>
    </>
  );
});
