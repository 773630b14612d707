import './list.css';
import { useController } from '@vandrel/framework/controller';
import { useMedia } from '@vandrel/framework/device';
import { QelAlert } from '@vandrel/framework/kit/alert';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelLoad } from '@vandrel/framework/kit/load';
import { useText } from '@vandrel/framework/locale';
import { observer } from 'mobx-react-lite';
import { LayoutFrame } from '../layout-frame';
import { TableHead } from '../table-head';
import type { Key } from '../texts/en';
import { ListFoot } from './list-foot';
import { EarningsChoice, ListTools } from './list-tools';
import { PayrollListViewComponent } from './payroll-list-view-component';

/** The pay-entry screen in pages. */
export const ListView = observer(function ListView() {
  const text = useText<Key>();
  const layout = useController(() => new PayrollListViewComponent());
  const isNarrow = useMedia('max-width: 1180px');
  const { isOpen, searchValue } = layout.pages;
  return (
    <LayoutFrame
      layout={layout}
      isChanging={layout.isChanging}
      notices={layout._showCustomLayoutFilterHeadsUp && <QelAlert status="INFORMATION" text={text('payroll.list.imported')} />}
      tools={
        <>
          <ListTools layout={layout} />
          {!isNarrow && <EarningsChoice layout={layout} />}
        </>
      }
      menu={isNarrow && <EarningsChoice layout={layout} isLine />}
      head={<TableHead />}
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
      foot={<ListFoot layout={layout} />}
    />
  );
});
