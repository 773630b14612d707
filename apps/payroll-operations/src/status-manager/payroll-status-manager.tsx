import './status-manager.css';
import { useController } from '@vandrel/framework/controller';
import { inject } from '@vandrel/framework/injector';
import { QelAlert } from '@vandrel/framework/kit/alert';
import { QelButton } from '@vandrel/framework/kit/button';
import { useDates } from '@vandrel/framework/kit/dates';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { QelIcon } from '@vandrel/framework/kit/icon';
import { QelList } from '@vandrel/framework/kit/list';
import { QelUnifiedHeader } from '@vandrel/framework/kit/unified-header';
import { LocalStorage } from '@vandrel/framework/local-storage';
import { useText } from '@vandrel/framework/locale';
import { useNarrow } from '@vandrel/framework/narrow';
import { useSubappRegistration } from '@vandrel/framework/subapps';
import { useOwnText } from '@vandrel/framework/texts';
import { ZrtButton } from '@vandrel/zarnet/react/button';
import { ZrtTag } from '@vandrel/zarnet/react/tag';
import { observer } from 'mobx-react-lite';
import { useRef, useState } from 'react';
import { emptyCriteria, totalChosenCountOf } from './criteria';
import { openRemovalDialog } from './dialogs/removal-dialog';
import { FilterPanel } from './filter-panel/filter-panel';
import { gridIds } from './grid/columns';
import { PayrollCard } from './grid/company-cell';
import { PayrollMessagesArea } from './messages-area';
import { removedFrom } from './operations';
import { canDecideOnHold, hasTimeDelay } from './rules';
import { StatusManager } from './status-manager';
import { StatusManagerContext, useStatusManager } from './status-manager-context';
import type { Key } from './texts/en';

/** The width in pixels from which the filters fit beside the table. */
const roomForFilters = 900;
/** The storage key for whether the user wants to see the filters beside the table. */
const filtersShownKey = 'vandrel.psm.filters';

/** The list of all companies' payrolls, for the firm's staff. */
export const PayrollStatusManagerApp = observer(function PayrollStatusManagerApp() {
  useSubappRegistration();
  const text = useText<Key>();
  const own = useOwnText();
  const dates = useDates();
  const place = useRef<HTMLDivElement>(null);
  const isNarrow = useNarrow(place, roomForFilters);
  const [wantsFilters, setWantsFilters] = useState<boolean>();
  const manager = useController(() => new StatusManager());
  const { list, refreshedAt, hasTimedOut, faults } = manager;
  const storage = inject(LocalStorage);
  const hasFilters = wantsFilters ?? (!isNarrow && storage.get(filtersShownKey) !== false);
  const count = totalChosenCountOf(list.filters.applied.criteria);
  const filtersButton = useRef<HTMLElementTagNameMap['zrt-button']>(null);
  const toggleFilters = () => {
    setWantsFilters(!hasFilters);
    if (!isNarrow) storage.set(filtersShownKey, !hasFilters);
  };
  /**
   * On a phone, the filters close after a search, as they would cover the results. The focus
   * returns to their button.
   */
  const closeFilters = () => {
    if (!isNarrow) return;
    filtersButton.current!.focus();
    setWantsFilters(false);
  };
  const insteadOfRows = () => {
    if (faults.length > 0)
      return <QelEmptyStateMessage title="psm.incomplete" description={faults[0]} />;
    if (!hasTimedOut || list.total > 0) return undefined;
    return (
      <QelEmptyStateMessage
        icon="time-repeat"
        title="psm.timeout.title"
        description="psm.timeout.none"
      />
    );
  };
  return (
    <StatusManagerContext value={manager}>
      <div ref={place} className="psm" data-wide={isNarrow === false || undefined}>
        <QelUnifiedHeader
          titleKey="psm.title"
          information={
            refreshedAt
              ? text('psm.updated', dates.moment(refreshedAt, 'medium'))
              : text('psm.about')
          }
          actions={
            <>
              <ZrtButton
                ref={filtersButton}
                className="qel-button"
                data-variant="tertiary"
                aria-expanded={hasFilters}
                aria-controls="psm-filters"
                onClick={toggleFilters}
              >
                <QelIcon name="filter-slider" />
                {text('psm.filters')}
                {count > 0 && (
                  <>
                    <ZrtTag data-variant="blue">{count}</ZrtTag>
                    <span className="sr-only">{own('qel.core.filter.applied')}</span>
                  </>
                )}
              </ZrtButton>
              <QelButton
                text="psm.refresh"
                waiting={list.state === 'loading'}
                onClick={manager.refresh}
              />
            </>
          }
        />
        <div className="psm-main" data-filters={hasFilters || undefined}>
          <aside
            id="psm-filters"
            className="psm-panel"
            aria-label={text('psm.filters')}
            hidden={!hasFilters}
          >
            <FilterPanel onSearch={closeFilters} />
          </aside>
          <div className="psm-results">
            <PayrollMessagesArea />
            {hasTimedOut && list.total > 0 && (
              <QelAlert status="WARNING" header="psm.timeout.title" text="psm.timeout.text" />
            )}
            <QelList
              list={list}
              label="psm.title"
              ids={gridIds}
              narrowRow={(row) => <PayrollCard row={row} />}
              tools={list.search !== '' && count > 0 && <SearchAll />}
              actions={<ChosenActions />}
              instead={insteadOfRows()}
              empty={
                <QelEmptyStateMessage
                  icon="filter-slider"
                  title="psm.none"
                  description="psm.noneText"
                />
              }
            />
          </div>
        </div>
      </div>
    </StatusManagerContext>
  );
});

/**
 * Searches again without filters. The company that the user looks for may be excluded by the
 * filters.
 */
function SearchAll() {
  const manager = useStatusManager();
  return (
    <QelButton
      kind="tertiary"
      size="small"
      text="psm.searchAll"
      onClick={() => manager.searchFor(emptyCriteria, 'search all')}
    />
  );
}

/**
 * The buttons that change all selected payrolls at once. Each one applies only to the payrolls that
 * it is possible for.
 */
const ChosenActions = observer(function ChosenActions() {
  const text = useText<Key>();
  const manager = useStatusManager();
  const { selected } = manager.list;
  const payrollsFor = {
    removeHolds: selected.filter((payroll) => canDecideOnHold(manager.user!, payroll)),
    removeTimeDelays: selected.filter(hasTimeDelay),
  };
  return (['removeHolds', 'removeTimeDelays'] as const).map((removal) => {
    const payrolls = payrollsFor[removal];
    if (payrolls.length === 0) return null;
    return (
      <QelButton
        key={removal}
        size="small"
        text={text(`psm.${removal}`, removedFrom(removal, payrolls).length)}
        waiting={payrolls.some(manager.isPending)}
        onClick={() => openRemovalDialog(removal, manager, payrolls)}
      />
    );
  });
});
