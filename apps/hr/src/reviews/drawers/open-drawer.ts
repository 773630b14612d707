import { type DrawerContexts, openDrawer } from '@vandrel/framework/drawers';
import type { Question, ReviewerType, ScoringMethod } from '../../data/review-records';
import type { ReviewDraft, SectionPlace } from '../model/draft';

/** All of them change the same draft, in place, once somebody saves. */
export interface DefinitionDrawerContext {
  draft: ReviewDraft;
  type: ReviewerType;
}
export interface QuestionsDrawerContext {
  draft: ReviewDraft;
  place: SectionPlace;
}
export interface OwnQuestionDrawerContext extends QuestionsDrawerContext {
  /** Left out, a new one. */
  question?: Question;
}
export interface OwnMethodDrawerContext extends DefinitionDrawerContext {
  /** Left out, a new one. */
  method?: ScoringMethod;
}

const own = 'vandrel.app.humanresources.drawers';

declare module '@vandrel/framework/drawers' {
  interface DrawerContexts {
    'vandrel.app.humanresources.drawers.prSectionSetupDrawer': DefinitionDrawerContext;
    'vandrel.app.humanresources.drawers.prReviewQuestionsDrawer': QuestionsDrawerContext;
    'vandrel.app.humanresources.drawers.prCustomQuestionsDrawer': OwnQuestionDrawerContext;
    'vandrel.app.humanresources.drawers.prScoringOptionsDrawer': DefinitionDrawerContext;
    /** Hands back the method. */
    'vandrel.app.humanresources.drawers.prAddScoringOptionsDrawer': OwnMethodDrawerContext;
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
