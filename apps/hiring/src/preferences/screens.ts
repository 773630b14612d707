import { type LazyScreen, lazyScreen } from '@vandrel/framework/manifests';
import type { ActionsDrawerContext } from './actions/actions-form';
import type { PreferenceDrawerContext } from './cards';
import type { ImageDrawerContext } from './portal/image-drawer';
import type { QuestionnaireDrawerContext } from './questionnaires/questionnaire-editor';
import type { ProcessDrawerContext } from './templates/process-form';

export const preferenceDrawers: Record<string, LazyScreen> = {
  'vandrel.app.candidatemanagement.drawers.preferences': lazyScreen(
    () => import('./preferences-drawer'),
    'PreferencesDrawer',
  ),
  'vandrel.app.candidatemanagement.drawers.hiringTemplates': lazyScreen(
    () => import('./templates/templates-drawer'),
    'TemplatesDrawer',
  ),
  'vandrel.app.candidatemanagement.drawers.hiringProcess': lazyScreen(
    () => import('./templates/process-drawer'),
    'ProcessDrawer',
  ),
  'vandrel.app.candidatemanagement.drawers.hiringActions': lazyScreen(
    () => import('./actions/actions-drawer'),
    'ActionsDrawer',
  ),
  'vandrel.app.candidatemanagement.drawers.questionnaires': lazyScreen(
    () => import('./questionnaires/questionnaires-drawer'),
    'QuestionnairesDrawer',
  ),
  'vandrel.app.candidatemanagement.drawers.questionnaire': lazyScreen(
    () => import('./questionnaires/questionnaire-drawer'),
    'QuestionnaireDrawer',
  ),
  'vandrel.app.candidatemanagement.drawers.jobPortal': lazyScreen(
    () => import('./portal/portal-drawer'),
    'PortalDrawer',
  ),
  'vandrel.app.candidatemanagement.drawers.jobPortalImage': lazyScreen(
    () => import('./portal/image-drawer'),
    'ImageDrawer',
  ),
};

declare module '@vandrel/framework/drawers' {
  interface DrawerContexts {
    'vandrel.app.candidatemanagement.drawers.preferences': PreferenceDrawerContext;
    'vandrel.app.candidatemanagement.drawers.hiringTemplates': PreferenceDrawerContext;
    'vandrel.app.candidatemanagement.drawers.hiringProcess': ProcessDrawerContext;
    'vandrel.app.candidatemanagement.drawers.hiringActions': ActionsDrawerContext;
    'vandrel.app.candidatemanagement.drawers.questionnaires': PreferenceDrawerContext;
    'vandrel.app.candidatemanagement.drawers.questionnaire': QuestionnaireDrawerContext;
    'vandrel.app.candidatemanagement.drawers.jobPortal': PreferenceDrawerContext;
    'vandrel.app.candidatemanagement.drawers.jobPortalImage': ImageDrawerContext;
  }
}
