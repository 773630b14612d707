import { textMatcher } from '@vandrel/core/search-text';
import { QelButton } from '@vandrel/framework/kit/button';
import { useText } from '@vandrel/framework/locale';
import { ZrtInputContainer } from '@vandrel/zarnet/react/input-container';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { includesValue, isSameValue } from '../criteria';
import { type ChoiceFilterId, type ChoiceItem, PayPeriodStatus } from '../records';
import { useStatusManager } from '../status-manager-context';
import type { Key } from '../texts/en';

interface CheckboxFilterProps {
  id: ChoiceFilterId;
  options: readonly ChoiceItem[];
  /** If true, a long list shows only its first `untilOverflow` choices at first. */
  canOverflow?: boolean;
  untilOverflow?: number;
  /** If true, the last selected choice can't be cleared. */
  disableOnLastSelection?: boolean;
  isEditMode?: boolean;
}

/**
 * Statuses that can't be changed in a saved filter. They need dates, which would soon be in the
 * past.
 */
const fixedInSavedFilters: readonly number[] = [PayPeriodStatus.INITIAL, PayPeriodStatus.COMPLETED];

export const CheckboxFilter = observer(function CheckboxFilter(props: CheckboxFilterProps) {
  const { id, options, canOverflow, untilOverflow = 5, disableOnLastSelection, isEditMode } = props;
  const text = useText<Key>();
  const manager = useStatusManager();
  const [typed, setTyped] = useState('');
  const [showsAll, setShowsAll] = useState(false);
  const chosenCriteria = manager.criteria[id].criteria;

  const isLong = canOverflow && options.length >= untilOverflow;
  const isCut = isLong && !showsAll && typed === '';
  const matches = textMatcher(typed);
  const shownOptions = isCut
    ? options.slice(0, untilOverflow)
    : options.filter(({ label }) => matches(label));
  const isFixed = ({ value }: ChoiceItem) => {
    if (isEditMode && fixedInSavedFilters.includes(Number(value))) return true;
    return (
      disableOnLastSelection && chosenCriteria.length === 1 && includesValue(chosenCriteria, value)
    );
  };
  const toggle = (option: ChoiceItem) => {
    const criteria = includesValue(chosenCriteria, option.value)
      ? chosenCriteria.filter(({ value }) => !isSameValue(value, option.value))
      : [...chosenCriteria, option];
    manager.setSearchCriteria({ [id]: { criteria } });
  };
  return (
    <>
      {isLong && (
        <ZrtInputContainer>
          <input
            type="search"
            aria-label={text('psm.find')}
            placeholder={text('psm.find')}
            value={typed}
            onChange={({ target }) => setTyped(target.value)}
          />
        </ZrtInputContainer>
      )}
      <ul className="psm-lines">
        {shownOptions.map((option) => (
          <li key={option.value}>
            <label>
              <input
                type="checkbox"
                checked={includesValue(chosenCriteria, option.value)}
                disabled={isFixed(option)}
                data-testid={`vandrel.payroll.statusManager.${id}.${option.value}`}
                onChange={() => toggle(option)}
              />
              {option.label}
            </label>
          </li>
        ))}
      </ul>
      {isCut && (
        <QelButton
          kind="tertiary"
          size="small"
          text="psm.showAll"
          onClick={() => setShowsAll(true)}
        />
      )}
      {shownOptions.length === 0 && <p className="psm-hint">{text('psm.noResults')}</p>}
    </>
  );
});
