import { QelFlyoutRow } from '@vandrel/framework/kit/flyout';
import { IconButton } from '@vandrel/framework/kit/icon-button';
import { PopupPanel } from '@vandrel/framework/kit/popup-panel';
import { useText } from '@vandrel/framework/locale';
import { ZrtKeyboardNavigation } from '@vandrel/zarnet/react/keyboard-navigation';
import { observer } from 'mobx-react-lite';
import { useRef } from 'react';
import { CheckBlockController } from '../check-block-controller';
import type { PayeeRowController } from '../payee-row-controller';
import type { Key as EntryKey } from '../texts/en';
import type { PayrollPowerGridViewComponent } from './payroll-power-grid-view-component';
import type { SheetRow } from './sheet-cursor';
import type { Key } from './texts/en';

interface MenuProps {
  layout: PayrollPowerGridViewComponent;
  row: SheetRow;
  payeeRow: PayeeRowController;
}

const texts = {
  keep: 'payroll.overtaken.keep',
  replace: 'payroll.overtaken.replace',
  addRow: 'payroll.sheet.addRow',
  deleteRow: 'payroll.sheet.deleteRow',
  addCheck: 'payroll.entry.addCheck',
  printHere: 'payroll.sheet.printHere',
  printElsewhere: 'payroll.sheet.printElsewhere',
  details: 'payroll.entry.details',
  discard: 'payroll.entry.discard',
  deleteCheck: 'payroll.entry.delete',
} as const satisfies Record<string, Key | EntryKey>;
type ActionName = keyof typeof texts;

const autoId = 'vandrel.app.payroll.payrollEntry.sheet.menu';

export const RowMenu = observer(function RowMenu({ layout, row, payeeRow }: MenuProps) {
  const text = useText<Key | EntryKey>();
  const list = useRef<HTMLDivElement>(null);
  const { cursor } = layout;
  const { check, payee } = row;
  if (!check) return null;
  const block = new CheckBlockController(check, layout);
  const canEdit = block.enableEditState;
  const canChangeRows = canEdit && !payee.isVendor;
  const keepTheirs = () => layout.checkUtility.resolveConflicts(check, { keepsOwn: false });
  const replaceWithOwn = () => layout.checkUtility.resolveConflicts(check, { keepsOwn: true });
  const changeOpen = (isOpen: boolean) => {
    if (isOpen) {
      cursor.choose();
      // The menu items are rendered later, and can only get the focus then.
      requestAnimationFrame(() =>
        list.current?.querySelector<HTMLElement>('.qel-flyout-row')?.focus(),
      );
    } else if (cursor.isChoosing) layout.closeMenu();
  };
  const menuRow = (name: ActionName, run: () => unknown) => {
    const closeAndRun = () => {
      changeOpen(false);
      void run();
    };
    return <QelFlyoutRow autoId={`${autoId}.${name}`} text={texts[name]} onClick={closeAndRun} />;
  };
  return (
    <PopupPanel
      isOpen={cursor.isChoosing}
      onChange={changeOpen}
      title={text('payroll.sheet.menuOf', payee.getFullNameV2({ isFirstNameFirst: true }))}
      launcher={
        <IconButton
          icon="dots-three"
          label={text('payroll.sheet.menuOf', payee.getFullNameV2({ isFirstNameFirst: true }))}
        />
      }
    >
      <div ref={list} className="qel-panel-body">
        <ZrtKeyboardNavigation hidden selector=".qel-flyout-row" orientation="vertical" />
        {check.conflictingRecord && menuRow('keep', keepTheirs)}
        {check.conflictingRecord && menuRow('replace', replaceWithOwn)}
        {canChangeRows && menuRow('addRow', () => layout.addRow(check))}
        {canChangeRows &&
          layout.canDeleteRow(check) &&
          menuRow('deleteRow', () => layout.deleteRow(row))}
        {layout.payrollState.isOpenForEntry && menuRow('addCheck', () => layout.addCheck(payeeRow))}
        {canEdit &&
          layout.canPrintHere(check) &&
          menuRow(layout.isPrintedHere(check) ? 'printElsewhere' : 'printHere', () =>
            layout.togglePrintOnSite(check),
          )}
        {payeeRow.canOpenCheckDetailsDrawer &&
          menuRow('details', () => payeeRow.openCheckDetailsDrawer(check))}
        {check.isUIDirty() && menuRow('discard', () => block.discard())}
        {block.canDelete && menuRow('deleteCheck', () => layout.deleteCheck(block))}
      </div>
    </PopupPanel>
  );
});
