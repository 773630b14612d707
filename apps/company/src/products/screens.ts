import { component, type LazyScreen, page } from '@vandrel/framework/manifests';
import type { AssignmentsContext } from './assignments-drawer';

export const fundingDrawers: Record<string, LazyScreen> = {
  // Whoever offers it knows that the user may change what an account pays for.
  CltPrdCnfOrgsLocationsAssignmentsDrawer: page(() => import('./assignments-drawer'), 'AssignmentsDrawer'),
};
/** For screens of other applications. */
export const fundingPieces: Record<string, LazyScreen> = {
  CltPrdCnfCaFundingProductsListItemStandalone: component(() => import('./standalone'), 'CltPrdCnfCaFundingProductsListItemStandalone'),
  CltPrdCnfOrgsLocationsAssignmentsTable: component(() => import('./assignments-table'), 'CltPrdCnfOrgsLocationsAssignmentsTable'),
};

declare module '@vandrel/framework/drawers' {
  interface DrawerContexts {
    /** For whom a bank account pays. */
    CltPrdCnfOrgsLocationsAssignmentsDrawer: AssignmentsContext;
  }
}
