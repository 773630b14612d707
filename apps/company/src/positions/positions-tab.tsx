import { PLACES_CHANGED, placeService } from '@vandrel/company/places';
import type { Position } from '@vandrel/company/records';
import { useController } from '@vandrel/framework/controller';
import { openDrawer } from '@vandrel/framework/drawers';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { QelList } from '@vandrel/framework/kit/list';
import { list } from '@vandrel/framework/list';
import { datedListOptions } from '../charges/dated-list-options';
import { dateStatusOf } from '../charges/job-or-assignment-form';
import { useListTracking } from '../charges/list-use';
import { positionAnalytics } from './position-analytics';

const positionList = () =>
  list<Position>()({
    key: ({ primaryId }) => primaryId.entityKey,
    async load({ caid }) {
      const positions = await placeService.positions({ caid, includeWorkerCount: 'true' });
      // A position without an id can't be opened.
      return positions.filter(({ primaryId }) => primaryId);
    },
    columns: {
      name: { text: 'company.labor.position', sort: 'asc', search: true },
      workerCount: {
        text: 'vandrel.app.company.locations.locationsDetails.employees',
        value: ({ workerCount = 0 }) => workerCount,
        align: 'end',
        sort: 'desc',
      },
      span: {
        text: 'company.charge.span',
        value: (position) => dateStatusOf(position),
        phone: false,
      },
    },
    sortedBy: 'name',
    ...datedListOptions,
    follows: PLACES_CHANGED,
  });

const open = (position: Position) =>
  openDrawer('vandrel.app.company.drawers.positions.positionsDrawer', { position });

export function PositionsTab() {
  const positions = useController(positionList);
  useListTracking(positions, positionAnalytics);
  return (
    <QelList
      list={positions}
      label="company.positions.title"
      onOpen={open}
      empty={
        <QelEmptyStateMessage
          title="company.positions.none"
          description="company.positions.noneText"
        />
      }
    />
  );
}
