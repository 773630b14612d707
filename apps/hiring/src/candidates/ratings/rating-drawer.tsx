import { useController } from '@vandrel/framework/controller';
import { EditDrawer } from '@vandrel/framework/edit-drawer';
import { EditFrame } from '@vandrel/framework/kit/edit-frame';
import { QelField } from '@vandrel/framework/kit/field';
import { observer } from 'mobx-react-lite';
import { candidateService } from '../client';
import { keyOf, type Subject } from '../opened/subject';
import type { Rating } from '../records';
import { ratingEvents } from './rating-events';
import { StarsField } from './stars';

interface RatingForm {
  /** 0 until somebody has chosen. */
  stars: 0 | Rating['stars'];
  comment: string;
}

class RatingController {
  private isEdit = false;
  /** Everybody has one rating: sent once more, it takes the place of the former. */
  readonly edit = new EditDrawer<RatingForm, Subject>({
    open: async (subject) => {
      const own = await ownRating(subject);
      this.isEdit = own !== undefined;
      return own ?? { stars: 0, comment: '' };
    },
    now: ownRating,
    save: async ({ stars, comment }, subject) => {
      if (stars === 0) return;
      await candidateService.rate(keyOf(subject), { stars, comment: comment.trim() });
      ratingEvents.save(this.isEdit, subject, stars, comment.trim() !== '');
    },
    toast: 'candidate.rating.saved',
    onAsked: ({ cause }) => ratingEvents.ask(this.isEdit, this.subject, cause),
    onAnswered: (stays) => ratingEvents.answer(this.isEdit, this.subject, stays),
    onLeft: ({ cause }) => cause === 'cancel' && ratingEvents.cancel(this.isEdit, this.subject),
  });

  readonly connect = this.edit.connect;

  pick(stars: Rating['stars']): void {
    this.edit.change({ stars });
    ratingEvents.pick(this.isEdit, this.subject, stars);
  }

  private get subject(): Subject {
    return this.edit.context!;
  }
}

async function ownRating(subject: Subject): Promise<RatingForm | undefined> {
  const own = (await candidateService.ratings(keyOf(subject))).find(({ isOwn }) => isOwn);
  return own && { stars: own.stars, comment: own.comment ?? '' };
}

/** What the user thinks of somebody who has applied. */
export const RatingDrawer = observer(function RatingDrawer() {
  const controller = useController(() => new RatingController());
  const { edit } = controller;
  return (
    <EditFrame edit={edit} title="candidate.rating.own" subtitle={edit.context?.name} canSave={edit.value?.stars !== 0}>
      {({ stars }) => (
        <div className="candidate-form">
          <StarsField value={stars} onChange={(chosen) => controller.pick(chosen)} />
          <QelField {...edit.field('comment')} rows={6} label="candidate.rating.comment" />
        </div>
      )}
    </EditFrame>
  );
});
