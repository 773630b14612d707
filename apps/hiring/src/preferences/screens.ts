import { type LazyScreen, page } from '@vandrel/framework/manifests';
import type { ActionsContext } from './actions/actions-form';
import type { PreferenceContext } from './cards';
import type { ImageContext } from './portal/image-drawer';
import type { QuestionnaireContext } from './questionnaires/questionnaire-editor';
import type { ProcessContext } from './templates/process-form';

/** Where a company shapes how it hires. */
export const preferenceDrawers: Record<string, LazyScreen> = {
  'vandrel.app.candidatemanagement.drawers.preferences': page(() => import('./preferences-drawer'), 'PreferencesDrawer'),
  'vandrel.app.candidatemanagement.drawers.hiringTemplates': page(() => import('./templates/templates-drawer'), 'TemplatesDrawer'),
  'vandrel.app.candidatemanagement.drawers.hiringProcess': page(() => import('./templates/process-drawer'), 'ProcessDrawer'),
  'vandrel.app.candidatemanagement.drawers.hiringActions': page(() => import('./actions/actions-drawer'), 'ActionsDrawer'),
  'vandrel.app.candidatemanagement.drawers.questionnaires': page(
    () => import('./questionnaires/questionnaires-drawer'),
    'QuestionnairesDrawer',
  ),
  'vandrel.app.candidatemanagement.drawers.questionnaire': page(
    () => import('./questionnaires/questionnaire-drawer'),
    'QuestionnaireDrawer',
  ),
  'vandrel.app.candidatemanagement.drawers.jobPortal': page(() => import('./portal/portal-drawer'), 'PortalDrawer'),
  'vandrel.app.candidatemanagement.drawers.jobPortalImage': page(() => import('./portal/image-drawer'), 'ImageDrawer'),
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
