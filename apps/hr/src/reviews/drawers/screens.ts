import { closedToLinks, type LazyScreen, page } from '@vandrel/framework/manifests';

const definitions = closedToLinks(page(() => import('./definitions-drawer').then(({ DefinitionsDrawer }) => DefinitionsDrawer)));

/** What is opened while a review is set up. */
export const reviewDrawers: Record<string, LazyScreen> = {
  'vandrel.app.humanresources.drawers.prSectionSetupDrawer': closedToLinks(
    page(() => import('./section-setup-drawer').then(({ SectionSetupDrawer }) => SectionSetupDrawer)),
  ),
  'vandrel.app.humanresources.drawers.prReviewQuestionsDrawer': closedToLinks(
    page(() => import('./library-drawer').then(({ LibraryDrawer }) => LibraryDrawer)),
  ),
  'vandrel.app.humanresources.drawers.prCustomQuestionsDrawer': closedToLinks(
    page(() => import('./own-question-drawer').then(({ OwnQuestionDrawer }) => OwnQuestionDrawer)),
  ),
  'vandrel.app.humanresources.drawers.prScoringOptionsDrawer': closedToLinks(
    page(() => import('./scoring-drawer').then(({ ScoringDrawer }) => ScoringDrawer)),
  ),
  'vandrel.app.humanresources.drawers.prAddScoringOptionsDrawer': closedToLinks(
    page(() => import('./own-method-drawer').then(({ OwnMethodDrawer }) => OwnMethodDrawer)),
  ),
  'vandrel.app.humanresources.drawers.prReviewScoringDefinitionsDrawer': definitions,
  'vandrel.app.humanresources.drawers.prScoringDefinitionsDrawer': definitions,
};
