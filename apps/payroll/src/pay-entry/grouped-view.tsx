import { useController } from '@vandrel/framework/controller';
import { QelButton } from '@vandrel/framework/kit/button';
import { useText } from '@vandrel/framework/locale';
import { observer } from 'mobx-react-lite';
import { keysId, useListMode } from './fields';
import { LayoutFrame } from './layout-frame';
import { PayeeSearch } from './payee-search';
import { PayrollGroupedViewComponent } from './payroll-grouped-view-component';
import { TableHead } from './table-head';
import type { Key } from './texts/en';

export const GroupedView = observer(function GroupedView() {
  const text = useText<Key>();
  const layout = useController(() => new PayrollGroupedViewComponent());
  const isList = useListMode();
  const { sections } = layout;
  return (
    <LayoutFrame
      layout={layout}
      tools={
        <>
          <PayeeSearch layout={layout} />
          {!isList && (
            <small id={keysId}>
              {layout.payrollState.isOpenForEntry && text('payroll.entry.keys')}
            </small>
          )}
        </>
      }
      head={<TableHead sections={sections} />}
      emptyState={
        <>
          <p>{text('payroll.entry.notFound', sections.searchText)}</p>
          <QelButton text="payroll.entry.showAll" onClick={() => sections.filterWorkers('')} />
        </>
      }
    />
  );
});
