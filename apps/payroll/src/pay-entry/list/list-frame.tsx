import './list.css';
import { useMedia } from '@vandrel/framework/device';
import { QelAlert } from '@vandrel/framework/kit/alert';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelLoad } from '@vandrel/framework/kit/load';
import { useText } from '@vandrel/framework/locale';
import { observer } from 'mobx-react-lite';
import { type FrameProps, LayoutFrame } from '../layout-frame';
import type { Key } from '../texts/en';
import { ListFoot } from './list-foot';
import { EarningsChoice, ListTools, SavedFiltersMenuRow } from './list-tools';
import type { PayrollListViewComponent } from './payroll-list-view-component';

interface ListFrameProps extends Partial<Pick<FrameProps, 'notices' | 'tools' | 'head' | 'renderPayees' | 'foot'>> {
  layout: PayrollListViewComponent;
  /** Whether those who are shown are paid in earnings, which can be chosen. */
  hasEarnings?: boolean;
}

/** What layouts in pages look like: whom they show, in which earnings, and the way to the other pages. */
export const ListFrame = observer(function ListFrame({ layout, hasEarnings = true, notices, tools, foot, ...payees }: ListFrameProps) {
  const text = useText<Key>();
  // The tools stand in one line.
  const isNarrow = useMedia('max-width: 1180px');
  const { isOpen, searchValue } = layout.pages;
  return (
    <LayoutFrame
      {...payees}
      layout={layout}
      isChanging={layout.isChanging}
      notices={
        <>
          {notices}
          {layout._showCustomLayoutFilterHeadsUp && <QelAlert status="INFORMATION" text="payroll.list.imported" />}
        </>
      }
      tools={
        <>
          <ListTools layout={layout} />
          {hasEarnings && !isNarrow && <EarningsChoice layout={layout} />}
          {tools}
        </>
      }
      menuRows={
        <>
          <SavedFiltersMenuRow layout={layout} />
          {hasEarnings && isNarrow && <EarningsChoice layout={layout} isLine />}
        </>
      }
      emptyState={
        isOpen ? (
          <>
            <p role="status">{searchValue ? text('payroll.entry.notFound', searchValue) : text('payroll.list.nobodyChosen')}</p>
            <QelButton text="payroll.entry.showAll" onClick={() => void layout.showAll()} />
          </>
        ) : (
          <QelLoad load={layout.opening} header="payroll.list.openingFailed">
            {() => null}
          </QelLoad>
        )
      }
      foot={
        <>
          {foot}
          <ListFoot layout={layout} />
        </>
      }
    />
  );
});
