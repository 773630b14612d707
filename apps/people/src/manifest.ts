import { addressTexts } from '@vandrel/company/address-texts';
import { bilingual } from '@vandrel/framework/locale';
import { type AppManifest, component, openToLinks, page, tile } from '@vandrel/framework/manifests';
import type { WorkerEntryContext } from './adding/imported-worker-drawer';
import type { PendingContext } from './directory/pending-changes-drawer';
import type { ApprovalContext } from './personal/approval-drawer';
import type { PersonalContext } from './personal/personal-drawer';
import type { PictureContext } from './personal/picture-drawer';
import type { PersonalTaskContext } from './profile/personal-task-drawer';
import type { ProfileContext } from './profile/profile-drawer';
import type { NoteContext } from './record/note-drawer';
import type { PayContext } from './record/pay-drawer';

/** One drawer with several views: each has a name of its own, by which others open it. */
const person = openToLinks(page(() => import('./record/person-drawer'), 'PersonDrawer'));

/**
 * Where things are in this application:
 *
 * - `directory`: the people of the chosen companies, and whose new bank account waits for them; `adding`: somebody
 *   new, or many out of a file; `copying`: those of one company entered in another.
 * - `record`: a person's record with its views; `profile`: one's own.
 * - `personal`: who somebody is, was and will be, and how that is changed; `onboarding`: what new people have to do; `learning`:
 *   trainings, which an outside system keeps.
 * - `dashboard`: a person with what each area has to say of them.
 * - `person`: what all of these share, over `data`, the people service.
 */
export const manifest: AppManifest = {
  texts: [
    bilingual({ en: () => import('./texts/en'), es: () => import('./texts/es') }),
    bilingual({ en: () => import('./copying/texts/en'), es: () => import('./copying/texts/es') }),
    addressTexts,
  ],
  applications: {
    COMPANY_DIR_ADM: page(() => import('./directory/application'), 'DirectoryApplication'),
    TALENT_DASHBOARD_ADM: page(() => import('./dashboard/person-dashboard'), 'PersonDashboard'),
    PeopleMultiWorkerCopyOverviewApp: page(() => import('./copying/overview-app'), 'PeopleMultiWorkerCopyOverviewApp'),
    PeopleMultiWorkerCopyNewJobApp: page(() => import('./copying/new-job-app'), 'PeopleMultiWorkerCopyNewJobApp'),
    PeopleMultiWorkerCopyDetailsApp: page(() => import('./copying/details-app'), 'PeopleMultiWorkerCopyDetailsApp'),
  },
  components: {
    PeoplePayactivScheduleContainerStandalone: component(
      () => import('./record/scheduled-entries'),
      'PeoplePayactivScheduleContainerStandalone',
    ),
  },
  drawers: {
    'vandrel.app.party.adminPartyDrawer.overviewDrawer': person,
    'vandrel.app.party.adminPartyDrawer.payDrawer': person,
    'vandrel.app.party.adminPartyDrawer.notesDrawer': person,
    'vandrel.app.party.adminPartyDrawer.onboardingTasksDrawer': person,
    LmsLearnerTranscriptDrawer: person,
    'vandrel.app.party.adminPartyDrawer.addWorkerDrawer': page(() => import('./adding/add-worker-drawer'), 'AddWorkerDrawer'),
    'vandrel.app.party.adminPartyDrawer.importWorkersDrawer': page(() => import('./adding/import-workers-drawer'), 'ImportWorkersDrawer'),
    'vandrel.app.party.drawer.importedWorker': page(() => import('./adding/imported-worker-drawer'), 'ImportedWorkerDrawer'),
    'vandrel.app.party.adminPartyDrawer.avatarManagement': page(() => import('./personal/picture-drawer'), 'PictureDrawer'),
    'vandrel.app.party.drawer.personal': page(() => import('./personal/personal-drawer'), 'PersonalDrawer'),
    'vandrel.app.party.drawer.approval': page(() => import('./personal/approval-drawer'), 'ApprovalDrawer'),
    'vandrel.app.party.drawer.pay': page(() => import('./record/pay-drawer'), 'PayDrawer'),
    'vandrel.app.party.drawer.note': page(() => import('./record/note-drawer'), 'NoteDrawer'),
    'vandrel.app.party.employee.myProfileDrawer': openToLinks(page(() => import('./profile/profile-drawer'), 'MyProfileAppDrawer')),
    'vandrel.app.party.myprofile.personalTaskDrawer': page(() => import('./profile/personal-task-drawer'), 'PersonalTaskDrawer'),
    PeopleDDPendingApprovalsDrawer: openToLinks(page(() => import('./directory/pending-changes-drawer'), 'PeopleDDPendingApprovalsDrawer')),
  },
  tiles: {
    LmsEmployeeTrainingTile: tile(
      page(() => import('./learning/training-tile'), 'LmsEmployeeTrainingTile'),
      { title: 'people.training.mine', on: ['DASHBOARD_EMP'], at: 60, for: { products: ['HR'] } },
    ),
    PROFILE_TILE: tile(
      page(() => import('./profile/profile-tile'), 'ProfileTile'),
      { title: 'people.profile.title', on: ['DASHBOARD_EMP'], at: 65 },
    ),
    LEARNER_TRANSCRIPT_TILE: tile(
      page(() => import('./learning/learner-tile'), 'LearnerTranscriptTile'),
      { title: 'people.training.transcript', on: ['TALENT_DASHBOARD_ADM'], for: { products: ['HR'] } },
    ),
  },
};

declare module '@vandrel/framework/drawers' {
  interface DrawerContexts {
    'vandrel.app.party.adminPartyDrawer.avatarManagement': PictureContext;
    'vandrel.app.party.drawer.importedWorker': WorkerEntryContext;
    'vandrel.app.party.drawer.personal': PersonalContext;
    'vandrel.app.party.drawer.approval': ApprovalContext;
    'vandrel.app.party.drawer.pay': PayContext;
    'vandrel.app.party.drawer.note': NoteContext;
    'vandrel.app.party.employee.myProfileDrawer': ProfileContext;
    'vandrel.app.party.myprofile.personalTaskDrawer': PersonalTaskContext;
    PeopleDDPendingApprovalsDrawer: PendingContext;
  }
}
