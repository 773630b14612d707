import { QelButton } from '@vandrel/framework/kit/button';
import { useText } from '@vandrel/framework/locale';
import { observer } from 'mobx-react-lite';
import { emptyCriteria } from '../criteria';
import { criteriaOfQuick, type QuickFilter, quickFilters, textOfQuick } from '../quick-filters';
import type { ChoiceItem } from '../records';
import { builtInFilterId, type SavedFilter } from '../saved-filters';
import { criteriaOf } from '../status-manager';
import { useStatusManager } from '../status-manager-context';
import type { Key } from '../texts/en';
import type { EditedFilter } from './save-filter-form';
import { noChoiceValue, SelectFilter } from './select-filter';

export interface CardProps {
  label: string;
  isEditMode: boolean;
  /** Called when the user starts to create or change a saved filter. */
  onEdit(filter: EditedFilter): void;
}

export const QuickFilterSelect = observer(function QuickFilterSelect({ label }: CardProps) {
  const text = useText<Key>();
  const manager = useStatusManager();
  const names = Object.keys(quickFilters) as QuickFilter[];
  const options = [
    { value: noChoiceValue, label: text('psm.quick.none') },
    ...names.map((name) => ({ value: name, label: text(textOfQuick(name)) })),
  ];
  const choose = ([chosen]: readonly ChoiceItem[]) => {
    if (!chosen) {
      manager.searchFor(emptyCriteria, 'quick filter');
      return;
    }
    manager.searchFor(
      criteriaOfQuick(chosen.value as QuickFilter, chosen.label, manager.user!),
      'quick filter',
    );
  };
  return (
    <SelectFilter
      label={label}
      options={options}
      chosenItems={manager.criteria.quickFilter.criteria}
      onChoose={choose}
    />
  );
});

export const SavedFilterSelect = observer(function SavedFilterSelect({ label, onEdit }: CardProps) {
  const text = useText<Key>();
  const manager = useStatusManager();
  const { savedFilters, savedFiltersError, defaultFilterId, criteria } = manager;
  const options = [
    { value: noChoiceValue, label: text('psm.chosenSaved') },
    ...savedFilters.map(({ id, filterName }) => ({ value: id, label: filterName || '–' })),
  ];
  const choose = ([chosen]: readonly ChoiceItem[]) => {
    const saved = savedFilters.find(({ id }) => id === chosen?.value);
    manager.searchFor(saved ? criteriaOf(saved) : emptyCriteria, 'saved filter');
  };
  const chosenFilter = savedFilters.find(
    ({ id }) => id === criteria.savedFilter.criteria[0]?.value,
  );
  const canChange = chosenFilter && chosenFilter.id !== builtInFilterId && !savedFiltersError;
  const change = ({ id, filterName }: SavedFilter) =>
    onEdit({ id, filterName, isDefault: id === defaultFilterId });
  return (
    <>
      <SelectFilter
        label={label}
        options={options}
        chosenItems={criteria.savedFilter.criteria}
        onChoose={choose}
      />
      <div className="psm-saved">
        {canChange && (
          <QelButton size="small" text="psm.edit" onClick={() => change(chosenFilter)} />
        )}
        <QelButton
          size="small"
          text="psm.save"
          onClick={() => onEdit({ filterName: '', isDefault: false })}
        />
      </div>
    </>
  );
});
