import { reported } from '@vandrel/framework/analytics';
import type { ClientSelectionItem } from '@vandrel/framework/global-state';
import { Load } from '@vandrel/framework/load';
import type { Place } from '@vandrel/framework/place';
import { sortBy } from 'es-toolkit';
import { REVIEWS_CHANGED } from '../../reviews/data/reviews-service';
import { assessments, isAcknowledged } from '../assessments-service';
import { acknowledgmentDeadline } from '../due';
import { assessmentReports, assessmentTimings } from '../reports';

/** What waits for the user in reviews: to fill in, to read, and whom to ask. One that fails keeps no other back. */
export class Assigned {
  readonly toReview = new Load(
    async ({ caid }: ClientSelectionItem) => {
      assessmentTimings.beginList();
      const found = await assessments.toReview(caid);
      assessmentTimings.endList(!this.isEmployee, found.length);
      return found;
    },
    { follows: REVIEWS_CHANGED },
  );
  readonly toChoose = new Load(
    ({ caid }: ClientSelectionItem) =>
      reported(
        assessments.toChoose(caid),
        (isDone, found) => found?.length !== 0 && assessmentReports.peersToChooseLoaded(this.page, isDone, found?.length ?? 0),
      ),
    { follows: REVIEWS_CHANGED },
  );
  readonly toAcknowledge = new Load(
    async ({ caid }: ClientSelectionItem) => {
      if (!isAcknowledged()) return [];
      const found = await reported(assessments.toAcknowledge(caid), (isDone, all) =>
        assessmentReports.toAcknowledgeLoaded(this.page, isDone, all?.length ?? 0),
      );
      return sortBy(found, [(one) => acknowledgmentDeadline(one).day ?? '']);
    },
    { follows: REVIEWS_CHANGED },
  );

  constructor(readonly isEmployee: boolean) {}

  connect({ company }: Place) {
    return company && [this.toReview, this.toChoose, this.toAcknowledge].map((one) => one.start(company));
  }

  private get page() {
    return `Human Resources: Performance${this.isEmployee ? '' : ': Assigned to Me'}`;
  }
}
