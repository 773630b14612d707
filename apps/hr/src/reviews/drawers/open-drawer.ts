import { type DrawerContexts, openDrawer } from '@vandrel/framework/drawers';
import type { Question, ReviewerType, ScoringMethod } from '../../data/review-records';
import type { ReviewDraft, SectionPlace } from '../model/draft';

/** The context of all drawers of the wizard. They change the same draft when the user saves. */
export interface DefinitionDrawerContext {
  draft: ReviewDraft;
  type: ReviewerType;
}
export interface QuestionsDrawerContext {
  draft: ReviewDraft;
  place: SectionPlace;
}
export interface OwnQuestionDrawerContext extends QuestionsDrawerContext {
  /** Missing for a new question. */
  question?: Question;
}
export interface OwnMethodDrawerContext extends DefinitionDrawerContext {
  /** Missing for a new method. */
  method?: ScoringMethod;
}

const textPrefix = 'vandrel.app.humanresources.drawers';

declare module '@vandrel/framework/drawers' {
  interface DrawerContexts {
    'vandrel.app.humanresources.drawers.prSectionSetupDrawer': DefinitionDrawerContext;
    'vandrel.app.humanresources.drawers.prReviewQuestionsDrawer': QuestionsDrawerContext;
    'vandrel.app.humanresources.drawers.prCustomQuestionsDrawer': OwnQuestionDrawerContext;
    'vandrel.app.humanresources.drawers.prScoringOptionsDrawer': DefinitionDrawerContext;
    /** Returns the method to the drawer below. */
    'vandrel.app.humanresources.drawers.prAddScoringOptionsDrawer': OwnMethodDrawerContext;
    'vandrel.app.humanresources.drawers.prReviewScoringDefinitionsDrawer': ScoringMethod;
    'vandrel.app.humanresources.drawers.prScoringDefinitionsDrawer': ScoringMethod;
  }
}

type Named<Id> = Id extends `${typeof textPrefix}.pr${infer Name}` ? `pr${Name}` : never;

export function openReviewDrawer<const Name extends Named<keyof DrawerContexts>>(
  name: Name,
  context: DrawerContexts[`${typeof textPrefix}.${Name}`],
) {
  openDrawer(`${textPrefix}.${name}`, context as never);
}
