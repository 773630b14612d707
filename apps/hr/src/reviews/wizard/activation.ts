import { daysBetween } from '@vandrel/core/day';
import type { Dimensions } from '@vandrel/framework/analytics';
import { isActive, type ReviewDraft } from '../model/draft';
import { dayIn } from '../model/local-time';
import { isFromLibrary, isWeighted, questionsIn } from '../model/scoring';
import type { Activated } from '../reports/review-reports';
import { kindWord, reviewersWord, weighting } from '../reports/words';

/** What is told of a review as it is saved. */
export function activation(draft: ReviewDraft): {
  facts: { kind: string; isCopy: boolean } & Dimensions;
  counts: Activated;
} {
  const { review, reviewers, employeeCount, material } = draft;
  const { title, isCopy = false, reviewPeriod, reviewees, definitions, schedules } = review;
  const all = reviewers.map((type) => definitions[type]!);
  const questions = all.flatMap(questionsIn);
  const own = questions.filter((question) => !isFromLibrary(question)).length;
  const first = dayIn(reviewPeriod.startDate);
  const last = dayIn(reviewPeriod.endDate);
  const positions = reviewees.positionEntIds.length;
  const { manager } = definitions;
  return {
    facts: {
      kind: kindWord(schedules.scheduleType),
      isCopy,
      chosen: questions.length,
      68: first && last && `${daysBetween(first, last) + 1} Days`,
      75: title,
      shown: employeeCount,
      127: reviewersWord(reviewers),
      154: `${questions.length} Total Questions, ${questions.length - own} Predefined Questions, ${own} Custom Questions`,
      172: weighting(all.some(isWeighted)),
      198: `Acknowledgment Required: ${manager ? Boolean(manager.acknowledgmentPeriodValue) : null}`,
      199: reviewees.isAllEmployees ? 'All Employees' : `${positions} Positions`,
    },
    counts: {
      questionCount: questions.length,
      employeeCount: material.employees.filter(isActive).length,
      employeesSelected: employeeCount,
    },
  };
}
