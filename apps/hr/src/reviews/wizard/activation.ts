import { daysBetween } from '@vandrel/core/day';
import type { Dimensions } from '@vandrel/framework/analytics';
import type { ActivationCounts } from '../analytics/review-analytics';
import { kindWord, reviewersWord, weighting } from '../analytics/words';
import { isActive, type ReviewDraft } from '../model/draft';
import { dayIn } from '../model/local-time';
import { isFromLibrary, isWeighted, questionsIn } from '../model/scoring';

export function activationFactsOf(draft: ReviewDraft): {
  facts: { kind: string; isCopy: boolean } & Dimensions;
  counts: ActivationCounts;
} {
  const { review, chosenReviewerTypes, employeeCount, setupData } = draft;
  const { title, isCopy = false, reviewPeriod, reviewees, definitions, schedules } = review;
  const chosenDefinitions = chosenReviewerTypes.map((type) => definitions[type]!);
  const questions = chosenDefinitions.flatMap(questionsIn);
  const ownCount = questions.filter((question) => !isFromLibrary(question)).length;
  const firstDay = dayIn(reviewPeriod.startDate);
  const lastDay = dayIn(reviewPeriod.endDate);
  const positions = reviewees.positionEntIds.length;
  const { manager } = definitions;
  return {
    facts: {
      kind: kindWord(schedules.scheduleType),
      isCopy,
      chosen: questions.length,
      timeSpan: firstDay && lastDay && `${daysBetween(firstDay, lastDay) + 1} Days`,
      subject: title,
      shown: employeeCount,
      detail: reviewersWord(chosenReviewerTypes),
      summary: `${questions.length} Total Questions, ${questions.length - ownCount} Predefined Questions, ${ownCount} Custom Questions`,
      option: weighting(chosenDefinitions.some(isWeighted)),
      198: `Acknowledgment Required: ${manager ? Boolean(manager.acknowledgmentPeriodValue) : null}`,
      selection: reviewees.isAllEmployees ? 'All Employees' : `${positions} Positions`,
    },
    counts: {
      questionCount: questions.length,
      employeeCount: setupData.employees.filter(isActive).length,
      employeesSelected: employeeCount,
    },
  };
}
