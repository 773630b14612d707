import '../charges/charges.css';
import { addressText } from '@vandrel/company/address';
import { settingsRights } from '@vandrel/company/codes';
import { PLACES_CHANGED, type Place } from '@vandrel/company/places';
import { useController } from '@vandrel/framework/controller';
import { openDrawer } from '@vandrel/framework/drawers';
import { openApp } from '@vandrel/framework/global-state';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { QelList } from '@vandrel/framework/kit/list';
import { list } from '@vandrel/framework/list';
import { translator } from '@vandrel/framework/locale';
import { useRights } from '@vandrel/framework/rights';
import { useState } from 'react';
import { datedListOptions } from '../charges/dated-list-options';
import { dateStatusOf } from '../charges/job-or-assignment-form';
import { useListTracking } from '../charges/list-use';
import { LedgerNotice } from '../ledger/ledger-notice';
import type { Key } from '../texts/en';
import { placeAnalytics } from './place-analytics';
import type { PlaceDrawerContext } from './place-drawer';
import { placesOf } from './place-editor';

const textOf = translator<Key>();

const placeList = () =>
  list<Place>()({
    key: ({ primaryId }) => primaryId.entityKey,
    async load(company) {
      placeAnalytics.load();
      return placesOf(company).finally(placeAnalytics.loaded);
    },
    columns: {
      locationName: { text: 'company.place.name', sort: 'asc', search: true },
      address: {
        text: 'company.place.address',
        value: ({ address }) =>
          addressText(address) ||
          textOf('vandrel.app.company.directives.missingDirective.replacementText'),
        search: true,
      },
      workerCount: {
        text: 'vandrel.app.company.locations.locationsDetails.employees',
        value: ({ workerCount = 0 }) => workerCount,
        align: 'end',
        sort: 'desc',
      },
      span: { text: 'company.charge.span', value: (place) => dateStatusOf(place), phone: false },
    },
    sortedBy: 'locationName',
    ...datedListOptions,
    follows: PLACES_CHANGED,
  });

const open = (context: PlaceDrawerContext) =>
  openDrawer('vandrel.app.company.drawers.locations.locationsDetailsDrawer', context);
const openImport = () => openApp('AddressImportStage');

export function PlacesTab() {
  const places = useController(placeList);
  useListTracking(places, placeAnalytics);
  const { isEnabled } = useRights(settingsRights).places;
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
        empty={
          <QelEmptyStateMessage title="company.places.none" description="company.places.noneText" />
        }
      />
    </>
  );
}
