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
  /** Notices above those that all layouts have. */
  notices?: ReactNode;
  /** The controls above the payees, next to the save button: search and filters. */
  tools: ReactNode;
  /** Menu items above those that all layouts have. */
  menuRows?: ReactNode;
  /** The column headings, if the screen is wide enough for columns. */
  head?: ReactNode;
  /**
   * Renders the payees instead of the usual table. `onEnd` is called after Enter in the very last
   * field.
   */
  renderPayees?(onEnd: () => void): ReactNode;
  /** Shown if no payee matches the search or filter. */
  emptyState: ReactNode;
  foot?: ReactNode;
  /** True while other payees are being loaded to replace the displayed ones. */
  isChanging?: boolean;
}

/** The frame that all layouts of the pay-entry screen share. */
export const LayoutFrame = observer(function LayoutFrame(props: FrameProps) {
  const { layout, notices, tools, menuRows, head, renderPayees, emptyState, foot, isChanging } =
    props;
  const text = useText<Key>();
  const stage = inject(PayrollStage);
  const isPhone = useMedia(phoneQuery);
  const isList = useListMode();
  const bar = useStickyBarRef();
  const saveButton = useRef<ZrtButton>(null);
  const reviewButton = useRef<ZrtButton>(null);
  const { isOpenForEntry, isImplicitSave } = layout.payrollState;
  /** Moves the focus to the next step: first save, then review. */
  const focusNextButton = () => {
    const mustSave = layout.saveBtnState === 'enableSaveState' && !isImplicitSave;
    const nextButton = mustSave ? saveButton : reviewButton;
    nextButton.current?.focus();
  };
  const saveChecks = async (isByKeyboard: boolean) => {
    const { refusedChecks, failure } = await layout.saveChecks();
    if (failure || refusedChecks.length > 0) return;
    announce(text('payroll.entry.saved'));
    // If the user has reached the save button with Enter, the next Enter continues from there.
    if (isByKeyboard && document.activeElement === saveButton.current) focusNextButton();
  };
  const pressSave = (event: KeyboardEvent) => {
    if (interceptSaveKey(event) && layout.saveBtnState === 'enableSaveState')
      void saveChecks(false);
  };
  const saveControl = isOpenForEntry && !layout.hideGridSaveBtn && (
    <PayrollSaveButton
      ref={saveButton}
      saveButtonState={layout.saveBtnState}
      onSave={(isByKeyboard) => void saveChecks(isByKeyboard)}
    />
  );
  const reviewControl = stage.hasNext && (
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
        {isOpenForEntry && (
          <QelButton
            text="payroll.entry.menu.addPayees"
            onClick={() => void layout.drawers.openAddPayeesDrawer()}
          />
        )}
      </QelEmptyStateMessage>
    );
  const payees =
    isAnybodyHere &&
    (renderPayees?.(focusNextButton) ?? (
      <PayeeTable layout={layout} isChanging={isChanging} onEnd={focusNextButton} />
    ));
  return (
    <>
      {isList && (
        <>
          <StageActions>
            {isPhone && saveControl}
            {reviewControl}
          </StageActions>
          <PayTotals layout={layout} />
        </>
      )}
      <PayEntryHints layout={layout} />
      {/* biome-ignore lint/a11y/noStaticElementInteractions: the keys are those of the fields in it. */}
      <section
        className="payroll-entry"
        style={columnWidths as CSSProperties}
        onKeyDown={pressSave}
      >
        <div ref={bar} className="payroll-entry-bar">
          {!isList && (
            <div className="payroll-entry-totals">
              <PayTotals layout={layout} />
              {reviewControl}
            </div>
          )}
          {notices}
          <PayEntryMessages layout={layout} />
          <div className="payroll-entry-tools">
            {/* All in one element, so that the button after them keeps the focus when the layout changes. */}
            <div className="payroll-entry-finding">{tools}</div>
            <span className="payroll-entry-actions">
              <PayrollMenu layout={layout}>{menuRows}</PayrollMenu>
              {!isPhone && saveControl}
            </span>
          </div>
          {!isList && isAnybodyHere && head}
        </div>
        {isAnybodyHere && payees}
        {!isAnybodyHere && <div className="payroll-entry-nobody">{emptyState}</div>}
        {foot}
      </section>
    </>
  );
});
