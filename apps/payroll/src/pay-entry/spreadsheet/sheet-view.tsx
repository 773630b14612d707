import './spreadsheet.css';
import { useController } from '@vandrel/framework/controller';
import { IconButton } from '@vandrel/framework/kit/icon-button';
import { useText } from '@vandrel/framework/locale';
import { pageFrame } from '@vandrel/framework/page-frame';
import { observer } from 'mobx-react-lite';
import { keysId } from '../fields';
import { ListFrame } from '../list/list-frame';
import { PayrollPowerGridViewComponent } from './payroll-power-grid-view-component';
import { Sheet } from './sheet';
import type { Key } from './texts/en';

export const SheetView = observer(function SheetView() {
  const text = useText<Key>();
  const layout = useController(() => new PayrollPowerGridViewComponent());
  const { fullScreen: isFullScreen } = pageFrame;
  return (
    <ListFrame
      layout={layout}
      hasEarnings={!layout.isVendorGrid}
      notices={isFullScreen && <h1 className="sr-only">{text('payroll.sheet.label')}</h1>}
      tools={
        <IconButton
          icon={isFullScreen ? 'screen-normal' : 'screen-full'}
          label={text(isFullScreen ? 'payroll.sheet.normalScreen' : 'payroll.sheet.fullScreen')}
          onClick={layout.toggleFullScreen}
        />
      }
      renderPayees={(onEnd) => <Sheet layout={layout} onEnd={onEnd} />}
      foot={
        layout.payrollState.isOpenForEntry &&
        layout.shownPayees.length > 0 && (
          <p id={keysId} className="payroll-sheet-keys">
            {text('payroll.sheet.keys')}
          </p>
        )
      }
    />
  );
});
