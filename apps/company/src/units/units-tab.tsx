import '../charges/charges.css';
import './units.css';
import { settingsRights } from '@vandrel/company/codes';
import { useController } from '@vandrel/framework/controller';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { QelFilterPills } from '@vandrel/framework/kit/filter-pills';
import { QelLoad } from '@vandrel/framework/kit/load';
import { QelSkeleton } from '@vandrel/framework/kit/skeleton';
import { QelStatusIndicator } from '@vandrel/framework/kit/status-indicator';
import { QelTree } from '@vandrel/framework/kit/tree';
import { useText } from '@vandrel/framework/locale';
import { useRights } from '@vandrel/framework/rights';
import { ZrtInputContainer } from '@vandrel/zarnet/react/input-container';
import { observer } from 'mobx-react-lite';
import { dateStatusOf, dateStatusTexts } from '../charges/job-or-assignment-form';
import { LedgerNotice } from '../ledger/ledger-notice';
import { minRowsForSearch } from '../min-rows-for-search';
import type { Key } from '../texts/en';
import type { UnitNode } from './unit-tree';
import { UnitsController } from './units-controller';

export const UnitsTab = observer(function UnitsTab() {
  const units = useController(() => new UnitsController());
  const { isEnabled } = useRights(settingsRights).organizations;
  const add = isEnabled && <QelButton kind="primary" text="company.unit.add" onClick={units.add} />;
  return (
    <QelLoad
      load={units.load}
      skeleton={<QelSkeleton className="zrt-container" rows={8} />}
      className="company-units"
    >
      {({ types }) => {
        if (types.length === 0)
          return (
            <QelEmptyStateMessage
              title="company.units.notSetUp"
              description="company.units.notSetUpText"
            />
          );
        if (units.allNodes.length === 0)
          return (
            <QelEmptyStateMessage title="company.units.none" description="company.units.noneText">
              {add}
            </QelEmptyStateMessage>
          );
        return (
          <>
            {add && <div className="company-actions">{add}</div>}
            <LedgerNotice
              kind="organizations"
              names={[...units.addedUnitNames.values()]}
              onDismiss={units.forgetAdded}
            />
            <Units units={units} />
          </>
        );
      }}
    </QelLoad>
  );
});

const Units = observer(function Units({ units }: { units: UnitsController }) {
  const text = useText<Key>();
  const { visibleNodes, count, search, filters } = units;
  return (
    <>
      <div className="company-units-tools">
        {count.all >= minRowsForSearch && (
          <ZrtInputContainer>
            <input
              type="search"
              aria-label={text('company.units.search')}
              placeholder={text('company.units.search')}
              value={search}
              onChange={({ target }) => units.searchFor(target.value)}
            />
          </ZrtInputContainer>
        )}
        <QelFilterPills filters={filters} />
        <span role="status">
          {count.shown < count.all && text('company.units.found', count.shown, count.all)}
        </span>
      </div>
      {visibleNodes.length === 0 ? (
        <QelEmptyStateMessage title="company.units.notFound">
          <QelButton text="company.units.showAll" onClick={units.showAll} />
        </QelEmptyStateMessage>
      ) : (
        <QelTree
          label="company.units.all"
          options={visibleNodes}
          value={units.currentUnitId}
          isFound={search.trim() !== ''}
          renderItem={(option) => <Unit node={option as UnitNode} />}
          onOpen={(option) => units.open(option as UnitNode)}
        />
      )}
    </>
  );
});

const Unit = observer(function Unit({
  node: { displayName, unit, peopleCount },
}: {
  node: UnitNode;
}) {
  const text = useText<Key>();
  const status = dateStatusOf(unit);
  return (
    <span className="company-unit">
      <span>{displayName}</span>
      {status !== 'current' && (
        <QelStatusIndicator
          statusType={status === 'coming' ? 'INFORMATION' : 'ENDED'}
          text={dateStatusTexts[status]}
        />
      )}
      {peopleCount > 0 && (
        <small>
          {peopleCount === 1
            ? text('company.units.people.one')
            : text('company.units.people', peopleCount)}
        </small>
      )}
    </span>
  );
});
