import { QelAlert } from '@vandrel/framework/kit/alert';
import { QelButton } from '@vandrel/framework/kit/button';
import { useText } from '@vandrel/framework/locale';
import { ZrtFormError } from '@vandrel/zarnet/react/form-error';
import { ZrtSkeletalLoader } from '@vandrel/zarnet/react/skeletal-loader';
import { observer } from 'mobx-react-lite';
import { type ReactNode, useState } from 'react';
import { holdReasons, type NamedChoices, serviceModels, statuses } from '../choices';
import { chosenCountOf, isRange, labelOfRange } from '../criteria';
import type { ChoiceFilterId, FilterId } from '../records';
import { useStatusManager } from '../status-manager-context';
import type { Key } from '../texts/en';
import { CheckboxFilter } from './checkbox-filter';
import { DateRangeFilter } from './date-filter';
import { FilterCard } from './filter-card';
import { searchInternalUsers, searchServiceLocations } from './people-and-places';
import { type CardProps, QuickFilterSelect, SavedFilterSelect } from './preset-filters';
import { type EditedFilter, SaveFilterForm } from './save-filter-form';
import { TypeAheadFilter } from './type-ahead-filter';

const checkboxes = (id: ChoiceFilterId, choices: NamedChoices) =>
  function Checkboxes({ isEditMode }: CardProps) {
    const text = useText<Key>();
    const options = choices.map((choice) => ({ value: choice.value, label: text(choice.text) }));
    return (
      <CheckboxFilter
        id={id}
        options={options}
        canOverflow
        untilOverflow={7}
        isEditMode={isEditMode}
      />
    );
  };
const staff = (id: ChoiceFilterId) =>
  function Staff({ label }: CardProps) {
    return (
      <TypeAheadFilter
        id={id}
        label={label}
        placeholder="psm.findStaff"
        search={searchInternalUsers}
      />
    );
  };

const locations = ({ label }: CardProps) => (
  <TypeAheadFilter
    id="clusterOrBranch"
    label={label}
    placeholder="psm.findLocation"
    search={searchServiceLocations}
  />
);

const cards: readonly { id: FilterId; Control: (props: CardProps) => ReactNode }[] = [
  { id: 'quickFilter', Control: QuickFilterSelect },
  { id: 'savedFilter', Control: SavedFilterSelect },
  { id: 'payrollStatus', Control: checkboxes('payrollStatus', statuses) },
  { id: 'checkDate', Control: () => <DateRangeFilter id="checkDate" /> },
  { id: 'holdReason', Control: checkboxes('holdReason', holdReasons) },
  { id: 'holdSetBy', Control: staff('holdSetBy') },
  { id: 'holdSetDate', Control: () => <DateRangeFilter id="holdSetDate" /> },
  { id: 'completedDate', Control: () => <DateRangeFilter id="completedDate" /> },
  { id: 'primarySpecialist', Control: staff('primarySpecialist') },
  { id: 'payrollAssignedTo', Control: staff('payrollAssignedTo') },
  { id: 'payrollSubmittedBy', Control: staff('payrollSubmittedBy') },
  { id: 'workGroupLeader', Control: staff('workGroupLeader') },
  { id: 'clusterOrBranch', Control: locations },
  { id: 'serviceModelType', Control: checkboxes('serviceModelType', serviceModels) },
];
const presets: readonly FilterId[] = ['quickFilter', 'savedFilter'];

/** The filters of the search. Changes apply only when the user presses the search button. */
export const FilterPanel = observer(function FilterPanel({ onSearch }: { onSearch(): void }) {
  const text = useText<Key>();
  const manager = useStatusManager();
  const [openCards, setOpenCards] = useState<ReadonlySet<string>>(
    () => new Set(['quickFilter', 'savedFilter', 'payrollStatus', 'checkDate']),
  );
  const [edited, setEdited] = useState<EditedFilter>();
  const { criteria, user, savedFiltersError, isDefaultCriteria, refusals, list } = manager;
  if (!user) return list.state === 'loading' && <ZrtSkeletalLoader />;

  const toggleCard = (id: string, isOpen: boolean) => {
    const nextOpenCards = new Set(openCards);
    if (isOpen) nextOpenCards.add(id);
    else nextOpenCards.delete(id);
    setOpenCards(nextOpenCards);
  };
  const isEditMode = edited !== undefined;
  const shownCards = isEditMode ? cards.filter(({ id }) => !presets.includes(id)) : cards;
  /**
   * Opens or closes the form that saves a filter, and moves the focus. This waits for the next
   * frame, as the form isn't drawn yet.
   */
  const edit = (filter?: EditedFilter) => {
    setEdited(filter);
    const control = filter ? 'form input' : '.psm-saved zrt-button';
    requestAnimationFrame(() =>
      document.querySelector<HTMLElement>(`#psm-filters ${control}`)?.focus(),
    );
  };
  const search = () => {
    if (manager.search()) onSearch();
  };
  return (
    <>
      {savedFiltersError && (
        <QelAlert
          status="WARNING"
          text={user.defaultFilters ? 'psm.savedFiltersFailed' : 'psm.savedFiltersMissing'}
        />
      )}
      {edited && <SaveFilterForm edited={edited} onEnd={edit} />}
      {shownCards.map(({ id, Control }) => {
        const label = text(`psm.filter.${id}`);
        const chosenCriteria = criteria[id].criteria;
        return (
          <FilterCard
            key={id}
            id={id}
            title={label}
            count={chosenCountOf(criteria[id])}
            open={isEditMode || openCards.has(id)}
            onOpen={toggleCard}
            subtitle={isRange(chosenCriteria) ? labelOfRange(chosenCriteria) : undefined}
            hideFilterCount={presets.includes(id)}
            isEditMode={isEditMode}
          >
            <Control label={label} isEditMode={isEditMode} onEdit={edit} />
          </FilterCard>
        );
      })}
      {!isEditMode && (
        <footer className="psm-panel-foot">
          {refusals.length > 0 && (
            <ZrtFormError role="alert">
              {refusals.map((fault) => (
                <p key={fault}>{text(fault as Key)}</p>
              ))}
            </ZrtFormError>
          )}
          <QelButton kind="primary" text="psm.search" onClick={search} />
          <QelButton
            text="psm.reset"
            waiting={isDefaultCriteria}
            onClick={() => manager.resetToDefaultCriteria()}
          />
        </footer>
      )}
    </>
  );
});
