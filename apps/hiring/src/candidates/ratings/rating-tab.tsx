import { useController } from '@vandrel/framework/controller';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelCard } from '@vandrel/framework/kit/card';
import { useDates } from '@vandrel/framework/kit/dates';
import { QelLoad } from '@vandrel/framework/kit/load';
import { QelCardList } from '@vandrel/framework/kit/rows';
import { QelStatusIndicator } from '@vandrel/framework/kit/status-indicator';
import { Load } from '@vandrel/framework/load';
import { useText } from '@vandrel/framework/locale';
import { observed } from '@vandrel/framework/observed';
import { meanBy, orderBy } from 'es-toolkit';
import { observer } from 'mobx-react-lite';
import { CANDIDATES_CHANGED, candidateService } from '../client';
import { AuthoredText } from '../opened/authored-text';
import { type OpenedCandidate, useOpenedCandidate } from '../opened/opened-candidate';
import { type ApplicationKey, applicationKeyOf } from '../opened/subject';
import type { Key } from '../texts/en';
import { ratingAnalytics } from './rating-analytics';
import { Stars } from './stars';

const pageSize = 10;

class Ratings {
  readonly load = new Load(
    async (key: ApplicationKey) => {
      const ratings = await candidateService.ratings(key);
      return orderBy(ratings, [({ created }) => created], ['desc']);
    },
    { follows: CANDIDATES_CHANGED },
  );
  readonly requests = new Load(
    async (key: ApplicationKey) => await candidateService.feedback(key),
    {
      follows: CANDIDATES_CHANGED,
    },
  );
  /** The number of ratings on the page. */
  shownCount = pageSize;

  constructor(readonly opened: OpenedCandidate) {
    observed(this);
  }

  connect() {
    const key = applicationKeyOf(this.opened.subject);
    // Users who can only rate don't need to know who else was asked.
    return [this.load.start(key), this.opened.rights.change && this.requests.start(key)];
  }

  get ownRating() {
    return this.load.value?.find(({ isOwn }) => isOwn);
  }

  showMore(): void {
    const total = this.load.value!.length;
    const countBefore = this.shownCount;
    this.shownCount = Math.min(total, countBefore + pageSize);
    ratingAnalytics.showMore(this.opened.subject, {
      countBefore,
      currentCount: this.shownCount,
      total,
    });
  }
  rate(): void {
    const { subject, drawer } = this.opened;
    ratingAnalytics.begin(this.ownRating !== undefined, subject, this.load.value?.length ?? 0);
    void drawer.open('vandrel.app.candidatemanagement.drawers.candidateRating', subject);
  }
  /** Opens the drawer that asks colleagues for feedback. `linkText` is for analytics. */
  askForFeedback(linkText: string): void {
    const { subject, drawer } = this.opened;
    ratingAnalytics.openRequest(subject, linkText);
    void drawer.open('vandrel.app.candidatemanagement.drawers.candidateFeedback', subject);
  }
}

export const RatingTab = observer(function RatingTab() {
  const text = useText<Key>();
  const openedCandidate = useOpenedCandidate();
  const ratings = useController(() => new Ratings(openedCandidate));
  const { load, ownRating, shownCount } = ratings;
  return (
    <div className="candidate-cards">
      <QelCard
        header="candidate.ratings"
        headerActions={
          openedCandidate.rights.rate &&
          load.value && (
            <QelButton
              kind={openedCandidate.isFromTask && !ownRating ? 'primary' : 'secondary'}
              size="small"
              text={ownRating ? 'candidate.rating.change' : 'candidate.rating.add'}
              onClick={ratings.rate}
            />
          )
        }
      >
        <QelLoad load={load} header="candidate.ratings.failed">
          {(all) =>
            all.length === 0 ? (
              <p className="candidate-hint">{text('candidate.ratings.none')}</p>
            ) : (
              <>
                <div className="candidate-average">
                  <Stars value={meanBy(all, ({ stars }) => stars)} />
                  <span className="candidate-hint">
                    {all.length === 1
                      ? text('candidate.ratings.one')
                      : text('candidate.ratings.count', all.length)}
                  </span>
                </div>
                <QelCardList>
                  {all.slice(0, shownCount).map((rating) => (
                    <li key={rating.id}>
                      <AuthoredText {...rating} tools={<Stars value={rating.stars} />}>
                        {rating.comment && <p className="candidate-words">{rating.comment}</p>}
                      </AuthoredText>
                    </li>
                  ))}
                </QelCardList>
                {all.length > shownCount && (
                  <QelButton text="candidate.ratings.more" onClick={ratings.showMore} />
                )}
              </>
            )
          }
        </QelLoad>
      </QelCard>
      {openedCandidate.rights.change && <Requests ratings={ratings} />}
    </div>
  );
});

const Requests = observer(function Requests({ ratings }: { ratings: Ratings }) {
  const text = useText<Key>();
  const dates = useDates();
  return (
    <QelCard
      header="candidate.feedback"
      description="candidate.feedback.text"
      headerActions={
        <QelButton
          kind="tertiary"
          size="small"
          text="candidate.feedback.ask"
          onClick={() => ratings.askForFeedback(text('candidate.feedback.ask'))}
        />
      }
    >
      <QelLoad load={ratings.requests} header="candidate.feedback.notLoaded">
        {(all) =>
          all.length === 0 ? (
            <p className="candidate-hint">{text('candidate.feedback.none')}</p>
          ) : (
            <QelCardList>
              {all.map(({ individual, requestedOn, isDone }) => (
                <li key={`${individual.ueid} ${requestedOn}`}>
                  <span>{individual.displayText}</span>
                  <QelStatusIndicator
                    statusType={isDone ? 'SUCCESS' : 'WAITING'}
                    text={
                      isDone
                        ? 'candidate.feedback.given'
                        : text('candidate.feedback.asked', dates.day(requestedOn))
                    }
                  />
                </li>
              ))}
            </QelCardList>
          )
        }
      </QelLoad>
    </QelCard>
  );
});
