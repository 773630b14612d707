import { type DrawerContexts, openDrawer } from '@vandrel/framework/drawers';
import type { Question, ReviewerType, ScoringMethod } from '../../data/review-records';
import type { ReviewDraft, SectionPlace } from '../model/draft';

/** All of them change the same draft, in place, once somebody saves. */
export interface DefinitionContext {
  draft: ReviewDraft;
  type: ReviewerType;
}
export interface QuestionsContext {
  draft: ReviewDraft;
  place: SectionPlace;
}
export interface OwnQuestionContext extends QuestionsContext {
  /** Left out, a new one. */
  question?: Question;
}
export interface OwnMethodContext extends DefinitionContext {
  /** Left out, a new one. */
  method?: ScoringMethod;
}

const own = 'vandrel.app.humanresources.drawers';

declare module '@vandrel/framework/drawers' {
  interface DrawerContexts {
    'vandrel.app.humanresources.drawers.prSectionSetupDrawer': DefinitionContext;
    'vandrel.app.humanresources.drawers.prReviewQuestionsDrawer': QuestionsContext;
    'vandrel.app.humanresources.drawers.prCustomQuestionsDrawer': OwnQuestionContext;
    'vandrel.app.humanresources.drawers.prScoringOptionsDrawer': DefinitionContext;
    /** Hands back the method. */
    'vandrel.app.humanresources.drawers.prAddScoringOptionsDrawer': OwnMethodContext;
    'vandrel.app.humanresources.drawers.prReviewScoringDefinitionsDrawer': ScoringMethod;
    'vandrel.app.humanresources.drawers.prScoringDefinitionsDrawer': ScoringMethod;
  }
}

type Named<Id> = Id extends `${typeof own}.pr${infer Name}` ? `pr${Name}` : never;

export function openReviewDrawer<const Name extends Named<keyof DrawerContexts>>(
  name: Name,
  context: DrawerContexts[`${typeof own}.${Name}`],
) {
  openDrawer(`${own}.${name}`, context as never);
}
