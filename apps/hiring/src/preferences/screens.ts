import { closedToLinks, type LazyScreen, page } from '@vandrel/framework/manifests';
import type { ActionsContext } from './actions/actions-form';
import type { PreferenceContext } from './cards';
import type { ImageContext } from './portal/image-drawer';
import type { QuestionnaireContext } from './questionnaires/questionnaire-editor';
import type { ProcessContext } from './templates/process-form';

/** Where a company shapes how it hires. */
export const preferenceDrawers: Record<string, LazyScreen> = {
  'vandrel.app.candidatemanagement.drawers.preferences': closedToLinks(
    page(() => import('./preferences-drawer').then(({ PreferencesDrawer }) => PreferencesDrawer)),
  ),
  'vandrel.app.candidatemanagement.drawers.hiringTemplates': closedToLinks(
    page(() => import('./templates/templates-drawer').then(({ TemplatesDrawer }) => TemplatesDrawer)),
  ),
  'vandrel.app.candidatemanagement.drawers.hiringProcess': closedToLinks(
    page(() => import('./templates/process-drawer').then(({ ProcessDrawer }) => ProcessDrawer)),
  ),
  'vandrel.app.candidatemanagement.drawers.hiringActions': closedToLinks(
    page(() => import('./actions/actions-drawer').then(({ ActionsDrawer }) => ActionsDrawer)),
  ),
  'vandrel.app.candidatemanagement.drawers.questionnaires': closedToLinks(
    page(() => import('./questionnaires/questionnaires-drawer').then(({ QuestionnairesDrawer }) => QuestionnairesDrawer)),
  ),
  'vandrel.app.candidatemanagement.drawers.questionnaire': closedToLinks(
    page(() => import('./questionnaires/questionnaire-drawer').then(({ QuestionnaireDrawer }) => QuestionnaireDrawer)),
  ),
  'vandrel.app.candidatemanagement.drawers.jobPortal': closedToLinks(
    page(() => import('./portal/portal-drawer').then(({ PortalDrawer }) => PortalDrawer)),
  ),
  'vandrel.app.candidatemanagement.drawers.jobPortalImage': closedToLinks(
    page(() => import('./portal/image-drawer').then(({ ImageDrawer }) => ImageDrawer)),
  ),
};

declare module '@vandrel/framework/drawers' {
  interface DrawerContexts {
    'vandrel.app.candidatemanagement.drawers.preferences': PreferenceContext;
    'vandrel.app.candidatemanagement.drawers.hiringTemplates': PreferenceContext;
    'vandrel.app.candidatemanagement.drawers.hiringProcess': ProcessContext;
    'vandrel.app.candidatemanagement.drawers.hiringActions': ActionsContext;
    'vandrel.app.candidatemanagement.drawers.questionnaires': PreferenceContext;
    'vandrel.app.candidatemanagement.drawers.questionnaire': QuestionnaireContext;
    'vandrel.app.candidatemanagement.drawers.jobPortal': PreferenceContext;
    'vandrel.app.candidatemanagement.drawers.jobPortalImage': ImageContext;
  }
}
