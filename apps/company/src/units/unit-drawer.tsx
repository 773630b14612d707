import { settingsRights } from '@vandrel/company/codes';
import { useController } from '@vandrel/framework/controller';
import { QelButton } from '@vandrel/framework/kit/button';
import { useDates } from '@vandrel/framework/kit/dates';
import { DrawerFrame } from '@vandrel/framework/kit/drawer-frame';
import { Fact, Facts } from '@vandrel/framework/kit/facts';
import { QelLoad } from '@vandrel/framework/kit/load';
import { QelMessages } from '@vandrel/framework/kit/messages';
import { QelCardList, QelRow } from '@vandrel/framework/kit/rows';
import { QelSkeleton } from '@vandrel/framework/kit/skeleton';
import { QelTabs } from '@vandrel/framework/kit/tabs';
import { useText } from '@vandrel/framework/locale';
import { rateText } from '@vandrel/framework/money';
import { useRights } from '@vandrel/framework/rights';
import { sortBy } from 'es-toolkit';
import { observer } from 'mobx-react-lite';
import type { ReactNode } from 'react';
import { dateStatusOf, dateStatusTexts, lastDayOf } from '../charges/job-or-assignment-form';
import type { Key } from '../texts/en';
import type { UnitDrawerView } from './unit-analytics';
import { UnitController, type UnitRecord } from './unit-controller';
import { NoPlaces, UnitPeople } from './unit-people';
import { nameOf } from './unit-tree';

const views: readonly UnitDrawerView[] = ['overview', 'people', 'places'];

export const UnitDrawer = observer(function UnitDrawer() {
  const controller = useController(() => new UnitController());
  const { isEnabled } = useRights(settingsRights).organizations;
  const { drawer, load, view } = controller;
  const title = load.value ? nameOf(load.value.detail) : drawer.context?.name;
  return (
    <DrawerFrame
      title={title || 'company.unit.title'}
      actions={isEnabled && load.value && <Actions controller={controller} record={load.value} />}
    >
      <QelMessages id="company.unit" />
      <QelLoad load={load} skeleton={<QelSkeleton tabs={3} rows={6} />}>
        {(record) => (
          <QelTabs
            label="company.unit.views"
            tabs={views.map((id) => ({
              id,
              text: `company.unit.${id}` satisfies Key,
              autoId: `vandrel.app.company.organizations.${id}`,
            }))}
            value={view}
            onChange={controller.turnTo}
          >
            {view === 'overview' && <Overview {...record} />}
            {view === 'people' && (
              <UnitPeople people={controller.people} hasPlaces={record.places.length > 0} />
            )}
            {view === 'places' && <Places {...record} />}
          </QelTabs>
        )}
      </QelLoad>
    </DrawerFrame>
  );
});

const Actions = observer(function Actions({
  controller,
  record,
}: {
  controller: UnitController;
  record: UnitRecord;
}) {
  const { view, ending } = controller;
  const hasEnded = dateStatusOf(record.detail) === 'ended';
  const choosePlaces = (
    <QelButton kind="primary" text="company.unit.choosePlaces" onClick={controller.edit} />
  );
  const assign = (
    <QelButton
      kind="primary"
      text="company.unit.assign"
      onClick={() => controller.assign(nameOf(record.detail))}
    />
  );
  const actions: Record<UnitDrawerView, ReactNode> = {
    overview: (
      <>
        {!hasEnded && (
          <QelButton
            kind="tertiary"
            text="company.unit.end"
            loading={ending.isRunning}
            onClick={() => void ending.run()}
          />
        )}
        <QelButton kind="primary" text="company.unit.edit" onClick={controller.edit} />
      </>
    ),
    people: !hasEnded && (record.places.length > 0 ? assign : choosePlaces),
    places: choosePlaces,
  };
  return actions[view];
});

const Overview = observer(function Overview({ detail, path, rateName }: UnitRecord) {
  const text = useText<Key>();
  const dates = useDates();
  const unitsAbove = path.slice(1, -1).map(({ displayName }) => displayName);
  const { customPayRateAmount: amount } = detail;
  const node = path.at(-1);
  const peopleInUnit = node?.unit.workerCount ?? 0;
  const peopleBelow = (node?.peopleCount ?? 0) - peopleInUnit;
  return (
    <Facts>
      <Fact label="company.unit.name">{detail.name}</Fact>
      <Fact label="company.unit.number">{detail.number}</Fact>
      <Fact label="company.unit.level">
        {typeof detail.type === 'object' ? detail.type.name : detail.type}
      </Fact>
      <Fact label="company.unit.parent">{unitsAbove.join(' / ') || text('company.units.all')}</Fact>
      <Fact label="company.unit.status">{text(dateStatusTexts[dateStatusOf(detail)])}</Fact>
      <Fact label="company.charge.starts">{dates.day(detail.startDate)}</Fact>
      <Fact label="company.charge.ends">{dates.day(lastDayOf(detail))}</Fact>
      <Fact label="company.unit.rate">{amount ? rateText(amount) : rateName}</Fact>
      <Fact label="company.unit.people">{peopleInUnit}</Fact>
      <Fact label="company.unit.allPeople">{peopleBelow > 0 && node?.peopleCount}</Fact>
    </Facts>
  );
});

const Places = ({ places }: UnitRecord) =>
  places.length === 0 ? (
    <NoPlaces />
  ) : (
    <QelCardList>
      {sortBy(places, ['locationName']).map(({ locationId, locationName }) => (
        <QelRow key={locationId?.entityKey ?? locationName}>{locationName}</QelRow>
      ))}
    </QelCardList>
  );
