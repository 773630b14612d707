import { useController } from '@vandrel/framework/controller';
import { observer } from 'mobx-react-lite';
import type { ComponentType } from 'react';
import { PayrollApplicationConstants } from '../constants';
import { useListMode } from './fields';
import { GridViewRouterController } from './grid-view-router-controller';
import { GroupedView } from './grouped-view';
import { ListView } from './list/list-view';
import { SheetView } from './spreadsheet/sheet-view';

const { GRID_LAYOUT_GROUPED, GRID_LAYOUT_LIST, GRID_LAYOUT_GRID } = PayrollApplicationConstants;

const layouts: Record<string, ComponentType> = {
  [GRID_LAYOUT_GROUPED]: GroupedView,
  [GRID_LAYOUT_LIST]: ListView,
  [GRID_LAYOUT_GRID]: SheetView,
};

export const GridViewRouter = observer(function GridViewRouter() {
  const { gridLayout } = useController(() => new GridViewRouterController());
  const isNarrow = useListMode();
  // The spreadsheet needs a wide screen. On narrow screens the list is shown, but the preference
  // stays.
  const shownLayout = isNarrow && gridLayout === GRID_LAYOUT_GRID ? GRID_LAYOUT_LIST : gridLayout;
  const Layout = layouts[shownLayout] ?? GroupedView;
  return <Layout />;
});
