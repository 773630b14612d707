import { useController } from '@vandrel/framework/controller';
import { EditDrawer } from '@vandrel/framework/edit-drawer';
import { EditDrawerFrame } from '@vandrel/framework/kit/edit-drawer-frame';
import { QelField } from '@vandrel/framework/kit/field';
import { observer } from 'mobx-react-lite';
import { candidateService } from '../client';
import { applicationKeyOf, type CandidateSubject } from '../opened/subject';
import type { Rating } from '../records';
import { ratingAnalytics } from './rating-analytics';
import { StarsField } from './stars';

interface RatingForm {
  /** 0 until the user chooses a rating. */
  stars: 0 | Rating['stars'];
  comment: string;
}

class RatingController {
  private isEdit = false;
  /** Each user has one rating, and a new one replaces it. So a retry does no harm. */
  readonly edit = new EditDrawer<RatingForm, CandidateSubject>({
    open: async (subject) => {
      const own = await ownRating(subject);
      this.isEdit = own !== undefined;
      return own ?? { stars: 0, comment: '' };
    },
    loadCurrent: ownRating,
    save: async ({ stars, comment }, subject) => {
      if (stars === 0) return;
      await candidateService.rate(applicationKeyOf(subject), { stars, comment: comment.trim() });
      ratingAnalytics.save(this.isEdit, subject, stars, comment.trim() !== '');
    },
    toast: 'candidate.rating.saved',
    onLeaveQuestion: ({ cause }) => ratingAnalytics.ask(this.isEdit, this.subject, cause),
    onLeaveAnswer: (stays) => ratingAnalytics.answer(this.isEdit, this.subject, stays),
    onLeave: ({ cause }) => cause === 'cancel' && ratingAnalytics.cancel(this.isEdit, this.subject),
  });

  readonly connect = this.edit.connect;

  pick(stars: Rating['stars']): void {
    this.edit.change({ stars });
    ratingAnalytics.pick(this.isEdit, this.subject, stars);
  }

  private get subject(): CandidateSubject {
    return this.edit.context!;
  }
}

async function ownRating(subject: CandidateSubject): Promise<RatingForm | undefined> {
  const ratings = await candidateService.ratings(applicationKeyOf(subject));
  const rating = ratings.find(({ isOwn }) => isOwn);
  return rating && { stars: rating.stars, comment: rating.comment ?? '' };
}

export const RatingDrawer = observer(function RatingDrawer() {
  const controller = useController(() => new RatingController());
  const { edit } = controller;
  return (
    <EditDrawerFrame
      edit={edit}
      title="candidate.rating.own"
      subtitle={edit.context?.name}
      canSave={edit.value?.stars !== 0}
    >
      {({ stars }) => (
        <div className="candidate-form">
          <StarsField value={stars} onChange={(chosen) => controller.pick(chosen)} />
          <QelField {...edit.field('comment')} rows={6} label="candidate.rating.comment" />
        </div>
      )}
    </EditDrawerFrame>
  );
});
