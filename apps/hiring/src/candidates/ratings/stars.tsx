import { QelIcon } from '@vandrel/framework/kit/icon';
import { useText } from '@vandrel/framework/locale';
import type { Rating } from '../records';
import type { Key } from '../texts/en';

const allStars = [1, 2, 3, 4, 5] as const satisfies readonly Rating['stars'][];

export function Stars({ value }: { value: number }) {
  const text = useText<Key>();
  const roundedValue = Math.round(value * 10) / 10;
  return (
    <span
      className="candidate-stars"
      role="img"
      aria-label={text('candidates.stars', roundedValue)}
    >
      {allStars.map((star) => (
        <QelIcon key={star} name={star <= Math.round(value) ? 'star-solid' : 'star'} />
      ))}
    </span>
  );
}

/** Lets the user choose stars by a click or with the arrow keys. */
export function StarsField({
  value,
  onChange,
}: {
  value: number;
  onChange(stars: Rating['stars']): void;
}) {
  const text = useText<Key>();
  return (
    <fieldset className="candidate-group">
      <legend className="required">{text('candidate.rating')}</legend>
      <div className="candidate-stars" data-large>
        {allStars.map((star) => (
          <label key={star}>
            <input
              type="radio"
              name="stars"
              className="sr-only"
              required
              checked={star === value}
              onChange={() => onChange(star)}
              aria-label={text('candidates.stars', star)}
            />
            <QelIcon name={star <= value ? 'star-solid' : 'star'} />
          </label>
        ))}
      </div>
    </fieldset>
  );
}
