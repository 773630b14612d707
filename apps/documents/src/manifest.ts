import { bilingual } from '@vandrel/framework/locale';
import { type AppManifest, lazyScreen, openToLinks, tile } from '@vandrel/framework/manifests';
import type { ActivityDrawerContext } from './activity/reached-people';
import type { AddingDrawerContext, PersonAddingDrawerContext } from './adding/adding-controller';
import type { StatementDrawerContext } from './adding/statement-drawer';
import type { CategoryListDrawerContext } from './categories/categories-drawer';
import type { CategoryDrawerContext } from './categories/category-drawer';
import type { DocumentDrawerContext } from './data/documents-service';
import type { PersonDocumentDrawerContext } from './person/edit-person-document-drawer';
import type { PersonDocumentsDrawerContext } from './person/person-documents';
import type { CompanyRequestDrawerContext } from './requests/company-request-drawer';
import type { EditRequestDrawerContext } from './requests/edit-request-drawer';
import type { NewRequestDrawerContext } from './requests/request-drawer';
import type { ESignDrawerContext } from './signing/form-signing';
import type { OrganizationDocumentsDrawerContext } from './tasks/organization-documents';
import type { TaskDocumentsDrawerContext } from './tasks/task-documents';
import type { TaxCreditDrawerContext } from './tasks/tax-credit';

const documentDrawer = lazyScreen(() => import('./editing/document-drawer'), 'DocumentDrawer');

const ownApplication = lazyScreen(() => import('./applications'), 'OwnApplication');

export const manifest: AppManifest = {
  texts: [bilingual({ en: () => import('./texts/en'), es: () => import('./texts/es') })],
  applications: {
    COMPANY_DOCS: lazyScreen(() => import('./applications'), 'CompanyApplication'),
    MY_DOCS: ownApplication,
    /**
     * The same application for new employees. A task opens one document in it, and they return to
     * the task afterwards.
     */
    MY_DOCS_ONBOARDING: ownApplication,
    ONBOARDING: lazyScreen(() => import('./tasks/first-tasks'), 'FirstTasksApplication'),
  },
  tiles: {
    FIRST_TASKS_TILE: tile(
      lazyScreen(() => import('./tasks/first-tasks-tile'), 'FirstTasksTile'),
      {
        title: 'documents.tasks.title',
        pages: ['DASHBOARD_EMP'],
        position: 1,
        requires: { apps: ['ONBOARDING'] },
        mayBeEmpty: true,
      },
    ),
    OWN_DOCUMENTS_TILE: tile(
      lazyScreen(() => import('./lists/own-documents-tile'), 'OwnDocumentsTile'),
      {
        title: 'documents.own.title',
        pages: ['DASHBOARD_EMP', 'TASKS'],
        position: 34,
        mayBeEmpty: true,
      },
    ),
  },
  drawers: {
    'vandrel.app.docmanagement.add.document': lazyScreen(
      () => import('./adding/add-documents-drawer'),
      'AddDocumentsDrawer',
    ),
    'vandrel.app.docmanagement.confirmMessageDrawer': lazyScreen(
      () => import('./adding/statement-drawer'),
      'StatementDrawer',
    ),
    'vandrel.app.docmanagement.drawers.addWeblink': lazyScreen(
      () => import('./adding/add-links-drawer'),
      'AddLinksDrawer',
    ),
    'vandrel.app.docmanagement.drawers.setAndSaveDrawer': lazyScreen(
      () => import('./forms/publish-drawer'),
      'PublishDrawer',
    ),
    'vandrel.app.docmanagement.drawers.edit.document': documentDrawer,
    'vandrel.app.docmanagement.drawers.edit.weblink': documentDrawer,
    'vandrel.app.docmanagement.shareDocumentDrawer': lazyScreen(
      () => import('./editing/sharing-drawer'),
      'SharingDrawer',
    ),
    'vandrel.app.docmanagement.drawers.settingsDrawer': lazyScreen(
      () => import('./editing/settings-drawer'),
      'SettingsDrawer',
    ),
    'vandrel.app.docmanagement.documentActivityDrawer': lazyScreen(
      () => import('./activity/activity-drawer'),
      'ActivityDrawer',
    ),
    'vandrel.app.docmanagement.dualSignDocumentActivityDrawer': lazyScreen(
      () => import('./forms/signers-drawer'),
      'SignersDrawer',
    ),
    'vandrel.app.docmanagement.customCategoriesDrawer': lazyScreen(
      () => import('./categories/categories-drawer'),
      'CategoriesDrawer',
    ),
    'vandrel.app.docmanagement.customCategoriesDrawer.modify': lazyScreen(
      () => import('./categories/category-drawer'),
      'CategoryDrawer',
    ),
    'vandrel.app.docmanagement.drawers.peopleDocumentsListDrawer': openToLinks(
      lazyScreen(() => import('./person/person-documents-drawer'), 'PersonDocumentsDrawer'),
    ),
    'vandrel.app.docmanagement.drawers.add.peopleDocument': lazyScreen(
      () => import('./person/add-person-documents-drawer'),
      'AddPersonDocumentsDrawer',
    ),
    'vandrel.app.docmanagement.drawers.edit.peopleDocument': lazyScreen(
      () => import('./person/edit-person-document-drawer'),
      'EditPersonDocumentDrawer',
    ),
    'vandrel.app.docmanagement.drawers.request.peopleDocument': lazyScreen(
      () => import('./requests/request-drawer'),
      'RequestDrawer',
    ),
    'vandrel.app.docmanagement.drawers.edit.request.peopleDocument': lazyScreen(
      () => import('./requests/edit-request-drawer'),
      'EditRequestDrawer',
    ),
    'vandrel.app.docmanagement.drawers.add.requestedDocument': lazyScreen(
      () => import('./requests/answer-drawer'),
      'AnswerDrawer',
    ),
    'vandrel.app.docmanagement.drawers.request.companyDocumentRequestDrawer': lazyScreen(
      () => import('./requests/company-request-drawer'),
      'CompanyRequestDrawer',
    ),
    'vandrel.app.docmanagement.drawers.companyDocumentRequestActivityDrawer': lazyScreen(
      () => import('./requests/sent-drawer'),
      'SentDrawer',
    ),
    'vandrel.app.docmanagement.drawers.eSignModalDrawer': lazyScreen(
      () => import('./signing/form-drawer'),
      'FormDrawer',
    ),
    'vandrel.app.docmanagement.drawers.onboardingDocumentsDrawer': lazyScreen(
      () => import('./tasks/task-documents-drawer'),
      'TaskDocumentsDrawer',
    ),
    'vandrel.app.docmanagement.drawers.peoDocumentsDrawer': lazyScreen(
      () => import('./tasks/organization-documents-drawer'),
      'OrganizationDocumentsDrawer',
    ),
    WotcDrawer: openToLinks(
      lazyScreen(() => import('./tasks/tax-credit-drawer'), 'TaxCreditDrawer'),
    ),
  },
};

declare module '@vandrel/framework/drawers' {
  interface DrawerContexts {
    /** The tax credit screening of a new employee. */
    WotcDrawer: TaxCreditDrawerContext;
    'vandrel.app.docmanagement.add.document': AddingDrawerContext;
    'vandrel.app.docmanagement.confirmMessageDrawer': StatementDrawerContext;
    'vandrel.app.docmanagement.drawers.addWeblink': AddingDrawerContext;
    'vandrel.app.docmanagement.drawers.setAndSaveDrawer': AddingDrawerContext;
    'vandrel.app.docmanagement.drawers.edit.document': DocumentDrawerContext;
    'vandrel.app.docmanagement.drawers.edit.weblink': DocumentDrawerContext;
    'vandrel.app.docmanagement.shareDocumentDrawer': DocumentDrawerContext;
    'vandrel.app.docmanagement.drawers.settingsDrawer': DocumentDrawerContext;
    'vandrel.app.docmanagement.documentActivityDrawer': ActivityDrawerContext;
    'vandrel.app.docmanagement.dualSignDocumentActivityDrawer': ActivityDrawerContext;
    'vandrel.app.docmanagement.customCategoriesDrawer': CategoryListDrawerContext;
    'vandrel.app.docmanagement.customCategoriesDrawer.modify': CategoryDrawerContext;
    'vandrel.app.docmanagement.drawers.peopleDocumentsListDrawer': PersonDocumentsDrawerContext;
    'vandrel.app.docmanagement.drawers.add.peopleDocument': PersonAddingDrawerContext;
    'vandrel.app.docmanagement.drawers.edit.peopleDocument': PersonDocumentDrawerContext;
    'vandrel.app.docmanagement.drawers.request.peopleDocument': NewRequestDrawerContext;
    'vandrel.app.docmanagement.drawers.edit.request.peopleDocument': EditRequestDrawerContext;
    'vandrel.app.docmanagement.drawers.add.requestedDocument': PersonAddingDrawerContext;
    'vandrel.app.docmanagement.drawers.request.companyDocumentRequestDrawer': CompanyRequestDrawerContext;
    'vandrel.app.docmanagement.drawers.companyDocumentRequestActivityDrawer': DocumentDrawerContext;
    'vandrel.app.docmanagement.drawers.eSignModalDrawer': ESignDrawerContext;
    'vandrel.app.docmanagement.drawers.onboardingDocumentsDrawer': TaskDocumentsDrawerContext;
    'vandrel.app.docmanagement.drawers.peoDocumentsDrawer': OrganizationDocumentsDrawerContext;
  }
}
