import type { ChosenFieldProps, Filter } from '@vandrel/framework/filters';
import { ChoiceBoxes } from '@vandrel/framework/kit/filter-fields';
import { useText } from '@vandrel/framework/locale';
import { useId } from 'react';
import { ids } from './ids';
import type { Key } from './texts/en';

type Texts = Readonly<Record<string, Key>>;

/** A filter with a few options. It can be collapsed, and all options can be selected at once. */
export const categoryFilter = (name: string, texts: Texts): Filter<ChosenFieldProps['value']> => ({
  kind: 'chosen',
  initialValue: [],
  load: async () => [],
  Field: (field) => (
    <Category {...field} texts={texts} testId={`${ids.EMPLOYEE_DATA.FILTER}.${name}`} />
  ),
});

interface CategoryProps extends ChosenFieldProps {
  texts: Texts;
  testId: string;
}

function Category({ texts, testId, value, onChange }: CategoryProps) {
  const text = useText();
  const id = useId();
  const options = Object.entries(texts).map(([id, key]) => ({ id, name: text(key) }));
  return (
    <details open className="retirement-category">
      <summary id={id} data-testid={`${testId}.button`}>
        <span data-testid={`${testId}.filterCount`}>
          {text('retirement.people.chosen', value.length, options.length)}
        </span>
      </summary>
      <label className="qel-check">
        <input
          type="checkbox"
          name="selectAll"
          data-testid={`${testId}.checkbox.selectAll`}
          checked={value.length === options.length}
          onChange={({ target }) => onChange(target.checked ? options : [])}
        />
        {text('qel.core.selector.selectAll')}
      </label>
      <ChoiceBoxes
        partsId={`${testId}.checkbox`}
        name={id}
        labelledBy={id}
        options={options}
        value={value}
        onChange={onChange}
      />
    </details>
  );
}
