import { trackOutcome } from '@vandrel/framework/analytics';
import type { ClientSelectionItem } from '@vandrel/framework/global-state';
import { Load } from '@vandrel/framework/load';
import type { Place } from '@vandrel/framework/place';
import { sortBy } from 'es-toolkit';
import { REVIEWS_CHANGED } from '../../reviews/data/reviews-service';
import { assessmentAnalytics, assessmentTimings } from '../analytics';
import { assessments, isAcknowledged } from '../assessments-service';
import { acknowledgmentDeadline } from '../due';

/** What waits for the user in reviews: to fill in, to read, and whom to ask. One that fails keeps no other back. */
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
      trackOutcome(
        assessments.peerAssignments(caid),
        (isDone, found) => found?.length !== 0 && assessmentAnalytics.peersToChooseLoaded(this.page, isDone, found?.length ?? 0),
      ),
    { follows: REVIEWS_CHANGED },
  );
  readonly assessmentsToAcknowledge = new Load(
    async ({ caid }: ClientSelectionItem) => {
      if (!isAcknowledged()) return [];
      const found = await trackOutcome(assessments.assessmentsToAcknowledge(caid), (isDone, all) =>
        assessmentAnalytics.toAcknowledgeLoaded(this.page, isDone, all?.length ?? 0),
      );
      return sortBy(found, [(one) => acknowledgmentDeadline(one).day ?? '']);
    },
    { follows: REVIEWS_CHANGED },
  );

  constructor(readonly isEmployee: boolean) {}

  connect({ company }: Place) {
    return company && [this.assignedAssessments, this.peerAssignments, this.assessmentsToAcknowledge].map((one) => one.start(company));
  }

  private get page() {
    return `Human Resources: Performance${this.isEmployee ? '' : ': Assigned to Me'}`;
  }
}
