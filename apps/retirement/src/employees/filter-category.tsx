import type { ChosenFieldProps, Filter } from '@vandrel/framework/filters';
import { ChoiceBoxes } from '@vandrel/framework/kit/filter-fields';
import { useText } from '@vandrel/framework/locale';
import { useId } from 'react';
import type { Key } from './texts/en';

type Texts = Readonly<Record<string, Key>>;

/** A filter with a few options, which can be folded away, or chosen all at once. */
export const category = (texts: Texts): Filter<ChosenFieldProps['value']> => ({
  kind: 'chosen',
  first: [],
  load: async () => [],
  Field: (field) => <Category {...field} texts={texts} />,
});

function Category({ texts, value, onChange }: ChosenFieldProps & { texts: Texts }) {
  const text = useText();
  const id = useId();
  const options = Object.entries(texts).map(([id, key]) => ({ id, name: text(key) }));
  return (
    <details open className="retirement-category">
      <summary id={id}>{text('retirement.people.chosen' satisfies Key, value.length, options.length)}</summary>
      <label className="qel-check">
        <input
          type="checkbox"
          checked={value.length === options.length}
          onChange={({ target }) => onChange(target.checked ? options : [])}
        />
        {text('qel.core.selector.selectAll')}
      </label>
      <ChoiceBoxes name={id} labelledBy={id} options={options} value={value} onChange={onChange} />
    </details>
  );
}
