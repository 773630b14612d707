import { PLACES, placeService } from '@vandrel/company/places';
import type { Position } from '@vandrel/company/records';
import { useController } from '@vandrel/framework/controller';
import { openDrawer } from '@vandrel/framework/drawers';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { QelList } from '@vandrel/framework/kit/list';
import { list } from '@vandrel/framework/list';
import { spanOf } from '../charges/charge-form';
import { datedList } from '../charges/dated-list';
import { useListReports } from '../charges/list-use';
import { positionReports } from './position-analytics';

const positionList = () =>
  list<Position>()({
    key: ({ primaryId }) => primaryId.entityKey,
    async load({ caid }) {
      const positions = await placeService.positions({ caid, includeWorkerCount: 'true' });
      // Without an id one can’t be opened.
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
      span: { text: 'company.charge.span', value: (position) => spanOf(position), phone: false },
    },
    sorted: 'name',
    ...datedList,
    follows: PLACES,
  });

const open = (position: Position) => openDrawer('vandrel.app.company.drawers.positions.positionsDrawer', { position });

/** As what people work. */
export function PositionsTab() {
  const positions = useController(positionList);
  useListReports(positions, positionReports);
  return (
    <QelList
      list={positions}
      label="company.positions.title"
      onOpen={open}
      empty={<QelEmptyStateMessage title="company.positions.none" description="company.positions.noneText" />}
    />
  );
}
