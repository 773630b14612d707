import type { Filters } from '@vandrel/framework/filters';
import { type FilterEvent, QelFilterDialog } from '@vandrel/framework/kit/filter-dialog';
import { useText } from '@vandrel/framework/locale';
import type { AccessTemplate } from '@vandrel/time/records';
import { rightsIn } from '@vandrel/time/rights';
import { ZrtInputContainer } from '@vandrel/zarnet/react/input-container';
import { observer } from 'mobx-react-lite';
import { scheduleFilters } from './schedule-filters';
import type { Key } from './texts/en';

interface PeopleFilterProps {
  schedule: {
    filters: Filters<typeof scheduleFilters>;
    search: string;
    searchFor(text: string): void;
    host: { access: AccessTemplate };
  };
  /** Called for analytics when the user works with the filters. */
  onUse?(step: FilterEvent): void;
}

export const PeopleFilter = observer(function PeopleFilter({ schedule, onUse }: PeopleFilterProps) {
  const text = useText<Key>();
  const { filters, search, searchFor, host } = schedule;
  const canSeeTemplates = rightsIn(host.access).section('SCHEDULES_TEMPLATES').view;
  const names = (Object.keys(scheduleFilters) as (keyof typeof scheduleFilters)[]).filter(
    (name) => name !== 'template' || canSeeTemplates,
  );
  const label = text('vandrel.app.time.admin.schedule.search');
  return (
    <>
      <ZrtInputContainer className="qel-list-search">
        <input
          type="search"
          aria-label={label}
          placeholder={label}
          value={search}
          onChange={({ target }) => searchFor(target.value)}
        />
      </ZrtInputContainer>
      <QelFilterDialog filters={filters} names={names} onUse={onUse} />
    </>
  );
});
