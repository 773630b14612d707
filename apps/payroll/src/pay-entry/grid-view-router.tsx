import { useController } from '@vandrel/framework/controller';
import { observer } from 'mobx-react-lite';
import type { ComponentType } from 'react';
import { PayrollApplicationConstants } from '../constants';
import { GridViewRouterController } from './grid-view-router-controller';
import { ListView } from './list/list-view';
import { PayEntryView } from './pay-entry-view';

/** By the user's preference. The grouped layout stands in for those that are not here. */
const layouts: Record<string, ComponentType> = {
  [PayrollApplicationConstants.GRID_LAYOUT_GROUPED]: PayEntryView,
  [PayrollApplicationConstants.GRID_LAYOUT_LIST]: ListView,
};

export const GridViewRouter = observer(function GridViewRouter() {
  const { gridLayout } = useController(() => new GridViewRouterController());
  const Layout = layouts[gridLayout] ?? PayEntryView;
  return <Layout />;
});
