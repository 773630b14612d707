import './pay-entry.css';
import { useMedia } from '@vandrel/framework/device';
import { inject } from '@vandrel/framework/injector';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { useText } from '@vandrel/framework/locale';
import { announce } from '@vandrel/zarnet/announcer';
import type { ZrtButton } from '@vandrel/zarnet/button';
import { phoneQuery } from '@vandrel/zarnet/widths';
import { observer } from 'mobx-react-lite';
import { type CSSProperties, type KeyboardEvent, type ReactNode, useRef } from 'react';
import { PayrollStage } from '../steps/payroll-stage';
import { StageActions } from '../steps/stage-actions';
import { columnWidths } from './columns';
import { interceptSaveKey, useListMode, useStickyBarRef } from './fields';
import { PayEntryHints, PayEntryMessages } from './notices';
import { PayTotals } from './pay-totals';
import { PayeeTable } from './payee-table';
import type { PayrollEntryViewComponentMixin } from './payroll-entry-view-component-mixin';
import { PayrollMenu } from './payroll-menu';
import { PayrollSaveButton } from './payroll-save-button';
import type { Key } from './texts/en';

export interface FrameProps {
  layout: PayrollEntryViewComponentMixin;
  /** Above those that all layouts have. */
  notices?: ReactNode;
  /** What stands above the payees, beside the button that saves them: a search, filters. */
  tools: ReactNode;
  /** Lines of the menu, before those that all layouts have. */
  menuRows?: ReactNode;
  /** The heads of the columns, where there is room for columns. */
  head?: ReactNode;
  /** In place of the table of payees. `onEnd`: Enter in the last field of all. */
  renderPayees?(onEnd: () => void): ReactNode;
  /** In place of the payees, where a search or a filter has found nobody. */
  emptyState: ReactNode;
  /** Below the payees. */
  foot?: ReactNode;
  /** Others are about to take the place of the payees. */
  isChanging?: boolean;
}

/** What all layouts of the pay-entry screen look like. */
export const LayoutFrame = observer(function LayoutFrame(props: FrameProps) {
  const { layout, notices, tools, menuRows, head, renderPayees, emptyState, foot, isChanging } = props;
  const text = useText<Key>();
  const stage = inject(PayrollStage);
  const isPhone = useMedia(phoneQuery);
  const isList = useListMode();
  const bar = useStickyBarRef();
  const saveButton = useRef<ZrtButton>(null);
  const reviewButton = useRef<ZrtButton>(null);
  const { isOpenForEntry, isImplicitSave } = layout.payrollState;
  const goOn = () => (layout.saveBtnState === 'enableSaveState' && !isImplicitSave ? saveButton : reviewButton).current?.focus();
  const saveChecks = async (isByKeyboard: boolean) => {
    const { refused, failure } = await layout.saveChecks();
    if (failure || refused.length > 0) return;
    announce(text('payroll.entry.saved'));
    // Whoever has come here by Enter goes on with it.
    if (isByKeyboard && document.activeElement === saveButton.current) goOn();
  };
  const pressSave = (event: KeyboardEvent) => {
    if (interceptSaveKey(event) && layout.saveBtnState === 'enableSaveState') void saveChecks(false);
  };
  const save = isOpenForEntry && !layout.hideGridSaveBtn && (
    <PayrollSaveButton ref={saveButton} saveButtonState={layout.saveBtnState} onSave={(isByKeyboard) => void saveChecks(isByKeyboard)} />
  );
  const review = stage.hasNext && (
    <QelButton
      ref={reviewButton}
      kind="primary"
      text={isOpenForEntry ? 'payroll.entry.review' : 'payroll.entry.toSubmission'}
      loading={stage.isBusy}
      onClick={() => void stage.next(layout.settleBeforeReview)}
    />
  );
  const isAnybodyHere = layout.rows.length > 0;
  if (layout.payEntryStateManager.getTotalWorkerCount() === 0)
    return (
      <QelEmptyStateMessage title="payroll.entry.nobody">
        {isOpenForEntry && <QelButton text="payroll.entry.menu.addPayees" onClick={() => void layout.drawers.openAddPayeesDrawer()} />}
      </QelEmptyStateMessage>
    );
  return (
    <>
      {isList && (
        <>
          <StageActions>
            {isPhone && save}
            {review}
          </StageActions>
          <PayTotals layout={layout} />
        </>
      )}
      <PayEntryHints layout={layout} />
      {/* biome-ignore lint/a11y/noStaticElementInteractions: the keys are those of the fields in it. */}
      <section className="payroll-entry" style={columnWidths as CSSProperties} onKeyDown={pressSave}>
        <div ref={bar} className="payroll-entry-bar">
          {!isList && (
            <div className="payroll-entry-totals">
              <PayTotals layout={layout} />
              {review}
            </div>
          )}
          {notices}
          <PayEntryMessages layout={layout} />
          <div className="payroll-entry-tools">
            {/* In one element, however many there are: whoever changes the layout comes back to the same button behind them. */}
            <div className="payroll-entry-finding">{tools}</div>
            <span className="payroll-entry-actions">
              <PayrollMenu layout={layout}>{menuRows}</PayrollMenu>
              {!isPhone && save}
            </span>
          </div>
          {!isList && isAnybodyHere && head}
        </div>
        {isAnybodyHere && (renderPayees?.(goOn) ?? <PayeeTable layout={layout} isChanging={isChanging} onEnd={goOn} />)}
        {!isAnybodyHere && <div className="payroll-entry-nobody">{emptyState}</div>}
        {foot}
      </section>
    </>
  );
});
