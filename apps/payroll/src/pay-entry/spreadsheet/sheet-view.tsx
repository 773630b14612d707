import './spreadsheet.css';
import { useController } from '@vandrel/framework/controller';
import { useMedia } from '@vandrel/framework/device';
import { frameDisplay } from '@vandrel/framework/frame-display';
import { QelAlert } from '@vandrel/framework/kit/alert';
import { QelButton } from '@vandrel/framework/kit/button';
import { IconButton } from '@vandrel/framework/kit/icon-button';
import { QelLoad } from '@vandrel/framework/kit/load';
import { useText } from '@vandrel/framework/locale';
import { observer } from 'mobx-react-lite';
import { LayoutFrame } from '../layout-frame';
import { ListFoot } from '../list/list-foot';
import { EarningsChoice, ListTools } from '../list/list-tools';
import type { Key as EntryKey } from '../texts/en';
import { PayrollPowerGridViewComponent } from './payroll-power-grid-view-component';
import { Sheet } from './sheet';
import type { Key } from './texts/en';

/** The pay-entry screen as a spreadsheet. */
export const SheetView = observer(function SheetView() {
  const text = useText<Key | EntryKey>();
  const layout = useController(() => new PayrollPowerGridViewComponent());
  const isNarrow = useMedia('max-width: 1180px');
  const { fullScreen: isFullScreen } = frameDisplay;
  const { isOpen, searchValue } = layout.pages;
  return (
    <LayoutFrame
      layout={layout}
      notices={
        <>
          {isFullScreen && <h1 className="sr-only">{text('payroll.sheet.label')}</h1>}
          {layout._showCustomLayoutFilterHeadsUp && <QelAlert status="INFORMATION" text={text('payroll.list.imported')} />}
        </>
      }
      tools={
        <>
          <ListTools layout={layout} />
          {!isNarrow && !layout.isVendorGrid && <EarningsChoice layout={layout} />}
          <IconButton
            icon={isFullScreen ? 'screen-normal' : 'screen-full'}
            label={text(isFullScreen ? 'payroll.sheet.normalScreen' : 'payroll.sheet.fullScreen')}
            onClick={layout.toggleFullScreen}
          />
        </>
      }
      menu={isNarrow && <EarningsChoice layout={layout} isLine />}
      payees={(onEnd) => <Sheet layout={layout} onEnd={onEnd} />}
      nobody={
        isOpen ? (
          <>
            <p>{searchValue ? text('payroll.entry.notFound', searchValue) : text('payroll.list.nobodyChosen')}</p>
            <QelButton text={text('payroll.entry.showAll')} onClick={() => void layout.showAll()} />
          </>
        ) : (
          <QelLoad load={layout.opening} header="payroll.list.openingFailed">
            {() => null}
          </QelLoad>
        )
      }
      foot={
        <>
          {layout.payrollState.isOpenForEntry && layout.shownPayees.length > 0 && (
            <p className="payroll-sheet-keys">{text('payroll.sheet.keys')}</p>
          )}
          <ListFoot layout={layout} />
        </>
      }
    />
  );
});
