import { trackOutcome } from '@vandrel/framework/analytics';
import type { ClientSelectionItem } from '@vandrel/framework/global-state';
import { Load } from '@vandrel/framework/load';
import type { Place } from '@vandrel/framework/place';
import { sortBy } from 'es-toolkit';
import { REVIEWS_CHANGED } from '../../reviews/data/reviews-service';
import { assessmentAnalytics, assessmentTimings } from '../analytics';
import { assessments, canAcknowledgeReviews } from '../assessments-service';
import { acknowledgmentDeadline } from '../due';

/**
 * Loads the user's tasks in reviews: assessments to fill in, assessments to acknowledge, and peers
 * to choose. Each list loads even if another fails.
 */
export class AssignedWorkController {
  readonly assignedAssessments = new Load(
    async ({ caid }: ClientSelectionItem) => {
      assessmentTimings.beginList();
      const found = await assessments.assignedAssessments(caid);
      assessmentTimings.endList(!this.isEmployee, found.length);
      return found;
    },
    { follows: REVIEWS_CHANGED },
  );
  readonly peerAssignments = new Load(
    ({ caid }: ClientSelectionItem) =>
      trackOutcome(assessments.peerAssignments(caid), (isDone, found) => {
        if (found?.length === 0) return;
        assessmentAnalytics.peersToChooseLoaded(this.page, isDone, found?.length ?? 0);
      }),
    { follows: REVIEWS_CHANGED },
  );
  readonly assessmentsToAcknowledge = new Load(
    async ({ caid }: ClientSelectionItem) => {
      if (!canAcknowledgeReviews()) return [];
      const found = await trackOutcome(assessments.assessmentsToAcknowledge(caid), (isDone, all) =>
        assessmentAnalytics.toAcknowledgeLoaded(this.page, isDone, all?.length ?? 0),
      );
      return sortBy(found, [(one) => acknowledgmentDeadline(one).day ?? '']);
    },
    { follows: REVIEWS_CHANGED },
  );

  constructor(readonly isEmployee: boolean) {}

  connect({ company }: Place) {
    if (!company) return undefined;
    return [
      this.assignedAssessments.start(company),
      this.peerAssignments.start(company),
      this.assessmentsToAcknowledge.start(company),
    ];
  }

  private get page() {
    return `Human Resources: Performance${this.isEmployee ? '' : ': Assigned to Me'}`;
  }
}
