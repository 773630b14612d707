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
type Action = keyof typeof texts;
type Lines = Partial<Record<Action, false | undefined | (() => unknown)>>;

const autoId = 'vandrel.app.payroll.payrollEntry.sheet.menu';

export const RowMenu = observer(function RowMenu({ layout, row, payeeRow }: MenuProps) {
  const text = useText<Key | EntryKey>();
  const list = useRef<HTMLDivElement>(null);
  const { cursor } = layout;
  const { check, payee } = row;
  if (!check) return null;
  const block = new CheckBlockController(check, layout);
  const isOpen = block.enableEditState;
  const settle = (keepsOwn: boolean) => layout.checkUtility.resolveConflicts(check, keepsOwn);
  const lines: Lines = {
    keep: check.savedElsewhere && (() => settle(false)),
    replace: check.savedElsewhere && (() => settle(true)),
    addRow: isOpen && !payee.isVendor && (() => layout.addRow(check)),
    deleteRow: isOpen && !payee.isVendor && layout.canDeleteRow(check) && (() => layout.deleteRow(row)),
    addCheck: layout.payrollState.isOpenForEntry && (() => layout.addCheck(payeeRow)),
    [layout.isPrintedHere(check) ? 'printElsewhere' : 'printHere']:
      isOpen && layout.canPrintHere(check) && (() => layout.togglePrintOnSite(check)),
    details: payeeRow.canOpenCheckDetailsDrawer && (() => payeeRow.openCheckDetailsDrawer(check)),
    discard: check.isUIDirty() && (() => block.discard()),
    deleteCheck: block.canDelete && (() => layout.deleteCheck(block)),
  };
  const change = (shows: boolean) => {
    if (shows) {
      cursor.choose();
      // The menu items are rendered later, and can only get the focus then.
      requestAnimationFrame(() => list.current?.querySelector<HTMLElement>('.qel-flyout-row')?.focus());
    } else if (cursor.isChoosing) layout.closeMenu();
  };
  return (
    <PopupPanel
      isOpen={cursor.isChoosing}
      onChange={change}
      title={text('payroll.sheet.menuOf', payee.getFullNameV2(true))}
      launcher={<IconButton icon="dots-three" label={text('payroll.sheet.menuOf', payee.getFullNameV2(true))} />}
    >
      <div ref={list} className="qel-panel-body">
        <ZrtKeyboardNavigation hidden selector=".qel-flyout-row" orientation="vertical" />
        {(Object.keys(lines) as (keyof typeof lines)[]).map((name) => {
          const work = lines[name];
          const press = () => {
            change(false);
            if (work) void work();
          };
          return work && <QelFlyoutRow key={name} autoId={`${autoId}.${name}`} text={texts[name]} onClick={press} />;
        })}
      </div>
    </PopupPanel>
  );
});
