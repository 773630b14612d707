import type { Day } from '@vandrel/core/day';
import { useController } from '@vandrel/framework/controller';
import { DrawerBase } from '@vandrel/framework/drawer-base';
import { QelCard } from '@vandrel/framework/kit/card';
import { useDates } from '@vandrel/framework/kit/dates';
import { DrawerFrame } from '@vandrel/framework/kit/drawer-frame';
import { QelPaginationControls } from '@vandrel/framework/kit/pagination-controls';
import { QelCardList } from '@vandrel/framework/kit/rows';
import { PaginationService } from '@vandrel/framework/paging';
import { sortBy } from 'es-toolkit';
import { observer } from 'mobx-react-lite';
import { useEffect, useState } from 'react';
import type { PersonEvent } from '../data/records';
import { firstNameOf } from './day-events';
import { PersonRow } from './person-row';

export interface GroupDrawerContext {
  day: Day;
  /** Names the type of the events. */
  title: string;
  events: readonly PersonEvent[];
}

const pageSize = 25;
const autoId = 'vandrel.app.humanresources.drawer.groupEvent';

/** Lists all employees with the same type of event on one day, in pages. */
export const GroupDrawer = observer(function GroupDrawer() {
  const dates = useDates();
  const { context } = useController(() => new DrawerBase<GroupDrawerContext>());
  const [paging] = useState(
    () => new PaginationService<PersonEvent>(pageSize, { scrollTo: 'scrollToTop' }),
  );
  useEffect(() => {
    if (!context) return;
    paging.collection = sortBy(context.events, [firstNameOf, 'lastName']);
  }, [paging, context]);
  if (!context) return null;
  return (
    <DrawerFrame
      title={
        <span data-vndlautoid={`${autoId}.date.label`}>{dates.day(context.day, 'weekday')}</span>
      }
    >
      <div id="scrollToTop" />
      <QelCard
        header={<span data-vndlautoid={`${autoId}.card.header`}>{context.title}</span>}
        autoId={`${autoId}.card`}
      >
        <QelCardList autoId={`${autoId}.card.content`}>
          {paging.items.map((event, index) => (
            <PersonRow key={index} event={event} autoId="eventGridRow.groupEventsDrawer" />
          ))}
        </QelCardList>
      </QelCard>
      {paging.pages > 1 && (
        <QelPaginationControls pager={paging} autoId={`${autoId}.paginationControls`} />
      )}
    </DrawerFrame>
  );
});
