import { type LazyScreen, lazyScreen } from '@vandrel/framework/manifests';

const definitions = lazyScreen(() => import('./definitions-drawer'), 'DefinitionsDrawer');

export const reviewDrawers: Record<string, LazyScreen> = {
  'vandrel.app.humanresources.drawers.prSectionSetupDrawer': lazyScreen(
    () => import('./section-setup-drawer'),
    'SectionSetupDrawer',
  ),
  'vandrel.app.humanresources.drawers.prReviewQuestionsDrawer': lazyScreen(
    () => import('./library-drawer'),
    'LibraryDrawer',
  ),
  'vandrel.app.humanresources.drawers.prCustomQuestionsDrawer': lazyScreen(
    () => import('./own-question-drawer'),
    'OwnQuestionDrawer',
  ),
  'vandrel.app.humanresources.drawers.prScoringOptionsDrawer': lazyScreen(
    () => import('./scoring-drawer'),
    'ScoringDrawer',
  ),
  'vandrel.app.humanresources.drawers.prAddScoringOptionsDrawer': lazyScreen(
    () => import('./own-method-drawer'),
    'OwnMethodDrawer',
  ),
  'vandrel.app.humanresources.drawers.prReviewScoringDefinitionsDrawer': definitions,
  'vandrel.app.humanresources.drawers.prScoringDefinitionsDrawer': definitions,
};
