import { bilingual } from '@vandrel/framework/locale';
import {
  type AppManifest,
  lazyHostedComponent,
  lazyScreen,
  tile,
} from '@vandrel/framework/manifests';
import { texts } from '@vandrel/time/texts';
import type {
  CapacityShiftDrawerContext,
  PeopleShiftDrawerContext,
} from './scheduler/drawers/shift-contexts';
import type { AvailabilityDrawerContext } from './shifts/availability-drawer';
import type { LevelsDrawerContext } from './shifts/levels-drawer';
import type {
  DuplicateShiftDrawerContext,
  ShiftDrawerContext,
  TemplateShiftAddDrawerContext,
  TemplateShiftEditDrawerContext,
} from './shifts/shift-context';
import type { ShiftListDrawerContext } from './shifts/shift-list-drawer';
import type { AssignDrawerContext } from './templates/assign-drawer';
import type { PublishDrawerContext } from './templates/publish-drawer';
import type { TemplateDrawerContext } from './templates/template-drawer';
import type {
  TemplateDetailDrawerContext,
  TemplatesDrawerContext,
} from './templates/templates-drawer';

const scheduler = lazyHostedComponent(
  () => import('./stage/schedules-app'),
  'ScheduleContainerStandalone',
);
/** Adds a shift, or edits the one that it gets. */
const templateShift = lazyScreen(
  () => import('./shifts/template-shift-drawer'),
  'TemplateShiftDrawer',
);

export const manifest: AppManifest = {
  texts: [
    texts,
    bilingual({ en: () => import('./schedule/texts/en'), es: () => import('./schedule/texts/es') }),
    bilingual({
      en: () => import('./scheduler/texts/en'),
      es: () => import('./scheduler/texts/es'),
    }),
    bilingual({
      en: () => import('./scheduler/drawers/texts/en'),
      es: () => import('./scheduler/drawers/texts/es'),
    }),
    bilingual({ en: () => import('./shifts/texts/en'), es: () => import('./shifts/texts/es') }),
    bilingual({
      en: () => import('./templates/texts/en'),
      es: () => import('./templates/texts/es'),
    }),
  ],
  components: {
    /** The whole schedules area. Time administration shows it as a tab. */
    AdminSchedules: lazyHostedComponent(() => import('./stage/schedules-app'), 'AdminSchedules'),
    ScheduleContainerStandalone: scheduler,
    /** The older name of the same component. */
    TAAAdminScheduleContainer: scheduler,
  },
  tiles: {
    TAAMyTeamSchedule: tile(
      lazyScreen(() => import('./scheduler/team-tile'), 'TeamTile'),
      // The last tile, because administrators of a whole company don't see it. If it came earlier,
      // the other tiles would move when it disappears.
      {
        title: 'vandrel.app.time.admin.scheduler.team',
        pages: ['DASHBOARD_ADM'],
        position: 1001,
        requires: { products: ['TIME'], apps: ['TAA_ADMIN'] },
      },
    ),
  },
  drawers: {
    'vandrel.app.time.admin.drawers.AdminScheduleDrawers.ScheduleShiftDrawer': lazyScreen(
      () => import('./shifts/shift-drawer'),
      'ScheduleShiftDrawer',
    ),
    'vandrel.app.time.admin.drawers.AdminScheduleDrawers.DuplicateShiftDrawer': lazyScreen(
      () => import('./shifts/duplicate-drawer'),
      'DuplicateShiftDrawer',
    ),
    'vandrel.app.time.admin.drawers.AdminScheduleDrawers.ScheduleShiftListDrawer': lazyScreen(
      () => import('./shifts/shift-list-drawer'),
      'ScheduleShiftListDrawer',
    ),
    'vandrel.app.time.admin.drawers.AdminScheduleDrawers.ScheduleShiftAddDrawer': templateShift,
    'vandrel.app.time.admin.drawers.AdminScheduleDrawers.ScheduleShiftEditDrawer': templateShift,
    'vandrel.app.time.admin.drawers.AdminScheduleDrawers.AdminScheduleAvailabilityDrawer':
      lazyScreen(() => import('./shifts/availability-drawer'), 'AdminScheduleAvailabilityDrawer'),
    'vandrel.app.time.admin.drawers.AdminScheduleDrawers.EmployeeLLAssignmentDrawer': lazyScreen(
      () => import('./shifts/levels-drawer'),
      'EmployeeLLAssignmentDrawer',
    ),
    'vandrel.app.time.admin.drawers.AdminScheduleDrawers.ScheduleTemplateAltViewDrawer': lazyScreen(
      () => import('./templates/templates-drawer'),
      'TemplatesDrawer',
    ),
    'vandrel.app.time.admin.drawers.AdminScheduleDrawers.ScheduleTemplatePublishTabletDrawer':
      lazyScreen(() => import('./templates/templates-drawer'), 'TemplateDetailDrawer'),
    'vandrel.app.time.admin.drawers.AdminScheduleDrawers.ScheduleTemplateAddDrawer': lazyScreen(
      () => import('./templates/template-drawer'),
      'TemplateDrawer',
    ),
    'vandrel.app.time.admin.drawers.AdminScheduleDrawers.ScheduleTemplatePublishDrawer': lazyScreen(
      () => import('./templates/publish-drawer'),
      'PublishDrawer',
    ),
    'vandrel.app.time.admin.drawers.AdminScheduleDrawers.ScheduleTemplateAssignDrawer': lazyScreen(
      () => import('./templates/assign-drawer'),
      'AssignDrawer',
    ),
    ADD_EDIT_PEOPLE_SCHEDULE: lazyScreen(
      () => import('./scheduler/drawers/people-shift-drawer'),
      'TAAAddEditPeopleShiftDrawer',
    ),
    ADD_EDIT_CAPACITY_SCHEDULE: lazyScreen(
      () => import('./scheduler/drawers/capacity-shift-drawer'),
      'TAAAddEditCapacityScheduleDrawer',
    ),
  },
};

declare module '@vandrel/framework/drawers' {
  interface DrawerContexts {
    'vandrel.app.time.admin.drawers.AdminScheduleDrawers.ScheduleShiftDrawer': ShiftDrawerContext;
    'vandrel.app.time.admin.drawers.AdminScheduleDrawers.DuplicateShiftDrawer': DuplicateShiftDrawerContext;
    'vandrel.app.time.admin.drawers.AdminScheduleDrawers.ScheduleShiftListDrawer': ShiftListDrawerContext;
    'vandrel.app.time.admin.drawers.AdminScheduleDrawers.ScheduleShiftAddDrawer': TemplateShiftAddDrawerContext;
    'vandrel.app.time.admin.drawers.AdminScheduleDrawers.ScheduleShiftEditDrawer': TemplateShiftEditDrawerContext;
    'vandrel.app.time.admin.drawers.AdminScheduleDrawers.AdminScheduleAvailabilityDrawer': AvailabilityDrawerContext;
    'vandrel.app.time.admin.drawers.AdminScheduleDrawers.EmployeeLLAssignmentDrawer': LevelsDrawerContext;
    'vandrel.app.time.admin.drawers.AdminScheduleDrawers.ScheduleTemplateAltViewDrawer': TemplatesDrawerContext;
    'vandrel.app.time.admin.drawers.AdminScheduleDrawers.ScheduleTemplatePublishTabletDrawer': TemplateDetailDrawerContext;
    'vandrel.app.time.admin.drawers.AdminScheduleDrawers.ScheduleTemplateAddDrawer': TemplateDrawerContext;
    'vandrel.app.time.admin.drawers.AdminScheduleDrawers.ScheduleTemplatePublishDrawer': PublishDrawerContext;
    'vandrel.app.time.admin.drawers.AdminScheduleDrawers.ScheduleTemplateAssignDrawer': AssignDrawerContext;
    ADD_EDIT_PEOPLE_SCHEDULE: PeopleShiftDrawerContext;
    ADD_EDIT_CAPACITY_SCHEDULE: CapacityShiftDrawerContext;
  }
}
