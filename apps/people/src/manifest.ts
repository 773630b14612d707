import { addressTexts } from '@vandrel/company/address-texts';
import { bilingual } from '@vandrel/framework/locale';
import { type AppManifest, closedToLinks, component, page, tile } from '@vandrel/framework/manifests';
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
const person = page(() => import('./record/person-drawer').then(({ PersonDrawer }) => PersonDrawer));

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
    COMPANY_DIR_ADM: page(() => import('./directory/application').then(({ DirectoryApplication }) => DirectoryApplication)),
    TALENT_DASHBOARD_ADM: page(() => import('./dashboard/person-dashboard').then(({ PersonDashboard }) => PersonDashboard)),
    PeopleMultiWorkerCopyOverviewApp: page(() =>
      import('./copying/overview-app').then(({ PeopleMultiWorkerCopyOverviewApp }) => PeopleMultiWorkerCopyOverviewApp),
    ),
    PeopleMultiWorkerCopyNewJobApp: page(() =>
      import('./copying/new-job-app').then(({ PeopleMultiWorkerCopyNewJobApp }) => PeopleMultiWorkerCopyNewJobApp),
    ),
    PeopleMultiWorkerCopyDetailsApp: page(() =>
      import('./copying/details-app').then(({ PeopleMultiWorkerCopyDetailsApp }) => PeopleMultiWorkerCopyDetailsApp),
    ),
  },
  components: {
    PeoplePayactivScheduleContainerStandalone: component(() =>
      import('./record/scheduled-entries').then(
        ({ PeoplePayactivScheduleContainerStandalone }) => PeoplePayactivScheduleContainerStandalone,
      ),
    ),
  },
  drawers: {
    'vandrel.app.party.adminPartyDrawer.overviewDrawer': person,
    'vandrel.app.party.adminPartyDrawer.payDrawer': person,
    'vandrel.app.party.adminPartyDrawer.notesDrawer': person,
    'vandrel.app.party.adminPartyDrawer.onboardingTasksDrawer': person,
    LmsLearnerTranscriptDrawer: person,
    'vandrel.app.party.adminPartyDrawer.addWorkerDrawer': closedToLinks(
      page(() => import('./adding/add-worker-drawer').then(({ AddWorkerDrawer }) => AddWorkerDrawer)),
    ),
    'vandrel.app.party.adminPartyDrawer.importWorkersDrawer': closedToLinks(
      page(() => import('./adding/import-workers-drawer').then(({ ImportWorkersDrawer }) => ImportWorkersDrawer)),
    ),
    'vandrel.app.party.drawer.importedWorker': closedToLinks(
      page(() => import('./adding/imported-worker-drawer').then(({ ImportedWorkerDrawer }) => ImportedWorkerDrawer)),
    ),
    'vandrel.app.party.adminPartyDrawer.avatarManagement': closedToLinks(
      page(() => import('./personal/picture-drawer').then(({ PictureDrawer }) => PictureDrawer)),
    ),
    'vandrel.app.party.drawer.personal': closedToLinks(
      page(() => import('./personal/personal-drawer').then(({ PersonalDrawer }) => PersonalDrawer)),
    ),
    'vandrel.app.party.drawer.approval': closedToLinks(
      page(() => import('./personal/approval-drawer').then(({ ApprovalDrawer }) => ApprovalDrawer)),
    ),
    'vandrel.app.party.drawer.pay': closedToLinks(page(() => import('./record/pay-drawer').then(({ PayDrawer }) => PayDrawer))),
    'vandrel.app.party.drawer.note': closedToLinks(page(() => import('./record/note-drawer').then(({ NoteDrawer }) => NoteDrawer))),
    'vandrel.app.party.employee.myProfileDrawer': page(() =>
      import('./profile/profile-drawer').then(({ MyProfileAppDrawer }) => MyProfileAppDrawer),
    ),
    'vandrel.app.party.myprofile.personalTaskDrawer': closedToLinks(
      page(() => import('./profile/personal-task-drawer').then(({ PersonalTaskDrawer }) => PersonalTaskDrawer)),
    ),
    PeopleDDPendingApprovalsDrawer: page(() =>
      import('./directory/pending-changes-drawer').then(({ PeopleDDPendingApprovalsDrawer }) => PeopleDDPendingApprovalsDrawer),
    ),
  },
  tiles: {
    LmsEmployeeTrainingTile: tile(
      page(() => import('./learning/training-tile').then(({ LmsEmployeeTrainingTile }) => LmsEmployeeTrainingTile)),
      { title: 'people.training.mine', on: ['DASHBOARD_EMP'], at: 60, for: { products: ['HR'] } },
    ),
    PROFILE_TILE: tile(
      page(() => import('./profile/profile-tile').then(({ ProfileTile }) => ProfileTile)),
      { title: 'people.profile.title', on: ['DASHBOARD_EMP'], at: 65 },
    ),
    LEARNER_TRANSCRIPT_TILE: tile(
      page(() => import('./learning/learner-tile').then(({ LearnerTranscriptTile }) => LearnerTranscriptTile)),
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
