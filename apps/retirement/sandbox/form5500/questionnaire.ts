import { keyBy } from 'es-toolkit';
import type {
  F5500FormType,
  FormGrouping,
  FormPage,
  FormQuestion,
  FormSection,
} from '../../src/form5500/records';
import { benefitsPage } from './pages/benefits';
import { compliancePage } from './pages/compliance';
import { financesPage } from './pages/finances';
import { planPage } from './pages/plan';
import { scheduleAPage } from './pages/schedule-a';
import { scheduleCPage } from './pages/schedule-c';

export const allPages: readonly FormPage[] = [
  scheduleCPage,
  scheduleAPage,
  planPage,
  financesPage,
  benefitsPage,
  compliancePage,
];
/** The shorter returns have fewer pages. */
export const pagesByFormType: Readonly<Record<F5500FormType, readonly FormPage[]>> = {
  LONG_FORM: allPages,
  SHORT_FORM: [scheduleAPage, planPage, financesPage, benefitsPage, compliancePage],
  EZ: [planPage, financesPage, benefitsPage],
};

/** A question with its page, section and grouping. */
export interface PlacedQuestion {
  page: FormPage;
  section: FormSection;
  grouping: FormGrouping;
  question: FormQuestion;
}
export const allQuestions: readonly PlacedQuestion[] = allPages.flatMap((page) =>
  page.sections.flatMap((section) =>
    section.groupings.flatMap((grouping) =>
      grouping.questions.map((question) => ({ page, section, grouping, question })),
    ),
  ),
);
export const questionsByKey: Readonly<Record<string, PlacedQuestion>> = keyBy(
  allQuestions,
  ({ question }) => question.answerKey,
);
export const questionsById: Readonly<Record<string, PlacedQuestion>> = keyBy(
  allQuestions,
  ({ question }) => question.questionId,
);
/** True if the answer is stored. */
export const isKept = ({ question }: PlacedQuestion) =>
  !question.doNotPersist && !question.calcExpression;
