import { daysFrom } from '@vandrel/core/day';
import { QelButton } from '@vandrel/framework/kit/button';
import { useDates } from '@vandrel/framework/kit/dates';
import { useText } from '@vandrel/framework/locale';
import { NeedLegend } from '@vandrel/schedule-grid/need-block';
import { dayIn } from '@vandrel/time/clock';
import type { ScheduleEmployee } from '@vandrel/time/schedule';
import { observer } from 'mobx-react-lite';
import { type ReactNode, useEffect, useRef } from 'react';
import { nameOf } from '../schedule/person-line';
import { beginsOn } from '../schedule/shift-times';
import { GroupHead, NeedMenu, useNeedRenderer } from './capacity-grid';
import type { ViewProps } from './grid-parts';
import { PersonHead, ShiftMenu, ShownEntry } from './people-grid';
import type { CapacityRow } from './plan-records';
import type { Key } from './texts/en';

const textPrefix = 'vandrel.app.time.admin.scheduler';

/** Shows a card for each employee or group, on screens that are too narrow for a grid. */
export const Cards = observer(function Cards({ controller }: ViewProps) {
  const text = useText<Key>();
  const { rows, groups, isByNeed, reveal } = controller;
  const list = useRef<HTMLUListElement>(null);
  useEffect(() => {
    if (reveal)
      list
        .current!.querySelector(`[data-row="${reveal.row}"]`)
        ?.scrollIntoView({ block: 'center' });
  }, [reveal]);
  return (
    <>
      <ul
        ref={list}
        className="time-schedule-people"
        aria-label={text(isByNeed ? `${textPrefix}.needs` : `${textPrefix}.people`)}
      >
        {isByNeed
          ? groups.map((row) => <GroupCard key={row.ID} controller={controller} row={row} />)
          : rows.map((person) => (
              <PersonCard key={person.UserID} controller={controller} person={person} />
            ))}
      </ul>
      {isByNeed && <NeedLegend />}
    </>
  );
});

const PersonCard = observer(function PersonCard({
  controller,
  person,
}: ViewProps & { person: ScheduleEmployee }) {
  const text = useText<Key>();
  const { entries, days, plan, canOpen, openShift, firstDay } = controller;
  const { UserID } = person;
  const entriesOfPerson = (entries[UserID] ?? []).filter(({ start }) => beginsOn(days, start));
  return (
    <Card
      id={UserID}
      head={<PersonHead controller={controller} person={person} />}
      add={plan.rights.people.add && text(`${textPrefix}.addFor`, nameOf(person))}
      onAdd={() => openShift(UserID, firstDay)}
      none={plan.people.value && entriesOfPerson.length === 0 && text(`${textPrefix}.noShift`)}
    >
      {daysFrom(days.from, days.to).map((day) => (
        <Day key={day} day={day} isNamed={days.from < days.to}>
          {entriesOfPerson
            .filter(({ start }) => dayIn(start) === day)
            .map((entry) => (
              <Line
                key={entry.key}
                onOpen={canOpen(entry) ? () => openShift(UserID, day, entry.shift) : undefined}
                menu={<ShiftMenu controller={controller} entry={entry} />}
              >
                <ShownEntry controller={controller} entry={entry} isNarrow />
              </Line>
            ))}
        </Day>
      ))}
    </Card>
  );
});

const GroupCard = observer(function GroupCard({
  controller,
  row,
}: ViewProps & { row: CapacityRow }) {
  const text = useText<Key>();
  const { days, plan, openNeed, collapsedGroupIds, firstDay } = controller;
  const { add, edit } = plan.rights.capacity;
  const renderNeed = useNeedRenderer(controller);
  const isFolded = collapsedGroupIds.has(row.ID);
  const needs = isFolded
    ? []
    : row.CapacityShifts.filter(({ StartDateTime }) => beginsOn(days, StartDateTime));
  return (
    <Card
      id={row.ID}
      head={<GroupHead controller={controller} row={row} />}
      add={add && text(`${textPrefix}.addFor`, row.Name)}
      onAdd={() => openNeed(row, firstDay)}
      none={!isFolded && needs.length === 0 && text(`${textPrefix}.noNeed`)}
    >
      {daysFrom(days.from, days.to).map((day) => (
        <Day key={day} day={day} isNamed={days.from < days.to}>
          {needs
            .filter(({ StartDateTime }) => dayIn(StartDateTime) === day)
            .map((need) => (
              <Line
                key={`${need.CapacityDetailID}${need.IsDraft}`}
                onOpen={edit ? () => openNeed(row, day, need) : undefined}
                menu={<NeedMenu controller={controller} row={row} need={need} />}
              >
                {renderNeed(need)}
              </Line>
            ))}
        </Day>
      ))}
    </Card>
  );
});

interface CardProps {
  id: number;
  head: ReactNode;
  /** The label of the add button. False if the user can't add anything. */
  add: string | false;
  onAdd(): void;
  none?: ReactNode;
  children: ReactNode;
}

const Card = ({ id, head, add, onAdd, none, children }: CardProps) => (
  <li data-row={id}>
    <div className="time-schedule-head">
      {head}
      {add && (
        <QelButton kind="tertiary" size="small" icon="cross-plus" onClick={onAdd}>
          <span className="sr-only">{add}</span>
        </QelButton>
      )}
    </div>
    {none && <p>{none}</p>}
    {children}
  </li>
);

/** Lists what begins on a day, below the day's name. */
function Day({
  day,
  isNamed,
  children,
}: {
  day: string;
  isNamed: boolean;
  children: readonly ReactNode[];
}) {
  const dates = useDates();
  if (children.length === 0) return null;
  return (
    <>
      {isNamed && <h4 className="scheduler-day">{dates.day(day, 'shortWeekday')}</h4>}
      <ul className="scheduler-lines">{children}</ul>
    </>
  );
}

const Line = ({
  onOpen,
  menu,
  children,
}: {
  onOpen: (() => void) | undefined;
  menu: ReactNode;
  children: ReactNode;
}) => (
  <li>
    {onOpen ? (
      <button type="button" onClick={onOpen}>
        {children}
      </button>
    ) : (
      <div>{children}</div>
    )}
    {menu}
  </li>
);
