import { addressTexts } from '@vandrel/company/address-texts';
import { bilingual } from '@vandrel/framework/locale';
import {
  type AppManifest,
  lazyHostedComponent,
  lazyScreen,
  openToLinks,
  tile,
} from '@vandrel/framework/manifests';
import type { ImportedWorkerDrawerContext } from './adding/imported-worker-drawer';
import type { PendingChangesDrawerContext } from './directory/pending-changes-drawer';
import type { ApprovalDrawerContext } from './personal/approval-drawer';
import type { PersonalDrawerContext } from './personal/personal-drawer';
import type { PersonPictureDrawerContext } from './personal/picture-drawer';
import type { PersonalTaskDrawerContext } from './profile/personal-task-drawer';
import type { ProfileDrawerContext } from './profile/profile-drawer';
import type { NoteDrawerContext } from './record/note-drawer';
import type { PayDrawerContext } from './record/pay-drawer';

/**
 * One drawer with several views. Each view has its own drawer name, with which other parts of the
 * portal open it.
 */
const personDrawer = openToLinks(
  lazyScreen(() => import('./record/person-drawer'), 'PersonDrawer'),
);

export const manifest: AppManifest = {
  texts: [
    bilingual({ en: () => import('./texts/en'), es: () => import('./texts/es') }),
    bilingual({ en: () => import('./copying/texts/en'), es: () => import('./copying/texts/es') }),
    addressTexts,
  ],
  applications: {
    COMPANY_DIR_ADM: lazyScreen(() => import('./directory/application'), 'DirectoryApplication'),
    TALENT_DASHBOARD_ADM: lazyScreen(
      () => import('./dashboard/person-dashboard'),
      'PersonDashboard',
    ),
    PeopleMultiWorkerCopyOverviewApp: lazyScreen(
      () => import('./copying/overview-app'),
      'PeopleMultiWorkerCopyOverviewApp',
    ),
    PeopleMultiWorkerCopyNewJobApp: lazyScreen(
      () => import('./copying/new-job-app'),
      'PeopleMultiWorkerCopyNewJobApp',
    ),
    PeopleMultiWorkerCopyDetailsApp: lazyScreen(
      () => import('./copying/details-app'),
      'PeopleMultiWorkerCopyDetailsApp',
    ),
  },
  components: {
    PeoplePayactivScheduleContainerStandalone: lazyHostedComponent(
      () => import('./record/scheduled-deductions'),
      'PeoplePayactivScheduleContainerStandalone',
    ),
  },
  drawers: {
    'vandrel.app.party.adminPartyDrawer.overviewDrawer': personDrawer,
    'vandrel.app.party.adminPartyDrawer.payDrawer': personDrawer,
    'vandrel.app.party.adminPartyDrawer.notesDrawer': personDrawer,
    'vandrel.app.party.adminPartyDrawer.onboardingTasksDrawer': personDrawer,
    LmsLearnerTranscriptDrawer: personDrawer,
    'vandrel.app.party.adminPartyDrawer.addWorkerDrawer': lazyScreen(
      () => import('./adding/add-worker-drawer'),
      'AddWorkerDrawer',
    ),
    'vandrel.app.party.adminPartyDrawer.importWorkersDrawer': lazyScreen(
      () => import('./adding/import-workers-drawer'),
      'ImportWorkersDrawer',
    ),
    'vandrel.app.party.drawer.importedWorker': lazyScreen(
      () => import('./adding/imported-worker-drawer'),
      'ImportedWorkerDrawer',
    ),
    'vandrel.app.party.adminPartyDrawer.avatarManagement': lazyScreen(
      () => import('./personal/picture-drawer'),
      'PictureDrawer',
    ),
    'vandrel.app.party.drawer.personal': lazyScreen(
      () => import('./personal/personal-drawer'),
      'PersonalDrawer',
    ),
    'vandrel.app.party.drawer.approval': lazyScreen(
      () => import('./personal/approval-drawer'),
      'ApprovalDrawer',
    ),
    'vandrel.app.party.drawer.pay': lazyScreen(() => import('./record/pay-drawer'), 'PayDrawer'),
    'vandrel.app.party.drawer.note': lazyScreen(() => import('./record/note-drawer'), 'NoteDrawer'),
    'vandrel.app.party.employee.myProfileDrawer': openToLinks(
      lazyScreen(() => import('./profile/profile-drawer'), 'MyProfileAppDrawer'),
    ),
    'vandrel.app.party.myprofile.personalTaskDrawer': lazyScreen(
      () => import('./profile/personal-task-drawer'),
      'PersonalTaskDrawer',
    ),
    PeopleDDPendingApprovalsDrawer: openToLinks(
      lazyScreen(
        () => import('./directory/pending-changes-drawer'),
        'PeopleDDPendingApprovalsDrawer',
      ),
    ),
  },
  tiles: {
    LmsEmployeeTrainingTile: tile(
      lazyScreen(() => import('./learning/training-tile'), 'LmsEmployeeTrainingTile'),
      {
        title: 'people.training.mine',
        pages: ['DASHBOARD_EMP'],
        position: 60,
        requires: { products: ['HR'] },
      },
    ),
    PROFILE_TILE: tile(
      lazyScreen(() => import('./profile/profile-tile'), 'ProfileTile'),
      { title: 'people.profile.title', pages: ['DASHBOARD_EMP'], position: 65 },
    ),
    LEARNER_TRANSCRIPT_TILE: tile(
      lazyScreen(() => import('./learning/learner-tile'), 'LearnerTranscriptTile'),
      {
        title: 'people.training.transcript',
        pages: ['TALENT_DASHBOARD_ADM'],
        requires: { products: ['HR'] },
      },
    ),
  },
};

declare module '@vandrel/framework/drawers' {
  interface DrawerContexts {
    'vandrel.app.party.adminPartyDrawer.avatarManagement': PersonPictureDrawerContext;
    'vandrel.app.party.drawer.importedWorker': ImportedWorkerDrawerContext;
    'vandrel.app.party.drawer.personal': PersonalDrawerContext;
    'vandrel.app.party.drawer.approval': ApprovalDrawerContext;
    'vandrel.app.party.drawer.pay': PayDrawerContext;
    'vandrel.app.party.drawer.note': NoteDrawerContext;
    'vandrel.app.party.employee.myProfileDrawer': ProfileDrawerContext;
    'vandrel.app.party.myprofile.personalTaskDrawer': PersonalTaskDrawerContext;
    PeopleDDPendingApprovalsDrawer: PendingChangesDrawerContext;
  }
}
