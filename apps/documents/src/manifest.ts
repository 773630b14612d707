import { bilingual } from '@vandrel/framework/locale';
import { type AppManifest, openToLinks, page, tile } from '@vandrel/framework/manifests';
import type { ActivityContext } from './activity/reached';
import type { AddingContext, PersonAddingContext } from './adding/adding';
import type { StatementContext } from './adding/statement-drawer';
import type { CategoriesContext } from './categories/categories-drawer';
import type { CategoryContext } from './categories/category-drawer';
import type { DocumentContext } from './data/documents-service';
import type { PaperContext } from './person/edit-paper-drawer';
import type { PersonDocumentsContext } from './person/person-documents';
import type { CompanyRequestContext } from './requests/company-request-drawer';
import type { EditRequestContext } from './requests/edit-request-drawer';
import type { RequestContext } from './requests/request-drawer';
import type { ESignContext } from './signing/form-signing';
import type { OrganizationDocumentsContext } from './tasks/organization-documents';
import type { TaskDocumentsContext } from './tasks/task-documents';
import type { TaxCreditContext } from './tasks/tax-credit';

const documentDrawer = page(() => import('./editing/document-drawer'), 'DocumentDrawer');

const own = page(() => import('./applications'), 'OwnApplication');

/**
 * Where things are in this application:
 *
 * - `data`: what the documents service answers, and the changes that keep open lists right.
 * - `lists`: the company's documents, the firm's library and one's own; `actions`: what can be done with them.
 * - `adding`: files and links that become documents; `sharing`: whom something goes to, and how; `categories`: where it is filed.
 * - `editing`: changes to a document that is there, and to whom it goes; `activity`: how far its readers are, and reminders.
 * - `person`: the documents of one of the company's people; `requests`: what people are asked to send, from the question to the answer.
 * - `forms`: making a form, publishing it, filling it in, and who signs it second.
 * - `parts`: what several of these draw.
 * - `signing`: how people sign, documents as well as the forms that are made for them; `tasks`: what new people have to do.
 * - `stage`: what has been opened from a list; `reading`: a document on show, and acknowledging it.
 */
export const manifest: AppManifest = {
  texts: [bilingual({ en: () => import('./texts/en'), es: () => import('./texts/es') })],
  applications: {
    COMPANY_DOCS: page(() => import('./applications'), 'CompanyApplication'),
    MY_DOCS: own,
    /** The same for new workers, whom their tasks lead to one document and take back. */
    MY_DOCS_ONBOARDING: own,
    ONBOARDING: page(() => import('./tasks/first-tasks'), 'FirstTasksApplication'),
  },
  tiles: {
    FIRST_TASKS_TILE: tile(
      page(() => import('./tasks/first-tasks-tile'), 'FirstTasksTile'),
      { title: 'documents.tasks.title', on: ['DASHBOARD_EMP'], at: 1, for: { apps: ['ONBOARDING'] }, mayBeEmpty: true },
    ),
    OWN_DOCUMENTS_TILE: tile(
      page(() => import('./lists/own-documents-tile'), 'OwnDocumentsTile'),
      { title: 'documents.own.title', on: ['DASHBOARD_EMP', 'TASKS'], at: 34, mayBeEmpty: true },
    ),
  },
  drawers: {
    'vandrel.app.docmanagement.add.document': page(() => import('./adding/add-documents-drawer'), 'AddDocumentsDrawer'),
    'vandrel.app.docmanagement.confirmMessageDrawer': page(() => import('./adding/statement-drawer'), 'StatementDrawer'),
    'vandrel.app.docmanagement.drawers.addWeblink': page(() => import('./adding/add-links-drawer'), 'AddLinksDrawer'),
    'vandrel.app.docmanagement.drawers.setAndSaveDrawer': page(() => import('./forms/publish-drawer'), 'PublishDrawer'),
    'vandrel.app.docmanagement.drawers.edit.document': documentDrawer,
    'vandrel.app.docmanagement.drawers.edit.weblink': documentDrawer,
    'vandrel.app.docmanagement.shareDocumentDrawer': page(() => import('./editing/sharing-drawer'), 'SharingDrawer'),
    'vandrel.app.docmanagement.drawers.settingsDrawer': page(() => import('./editing/settings-drawer'), 'SettingsDrawer'),
    'vandrel.app.docmanagement.documentActivityDrawer': page(() => import('./activity/activity-drawer'), 'ActivityDrawer'),
    'vandrel.app.docmanagement.dualSignDocumentActivityDrawer': page(() => import('./forms/signers-drawer'), 'SignersDrawer'),
    'vandrel.app.docmanagement.customCategoriesDrawer': page(() => import('./categories/categories-drawer'), 'CategoriesDrawer'),
    'vandrel.app.docmanagement.customCategoriesDrawer.modify': page(() => import('./categories/category-drawer'), 'CategoryDrawer'),
    'vandrel.app.docmanagement.drawers.peopleDocumentsListDrawer': openToLinks(
      page(() => import('./person/person-documents-drawer'), 'PersonDocumentsDrawer'),
    ),
    'vandrel.app.docmanagement.drawers.add.peopleDocument': page(() => import('./person/add-papers-drawer'), 'AddPapersDrawer'),
    'vandrel.app.docmanagement.drawers.edit.peopleDocument': page(() => import('./person/edit-paper-drawer'), 'EditPaperDrawer'),
    'vandrel.app.docmanagement.drawers.request.peopleDocument': page(() => import('./requests/request-drawer'), 'RequestDrawer'),
    'vandrel.app.docmanagement.drawers.edit.request.peopleDocument': page(
      () => import('./requests/edit-request-drawer'),
      'EditRequestDrawer',
    ),
    'vandrel.app.docmanagement.drawers.add.requestedDocument': page(() => import('./requests/answer-drawer'), 'AnswerDrawer'),
    'vandrel.app.docmanagement.drawers.request.companyDocumentRequestDrawer': page(
      () => import('./requests/company-request-drawer'),
      'CompanyRequestDrawer',
    ),
    'vandrel.app.docmanagement.drawers.companyDocumentRequestActivityDrawer': page(() => import('./requests/sent-drawer'), 'SentDrawer'),
    'vandrel.app.docmanagement.drawers.eSignModalDrawer': page(() => import('./signing/form-drawer'), 'FormDrawer'),
    'vandrel.app.docmanagement.drawers.onboardingDocumentsDrawer': page(
      () => import('./tasks/task-documents-drawer'),
      'TaskDocumentsDrawer',
    ),
    'vandrel.app.docmanagement.drawers.peoDocumentsDrawer': page(
      () => import('./tasks/organization-documents-drawer'),
      'OrganizationDocumentsDrawer',
    ),
    WotcDrawer: openToLinks(page(() => import('./tasks/tax-credit-drawer'), 'TaxCreditDrawer')),
  },
};

declare module '@vandrel/framework/drawers' {
  interface DrawerContexts {
    /** A new worker's screening for the work opportunity tax credit. */
    WotcDrawer: TaxCreditContext;
    'vandrel.app.docmanagement.add.document': AddingContext;
    'vandrel.app.docmanagement.confirmMessageDrawer': StatementContext;
    'vandrel.app.docmanagement.drawers.addWeblink': AddingContext;
    'vandrel.app.docmanagement.drawers.setAndSaveDrawer': AddingContext;
    'vandrel.app.docmanagement.drawers.edit.document': DocumentContext;
    'vandrel.app.docmanagement.drawers.edit.weblink': DocumentContext;
    'vandrel.app.docmanagement.shareDocumentDrawer': DocumentContext;
    'vandrel.app.docmanagement.drawers.settingsDrawer': DocumentContext;
    'vandrel.app.docmanagement.documentActivityDrawer': ActivityContext;
    'vandrel.app.docmanagement.dualSignDocumentActivityDrawer': ActivityContext;
    'vandrel.app.docmanagement.customCategoriesDrawer': CategoriesContext;
    'vandrel.app.docmanagement.customCategoriesDrawer.modify': CategoryContext;
    'vandrel.app.docmanagement.drawers.peopleDocumentsListDrawer': PersonDocumentsContext;
    'vandrel.app.docmanagement.drawers.add.peopleDocument': PersonAddingContext;
    'vandrel.app.docmanagement.drawers.edit.peopleDocument': PaperContext;
    'vandrel.app.docmanagement.drawers.request.peopleDocument': RequestContext;
    'vandrel.app.docmanagement.drawers.edit.request.peopleDocument': EditRequestContext;
    'vandrel.app.docmanagement.drawers.add.requestedDocument': PersonAddingContext;
    'vandrel.app.docmanagement.drawers.request.companyDocumentRequestDrawer': CompanyRequestContext;
    'vandrel.app.docmanagement.drawers.companyDocumentRequestActivityDrawer': DocumentContext;
    'vandrel.app.docmanagement.drawers.eSignModalDrawer': ESignContext;
    'vandrel.app.docmanagement.drawers.onboardingDocumentsDrawer': TaskDocumentsContext;
    'vandrel.app.docmanagement.drawers.peoDocumentsDrawer': OrganizationDocumentsContext;
  }
}
