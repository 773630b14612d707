import { useText } from '@vandrel/framework/locale';
import type { ChangeEvent } from 'react';
import type { Key } from '../texts/en';
import { allTopicsId, type SearchFilters } from './search-filters';
import type { CategoryMap } from './views';

interface FilterControlsProps {
  filters: SearchFilters;
  categoryMap: CategoryMap;
  /** Called by all checkboxes and radio buttons. */
  onChange(event: ChangeEvent<HTMLInputElement>): void;
}

export function FilterControls({ filters, categoryMap, onChange }: FilterControlsProps) {
  const text = useText<Key>();
  const { userTypes, userFilterCount, products, areAllTopicsSelected, topicFilterCount } = filters;
  const count = userFilterCount + topicFilterCount;
  return (
    <details className="help-filters">
      <summary>{count > 0 ? text('help.filtersCount', count) : text('help.filters')}</summary>
      <fieldset>
        <legend>{text('help.userTypes')}</legend>
        {userTypes.map(({ userType, isChecked }) => (
          <label key={userType}>
            <input
              type="radio"
              name="userType"
              value={userType}
              checked={isChecked}
              onChange={onChange}
            />
            {text(`help.userType.${userType}` as Key)}
          </label>
        ))}
      </fieldset>
      <fieldset>
        <legend>{text('help.topics')}</legend>
        <label>
          <input
            type="checkbox"
            id={allTopicsId}
            checked={areAllTopicsSelected}
            onChange={onChange}
          />
          {text('help.allTopics')}
        </label>
        {products.map(({ product, isChecked }) => (
          <label key={product}>
            <input type="checkbox" value={product} checked={isChecked} onChange={onChange} />
            {categoryMap[product]?.name ?? product}
          </label>
        ))}
      </fieldset>
    </details>
  );
}
