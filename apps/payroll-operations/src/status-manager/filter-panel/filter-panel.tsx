import { QelAlert } from '@vandrel/framework/kit/alert';
import { QelButton } from '@vandrel/framework/kit/button';
import { useText } from '@vandrel/framework/locale';
import { ZrtFormError } from '@vandrel/zarnet/react/form-error';
import { ZrtSkeletalLoader } from '@vandrel/zarnet/react/skeletal-loader';
import { observer } from 'mobx-react-lite';
import { type ReactNode, useState } from 'react';
import { holdReasons, serviceModels, statuses } from '../choices';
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

const few = { statuses, holdReasons, serviceModels };

const checkboxes = (id: ChoiceFilterId, named: keyof typeof few) =>
  function Checkboxes({ isEditMode }: CardProps) {
    const text = useText<Key>();
    const options = few[named].map(([value, key]) => ({ value, label: text(key) }));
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

const cards: readonly (readonly [FilterId, (props: CardProps) => ReactNode])[] = [
  ['quickFilter', QuickFilterSelect],
  ['savedFilter', SavedFilterSelect],
  ['payrollStatus', checkboxes('payrollStatus', 'statuses')],
  ['checkDate', () => <DateRangeFilter id="checkDate" />],
  ['holdReason', checkboxes('holdReason', 'holdReasons')],
  ['holdSetBy', staff('holdSetBy')],
  ['holdSetDate', () => <DateRangeFilter id="holdSetDate" />],
  ['completedDate', () => <DateRangeFilter id="completedDate" />],
  ['primarySpecialist', staff('primarySpecialist')],
  ['payrollAssignedTo', staff('payrollAssignedTo')],
  ['payrollSubmittedBy', staff('payrollSubmittedBy')],
  ['workGroupLeader', staff('workGroupLeader')],
  [
    'clusterOrBranch',
    ({ label }) => (
      <TypeAheadFilter
        id="clusterOrBranch"
        label={label}
        placeholder="psm.findLocation"
        search={searchServiceLocations}
      />
    ),
  ],
  ['serviceModelType', checkboxes('serviceModelType', 'serviceModels')],
];
const presets: readonly FilterId[] = ['quickFilter', 'savedFilter'];

/** The filters of the search. Changes apply only when the user presses the search button. */
export const FilterPanel = observer(function FilterPanel({ onSearch }: { onSearch(): void }) {
  const text = useText<Key>();
  const manager = useStatusManager();
  const [open, setOpen] = useState<ReadonlySet<string>>(
    () => new Set(['quickFilter', 'savedFilter', 'payrollStatus', 'checkDate']),
  );
  const [edited, setEdited] = useState<EditedFilter>();
  const { criteria, user, savedFiltersError, isDefaultCriteria, refusals, list } = manager;
  if (!user) return list.state === 'loading' && <ZrtSkeletalLoader />;

  const toggle = (id: string, isOpen: boolean) =>
    setOpen(new Set([...[...open].filter((one) => one !== id), ...(isOpen ? [id] : [])]));
  const isEditMode = edited !== undefined;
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
      {cards
        .filter(([id]) => !isEditMode || !presets.includes(id))
        .map(([id, Control]) => {
          const label = text(`psm.filter.${id}`);
          const chosen = criteria[id].criteria;
          return (
            <FilterCard
              key={id}
              id={id}
              title={label}
              count={chosenCountOf(criteria[id])}
              open={isEditMode || open.has(id)}
              onOpen={toggle}
              subtitle={isRange(chosen) ? labelOfRange(chosen) : undefined}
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
