import type { Position } from '@vandrel/company/records';
import { useController } from '@vandrel/framework/controller';
import { DrawerBase } from '@vandrel/framework/drawer-base';
import { DrawerFrame } from '@vandrel/framework/kit/drawer-frame';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { QelList } from '@vandrel/framework/kit/list';
import { list } from '@vandrel/framework/list';
import type { Place } from '@vandrel/framework/place';
import { observer } from 'mobx-react-lite';
import { minRowsForSearch } from '../min-rows-for-search';
import { positionAnalytics } from './position-analytics';
import { type Holder, loadHolders } from './position-workers';

export interface PositionDrawerContext {
  position: Position;
}

class PositionController {
  readonly drawer = new DrawerBase<PositionDrawerContext>();
  readonly holders = list<Holder>()({
    key: ({ id }) => id,
    subject: () => this.drawer.context?.position.primaryId.entityKey,
    load: async (positionId) => {
      positionAnalytics.loadWorkers();
      return loadHolders(this.caid, positionId!).finally(positionAnalytics.workersLoaded);
    },
    columns: {
      name: { text: 'qel.core.label.name', sort: 'asc', search: true },
      number: { text: 'company.position.number', search: true },
    },
    sortedBy: 'name',
    size: 50,
    minRowsForSearch,
  });
  private caid = '';

  connect(place: Place) {
    this.caid = place.company?.caid ?? '';
    this.drawer.connect(place);
    return this.holders.connect(place);
  }
}

/** The drawer with the people who have this position. */
export const PositionDrawer = observer(function PositionDrawer() {
  const { drawer, holders } = useController(() => new PositionController());
  return (
    <DrawerFrame title={drawer.context?.position.name}>
      {drawer.context && (
        <QelList
          list={holders}
          label="vandrel.app.company.locations.locationsDetails.employees"
          empty={
            <QelEmptyStateMessage
              title="company.position.nobody"
              description="company.position.nobodyText"
            />
          }
        />
      )}
    </DrawerFrame>
  );
});
