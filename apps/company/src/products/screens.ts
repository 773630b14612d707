import { type LazyScreen, lazyHostedComponent, lazyScreen } from '@vandrel/framework/manifests';
import type { FundingAssignmentsDrawerContext } from './assignments-drawer';

export const fundingDrawers: Record<string, LazyScreen> = {
  // Whoever offers it knows that the user may change what an account pays for.
  CltPrdCnfOrgsLocationsAssignmentsDrawer: lazyScreen(() => import('./assignments-drawer'), 'AssignmentsDrawer'),
};
/** For screens of other applications. */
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
    /** For whom a bank account pays. */
    CltPrdCnfOrgsLocationsAssignmentsDrawer: FundingAssignmentsDrawerContext;
  }
}
