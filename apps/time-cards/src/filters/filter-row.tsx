import type { Choice } from '@vandrel/framework/filters';
import { QelLoad } from '@vandrel/framework/kit/load';
import { useText } from '@vandrel/framework/locale';
import { observer } from 'mobx-react-lite';
import { useId } from 'react';
import { ChoiceField } from './choice-field';
import { DaysField } from './days-field';
import type { FilterOffers } from './filter-offers';
import { OptionBoxes } from './option-boxes';
import type { UnitChoice } from './sources';
import { UnitTree } from './unit-tree';

interface FilterRowProps {
  name: string;
  offers: FilterOffers;
}

/** One filter of the dialog. */
export const FilterRow = observer(function FilterRow({ name, offers }: FilterRowProps) {
  const text = useText();
  const title = useId();
  const { filters } = offers;
  const filter = offers.filterOf(name);
  const offer = offers.offerOf(name);
  const value = filters.edited[name];
  const edit = (next: unknown) => filters.edit({ [name]: next });

  const choice = (options: readonly Choice[]) => {
    const field = { name, labelledBy: title, options, value, onChange: edit };
    if (filter.as === 'tree') return <UnitTree {...field} units={options as readonly UnitChoice[]} />;
    if (filter.as !== 'boxes') return <ChoiceField {...field} isSingle={filter.isSingle} isPath={filter.isPath} />;
    const ids = value.map(({ id }: Choice) => id);
    return <OptionBoxes {...field} value={ids} onChange={(next) => edit(options.filter(({ id }) => next.includes(id)))} />;
  };
  return (
    <section aria-labelledby={title}>
      <h3 id={title}>{text(filter.text!)}</h3>
      {filter.kind === 'options' && (
        <OptionBoxes
          name={name}
          options={Object.entries(filter.texts).map(([id, key]) => ({ id, name: text(key) }))}
          value={value}
          excludes={filter.excludes}
          onChange={edit}
        />
      )}
      {filter.as === 'days' && <DaysField value={value} onChange={edit} />}
      {offer && <QelLoad load={offer}>{choice}</QelLoad>}
    </section>
  );
});
