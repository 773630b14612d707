import { useController } from '@vandrel/framework/controller';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelCapsule } from '@vandrel/framework/kit/capsule';
import { QelProgressiveSelector } from '@vandrel/framework/kit/progressive-selector';
import { observer } from 'mobx-react-lite';
import type { Individual } from '../records';
import type { Key } from '../texts/en';
import { IndividualSearch, individualsIn, optionOf, type SearchCounts } from './individual-search';
import type { CandidateSubject } from './subject';

/**
 * What the user saw when they closed the list. `before` and `now` are the numbers of chosen
 * colleagues.
 */
export interface SelectionCounts extends SearchCounts {
  countBefore: number;
  currentCount: number;
}

interface IndividualsFieldProps {
  subject: CandidateSubject;
  header: Key;
  launcher: Key;
  value: readonly Individual[];
  /** Colleagues who can't be chosen again. */
  excludedIds?: ReadonlySet<string>;
  onChange(value: Individual[]): void;
  analytics: {
    open(chosenCount: number): void;
    search(counts: SearchCounts): void;
    apply(counts: SelectionCounts): void;
    cancel(counts: SelectionCounts): void;
    remove?(chosenCount: number): void;
  };
}

export const IndividualsField = observer(function IndividualsField(props: IndividualsFieldProps) {
  const { subject, header, launcher, value, excludedIds, onChange, analytics } = props;
  const individuals = useController(() => new IndividualSearch(() => subject, analytics.search));
  const { pages } = individuals;
  const countsWith = (currentCount: number): SelectionCounts => ({
    countBefore: value.length,
    currentCount,
    displayed: pages.rows.length,
    available: individuals.available,
    search: pages.search,
  });
  const apply = (chosen: Individual[]) => {
    analytics.apply(countsWith(chosen.length));
    onChange(chosen);
  };
  const remove = ({ ueid }: Individual) => {
    analytics.remove?.(value.length);
    onChange(value.filter((individual) => individual.ueid !== ueid));
  };
  return (
    <div className="candidate-individuals">
      {value.map((individual) => (
        <QelCapsule
          key={individual.ueid}
          text={individual.displayText}
          avatar={{
            imageId: individual.photoId,
            initials: individual.initials,
            avatarKey: individual.ueid,
          }}
          onDismiss={() => remove(individual)}
        />
      ))}
      <QelProgressiveSelector
        multiple
        header={header}
        pages={pages}
        options={pages.rows.filter(({ id }) => !excludedIds?.has(`${id}`))}
        value={value.map(optionOf)}
        launcher={<QelButton size="small" icon="cross-plus" text={launcher} />}
        onUse={(step) => step === 'open' && analytics.open(value.length)}
        onApply={(chosen) => apply(individualsIn(chosen))}
        onCancel={() => analytics.cancel(countsWith(value.length))}
      />
    </div>
  );
});
