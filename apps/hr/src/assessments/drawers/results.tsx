import { Fact, Facts } from '@vandrel/framework/kit/facts';
import { useText } from '@vandrel/framework/locale';
import type { RevieweeReview } from '../../data/assessments';
import { reviewerTypes } from '../../data/review-codes';
import type { Key } from '../texts/en';

const tile = 'vandrel.app.humanresources.tile.performance';

/** Shows the results so far that the user may see. */
export function Results({ results = {} }: { results: RevieweeReview['results'] | undefined }) {
  const text = useText<Key>();
  const known = reviewerTypes.filter((type) => results[type] !== undefined);
  if (known.length === 0) return null;
  return (
    <Facts align="end" className="assessments-results">
      {known.map((type) => (
        <Fact key={type} label={`${tile}.${type}.review.label`}>
          {results[type] === null
            ? text(`${tile}.review.value.writtenReview`)
            : `${results[type]}%`}
        </Fact>
      ))}
    </Facts>
  );
}
