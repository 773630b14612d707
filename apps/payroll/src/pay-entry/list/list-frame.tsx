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

interface ListFrameProps
  extends Partial<Pick<FrameProps, 'notices' | 'tools' | 'head' | 'renderPayees' | 'foot'>> {
  layout: PayrollListViewComponent;
  /** True if the displayed payees have earnings, so that the user can choose a layout. */
  hasEarnings?: boolean;
}

/**
 * The frame of all layouts with pages: filter, earnings layout, and the buttons to change the page.
 */
export const ListFrame = observer(function ListFrame({
  layout,
  hasEarnings = true,
  notices,
  tools,
  foot,
  ...payees
}: ListFrameProps) {
  const text = useText<Key>();
  // True if the controls don't fit in one line.
  const isNarrow = useMedia('max-width: 1180px');
  const { isOpen, searchValue } = layout.pages;
  const nobodyFound = (
    <>
      <p role="status">
        {searchValue
          ? text('payroll.entry.notFound', searchValue)
          : text('payroll.list.nobodyChosen')}
      </p>
      <QelButton text="payroll.entry.showAll" onClick={() => void layout.showAll()} />
    </>
  );
  /** Shown until the initial filter is applied. */
  const opening = (
    <QelLoad load={layout.opening} header="payroll.list.openingFailed">
      {() => null}
    </QelLoad>
  );
  return (
    <LayoutFrame
      {...payees}
      layout={layout}
      isChanging={layout.isChanging}
      notices={
        <>
          {notices}
          {layout._showCustomLayoutFilterHeadsUp && (
            <QelAlert status="INFORMATION" text="payroll.list.imported" />
          )}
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
      emptyState={isOpen ? nobodyFound : opening}
      foot={
        <>
          {foot}
          <ListFoot layout={layout} />
        </>
      }
    />
  );
});
