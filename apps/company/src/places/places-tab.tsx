import '../charges/charges.css';
import { addressText } from '@vandrel/company/address';
import { settings } from '@vandrel/company/codes';
import { PLACES, type Place } from '@vandrel/company/places';
import { useController } from '@vandrel/framework/controller';
import { openDrawer } from '@vandrel/framework/drawers';
import { openApp } from '@vandrel/framework/global-state';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { QelList } from '@vandrel/framework/kit/list';
import { list } from '@vandrel/framework/list';
import { textBy } from '@vandrel/framework/locale';
import { useRights } from '@vandrel/framework/rights';
import { useState } from 'react';
import { spanOf } from '../charges/charge-form';
import { datedList } from '../charges/dated-list';
import { useListReports } from '../charges/list-use';
import { LedgerNotice } from '../ledger/ledger-notice';
import type { Key } from '../texts/en';
import { placeReports } from './place-analytics';
import type { PlaceContext } from './place-drawer';
import { placesOf } from './place-entry';

const textOf = textBy<Key>();

const placeList = () =>
  list<Place>()({
    key: ({ primaryId }) => primaryId.entityKey,
    async load(company) {
      placeReports.load();
      return placesOf(company).finally(placeReports.loaded);
    },
    columns: {
      locationName: { text: 'company.place.name', sort: 'asc', search: true },
      address: {
        text: 'company.place.address',
        value: ({ address }) => addressText(address) || textOf('vandrel.app.company.directives.missingDirective.replacementText'),
        search: true,
      },
      workerCount: {
        text: 'vandrel.app.company.locations.locationsDetails.employees',
        value: ({ workerCount = 0 }) => workerCount,
        align: 'end',
        sort: 'desc',
      },
      span: { text: 'company.charge.span', value: (place) => spanOf(place), phone: false },
    },
    sorted: 'locationName',
    ...datedList,
    follows: PLACES,
  });

const open = (context: PlaceContext) => openDrawer('vandrel.app.company.drawers.locations.locationsDetailsDrawer', context);
const openImport = () => openApp('AddressImportStage');

/** Where people work. */
export function PlacesTab() {
  const places = useController(placeList);
  useListReports(places, placeReports);
  const { isEnabled } = useRights(settings).places;
  const [added, setAdded] = useState<string[]>([]);
  return (
    <>
      {isEnabled && (
        <div className="company-actions">
          <QelButton text="company.places.import" onClick={openImport} />
          <QelButton
            kind="primary"
            text="company.place.add"
            onClick={() => open({ onAdded: (name) => setAdded((all) => [...all, name]) })}
          />
        </div>
      )}
      <LedgerNotice kind="locations" names={added} onDismiss={() => setAdded([])} />
      <QelList
        list={places}
        label="company.places.title"
        onOpen={(place) => open({ place })}
        empty={<QelEmptyStateMessage title="company.places.none" description="company.places.noneText" />}
      />
    </>
  );
}
