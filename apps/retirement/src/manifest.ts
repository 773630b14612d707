import { bilingual } from '@vandrel/framework/locale';
import { type AppManifest, closedToLinks, page, tile } from '@vandrel/framework/manifests';

export const manifest: AppManifest = {
  texts: [
    bilingual({ en: () => import('./shared/texts/en'), es: () => import('./shared/texts/es') }),
    bilingual({ en: () => import('./entry/texts/en'), es: () => import('./entry/texts/es') }),
    bilingual({ en: () => import('./employees/texts/en'), es: () => import('./employees/texts/es') }),
    bilingual({ en: () => import('./census/texts/en'), es: () => import('./census/texts/es') }),
  ],
  applications: {
    RetirementLandingPageApp: page(() => import('./entry/landing-app').then(({ RetirementLandingPageApp }) => RetirementLandingPageApp)),
    RetirementDashboardApp: page(() => import('./entry/dashboard-app').then(({ RetirementDashboardApp }) => RetirementDashboardApp)),
    RetirementEmployeeDataApp: page(() =>
      import('./employees/employee-data-app').then(({ RetirementEmployeeDataApp }) => RetirementEmployeeDataApp),
    ),
  },
  drawers: {
    AddEmployeeDrawer: closedToLinks(page(() => import('./census/add-employee-drawer').then(({ AddEmployeeDrawer }) => AddEmployeeDrawer))),
    AddEmployeesDrawer: closedToLinks(
      page(() => import('./census/add-employees-drawer').then(({ AddEmployeesDrawer }) => AddEmployeesDrawer)),
    ),
    EditEmployeeDrawer: closedToLinks(
      page(() => import('./census/edit-employee-drawer').then(({ EditEmployeeDrawer }) => EditEmployeeDrawer)),
    ),
    EmployeeClassificationDrawer: closedToLinks(
      page(() => import('./census/classification-drawer').then(({ EmployeeClassificationDrawer }) => EmployeeClassificationDrawer)),
    ),
    EmployeeProfileDrawer: closedToLinks(
      page(() => import('./census/profile-drawer').then(({ EmployeeProfileDrawer }) => EmployeeProfileDrawer)),
    ),
  },
  tiles: {
    RetirementAdminTile: tile(
      page(() => import('./entry/retirement-tile').then(({ RetirementAdminTile }) => RetirementAdminTile)),
      { title: 'retirement.tile', on: ['DASHBOARD_ADM'], at: 35, for: { products: ['RETIREMENT'], apps: ['RetirementLandingPageApp'] } },
    ),
  },
};
