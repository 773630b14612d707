import { type LazyScreen, page } from '@vandrel/framework/manifests';

const definitions = page(() => import('./definitions-drawer'), 'DefinitionsDrawer');

/** What is opened while a review is set up. */
export const reviewDrawers: Record<string, LazyScreen> = {
  'vandrel.app.humanresources.drawers.prSectionSetupDrawer': page(() => import('./section-setup-drawer'), 'SectionSetupDrawer'),
  'vandrel.app.humanresources.drawers.prReviewQuestionsDrawer': page(() => import('./library-drawer'), 'LibraryDrawer'),
  'vandrel.app.humanresources.drawers.prCustomQuestionsDrawer': page(() => import('./own-question-drawer'), 'OwnQuestionDrawer'),
  'vandrel.app.humanresources.drawers.prScoringOptionsDrawer': page(() => import('./scoring-drawer'), 'ScoringDrawer'),
  'vandrel.app.humanresources.drawers.prAddScoringOptionsDrawer': page(() => import('./own-method-drawer'), 'OwnMethodDrawer'),
  'vandrel.app.humanresources.drawers.prReviewScoringDefinitionsDrawer': definitions,
  'vandrel.app.humanresources.drawers.prScoringDefinitionsDrawer': definitions,
};
