import { type LazyScreen, lazyHostedComponent, lazyScreen } from '@vandrel/framework/manifests';
import type { FundingAssignmentsDrawerContext } from './assignments-drawer';

export const fundingDrawers: Record<string, LazyScreen> = {
  // Only users who can change the assignments get a button for this drawer, so it checks no rights.
  CltPrdCnfOrgsLocationsAssignmentsDrawer: lazyScreen(
    () => import('./assignments-drawer'),
    'AssignmentsDrawer',
  ),
};
/** Components that other applications embed. */
export const fundingComponents: Record<string, LazyScreen> = {
  CltPrdCnfCaFundingProductsListItemStandalone: lazyHostedComponent(
    () => import('./standalone'),
    'CltPrdCnfCaFundingProductsListItemStandalone',
  ),
  CltPrdCnfOrgsLocationsAssignmentsTable: lazyHostedComponent(
    () => import('./assignments-table'),
    'CltPrdCnfOrgsLocationsAssignmentsTable',
  ),
};

declare module '@vandrel/framework/drawers' {
  interface DrawerContexts {
    CltPrdCnfOrgsLocationsAssignmentsDrawer: FundingAssignmentsDrawerContext;
  }
}
