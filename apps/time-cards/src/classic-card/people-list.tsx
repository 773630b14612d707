import './classic-card.css';
import { lastNameFirst } from '@vandrel/core/person-name';
import { useController } from '@vandrel/framework/controller';
import type { Choice } from '@vandrel/framework/filters';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { QelIcon } from '@vandrel/framework/kit/icon';
import { QelLoad } from '@vandrel/framework/kit/load';
import { QelSkeleton } from '@vandrel/framework/kit/skeleton';
import { loadOnce } from '@vandrel/framework/load';
import { useText } from '@vandrel/framework/locale';
import type { Place } from '@vandrel/framework/place';
import { isPage, scrollerOf } from '@vandrel/framework/scroller';
import { employmentStatuses } from '@vandrel/time/codes';
import { employmentStatusesByChoice, timeFilters } from '@vandrel/time/filters';
import type { TimeCardEmployee } from '@vandrel/time/operations';
import type { Key as SharedKey } from '@vandrel/time/texts';
import { ZrtInputContainer } from '@vandrel/zarnet/react/input-container';
import { chunk } from 'es-toolkit';
import { observer } from 'mobx-react-lite';
import { memo, useEffect, useRef, useState } from 'react';
import type { CardStage } from '../details/stage-controller';
import type { Key as CardKey } from '../details/texts/en';
import { type QuickFilter, quickFilterIn, quickFilters, quickFilterValuesOf } from './quick-filter';
import type { Key } from './texts/en';

const textPrefix = 'vandrel.app.time.card.classic.people';
const testIdPrefix = 'vandrel.app.time.timecarddetails.stage.employeelist';

type Group = keyof typeof employmentStatusesByChoice;
const groups = Object.keys(employmentStatusesByChoice) as Group[];
const groupOf = ({ Status }: Pick<TimeCardEmployee, 'Status'>): Group =>
  groups.find((group) =>
    (employmentStatusesByChoice[group] as readonly number[]).includes(Status ?? -1),
  ) ?? 'active';

const statuses: Readonly<Record<number, Key | undefined>> = {
  [employmentStatuses.INACTIVE]: `${textPrefix}.inactive`,
  [employmentStatuses.FMLA]: `${textPrefix}.medical`,
};

const filterTexts = {
  active: `${textPrefix}.filter.active`,
  everybody: `${textPrefix}.filter.everybody`,
  missingPunches: 'vandrel.app.time.shared.filter.data.missingPunches',
  exceptions: 'vandrel.app.time.shared.filter.data.exceptions',
} as const satisfies Record<QuickFilter, Key | SharedKey>;

async function savedFilters(company: Place['company']): Promise<readonly Choice[]> {
  const { CUSTOMFILTER: saved } = timeFilters;
  return company && saved.kind === 'chosen' ? saved.load(company) : [];
}

interface PeopleListProps {
  stage: CardStage;
  onChosen?(): void;
}

/** Lists the employees who have time cards, grouped by employment status. */
export const PeopleList = observer(function PeopleList({
  stage: { details },
  onChosen,
}: PeopleListProps) {
  const text = useText<Key | CardKey | SharedKey>();
  const { applied } = details.filters;
  const { load: saved } = useController(() => loadOnce(savedFilters));
  const current = details.everybody.find(({ UserID }) => UserID === details.person?.UserID);
  const currentGroup = current ? groupOf(current) : 'active';
  const activeFilter = details.onlyUserIds ? undefined : quickFilterIn(applied);
  const applyFilter = (id: string) => {
    const filter = saved.value?.find((one) => `saved ${one.id}` === id);
    details.filters.edit(quickFilterValuesOf(filter ?? (id as QuickFilter)));
    details.filters.apply();
    details.clearOnlyUserIds();
  };
  const select = async (person: TimeCardEmployee) => {
    const isSelected = await details.select(person);
    if (isSelected) onChosen?.();
  };
  return (
    <section
      className="classic-people"
      aria-label={text('vandrel.app.time.card.people.list')}
      data-testid={testIdPrefix}
    >
      <ZrtInputContainer>
        <input
          type="search"
          aria-label={text(`${textPrefix}.search`)}
          placeholder={text(`${textPrefix}.search`)}
          value={applied.search}
          data-vndlautoid={`${testIdPrefix}.search`}
          onChange={({ target }) => details.searchPeople(target.value)}
        />
      </ZrtInputContainer>
      <ZrtInputContainer>
        <select
          aria-label={text(`${textPrefix}.filter`)}
          value={activeFilter ?? ''}
          data-vndlautoid={`${testIdPrefix}.filter`}
          onChange={({ target }) => applyFilter(target.value)}
        >
          {!activeFilter && <option value="">{text(`${textPrefix}.filter.asFound`)}</option>}
          {quickFilters.map((one) => (
            <option key={one} value={one}>
              {text(filterTexts[one])}
            </option>
          ))}
          {(saved.value ?? applied.custom).map(({ id, name }) => (
            <option key={id} value={`saved ${id}`}>
              {name}
            </option>
          ))}
        </select>
      </ZrtInputContainer>
      <QelLoad load={details.people} skeleton={<QelSkeleton rows={8} />}>
        {() => {
          const { filteredPeople } = details;
          if (filteredPeople.length === 0)
            return (
              <QelEmptyStateMessage
                icon="search_people"
                title="vandrel.app.time.card.people.none"
                description="vandrel.app.time.card.people.noneText"
              />
            );
          return groups.map((group) => {
            const people = filteredPeople.filter((one) => groupOf(one) === group);
            const isOpen =
              applied.search !== '' ||
              people.length === filteredPeople.length ||
              group === currentGroup;
            return (
              people.length > 0 && (
                <details key={group} open={isOpen}>
                  <summary>
                    {text(`vandrel.app.time.admin.employeeStatus.${group}`)}{' '}
                    <span>{people.length}</span>
                  </summary>
                  <ul className="classic-people-group">
                    {chunk(people, 50).map((some, index) => (
                      <People key={index} people={some} current={current} onChoose={select} />
                    ))}
                  </ul>
                </details>
              )
            );
          });
        }}
      </QelLoad>
    </section>
  );
});

interface PeopleProps {
  people: readonly TimeCardEmployee[];
  current: TimeCardEmployee | undefined;
  onChoose(person: TimeCardEmployee): unknown;
}

/** The usual height of an employee's row, in pixels. */
const usualHeight = 52;

/**
 * One part of a list that can have thousands of employees. Its rows are drawn only when the user
 * scrolls near them.
 */
function People({ people, current, onChoose }: PeopleProps) {
  const place = useRef<HTMLLIElement>(null);
  const hasCurrent = current !== undefined && people.includes(current);
  const [isDrawn, setIsDrawn] = useState(hasCurrent);
  useEffect(() => {
    if (hasCurrent) setIsDrawn(true);
    if (!place.current) return;
    const scroller = scrollerOf(place.current);
    const drawIfNear = (changes: IntersectionObserverEntry[]) => {
      if (changes.some((one) => one.isIntersecting)) setIsDrawn(true);
    };
    const observer = new IntersectionObserver(drawIfNear, {
      root: isPage(scroller) ? null : scroller,
      rootMargin: '100% 0px',
    });
    observer.observe(place.current);
    return () => observer.disconnect();
  }, [hasCurrent]);
  if (!isDrawn) return <li ref={place} style={{ height: people.length * usualHeight }} />;
  return people.map((person) => (
    <Person
      key={person.UserID}
      person={person}
      isCurrent={person === current}
      onChoose={onChoose}
    />
  ));
}

interface PersonProps {
  person: TimeCardEmployee;
  isCurrent: boolean;
  onChoose(person: TimeCardEmployee): unknown;
}

/**
 * Memoized, because only two of several hundred rows change when the user moves to the next
 * employee.
 */
const Person = memo(
  function Person({ person, isCurrent, onChoose }: PersonProps) {
    const text = useText<Key | SharedKey>();
    const { LastName, FirstName, EmpIdentifier, Status, HasMissingPunches, HasExceptions } = person;
    const place = useRef<HTMLLIElement>(null);
    // Keeps the current employee visible while the user steps through the list.
    useEffect(() => {
      if (isCurrent) place.current?.scrollIntoView({ block: 'nearest' });
    }, [isCurrent]);
    const status = statuses[Status ?? -1];
    const mark = HasMissingPunches ? 'missingPunches' : HasExceptions && 'exceptions';
    return (
      <li ref={place}>
        <button
          type="button"
          aria-current={isCurrent || undefined}
          onClick={() => void onChoose(person)}
        >
          <span>
            {lastNameFirst(LastName, FirstName)}
            <small>{[EmpIdentifier, status && text(status)].filter(Boolean).join(' · ')}</small>
          </span>
          {mark && (
            <span
              role="img"
              className="card-person-mark"
              data-mark={mark}
              aria-label={text(filterTexts[mark])}
              title={text(filterTexts[mark])}
            >
              <QelIcon name="notification-exclamation-circle" />
            </span>
          )}
        </button>
      </li>
    );
  },
  (before, now) => before.person === now.person && before.isCurrent === now.isCurrent,
);
