import './taxes.css';
import { settingsRights } from '@vandrel/company/codes';
import type { StateTaxes } from '@vandrel/company/taxes';
import { QelAlert } from '@vandrel/framework/kit/alert';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelCard } from '@vandrel/framework/kit/card';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { QelLoad } from '@vandrel/framework/kit/load';
import { QelCardList, QelRow } from '@vandrel/framework/kit/rows';
import { QelSkeleton } from '@vandrel/framework/kit/skeleton';
import { QelStatusIndicator } from '@vandrel/framework/kit/status-indicator';
import { useText } from '@vandrel/framework/locale';
import { useRights } from '@vandrel/framework/rights';
import { ZrtInputContainer } from '@vandrel/zarnet/react/input-container';
import { observer } from 'mobx-react-lite';
import { minRowsForSearch } from '../min-rows-for-search';
import type { Key } from '../texts/en';
import { hasMissingIds, isPeo, taxesIn } from './state-taxes';
import type { TaxListController } from './tax-list-controller';

export const TaxStates = observer(function TaxStates({ list }: { list: TaxListController }) {
  const { isEnabled } = useRights(settingsRights).places;
  const add = isEnabled && <QelButton text="company.taxes.addState" onClick={list.addState} />;
  return (
    <QelLoad
      load={list.load}
      skeleton={<QelSkeleton className="zrt-container" rows={4} />}
      className="company-taxes"
    >
      {(states) =>
        list.allStates.length === 0 ? (
          <QelEmptyStateMessage title="company.taxes.none" description="company.taxes.noneText">
            {add}
          </QelEmptyStateMessage>
        ) : (
          <>
            {add && <div className="company-actions">{add}</div>}
            {isPeo(states) && <QelAlert status="INFORMATION" text="company.taxes.peo" />}
            <States list={list} />
          </>
        )
      }
    </QelLoad>
  );
});

const States = observer(function States({ list }: { list: TaxListController }) {
  const text = useText<Key>();
  const { allStates, visibleStates, search, isReversed } = list;
  return (
    <>
      {allStates.length >= minRowsForSearch && (
        <div className="company-taxes-tools">
          <ZrtInputContainer>
            <input
              type="search"
              aria-label={text('company.taxes.search')}
              placeholder={text('company.taxes.search')}
              value={search}
              onChange={({ target }) => list.searchFor(target.value)}
            />
          </ZrtInputContainer>
          <QelButton
            kind="tertiary"
            text={isReversed ? 'company.taxes.fromA' : 'company.taxes.fromZ'}
            onClick={list.reverseOrder}
          />
          <span role="status">
            {visibleStates.length < allStates.length &&
              text('company.taxes.found', visibleStates.length, allStates.length)}
          </span>
        </div>
      )}
      {visibleStates.length === 0 ? (
        <QelEmptyStateMessage title="company.taxes.notFound">
          <QelButton text="company.taxes.showAll" onClick={() => list.searchFor('')} />
        </QelEmptyStateMessage>
      ) : (
        <QelCard>
          <QelCardList>
            {visibleStates.map((state) => (
              <State key={state.stateGeoAreaType.name} list={list} state={state} />
            ))}
          </QelCardList>
        </QelCard>
      )}
    </>
  );
});

const State = observer(function State({
  list,
  state,
}: {
  list: TaxListController;
  state: StateTaxes;
}) {
  const text = useText<Key>();
  const { value, name } = state.stateGeoAreaType;
  const taxes = [...taxesIn(state, 'state'), ...taxesIn(state, 'local')];
  const places = list.newStateLookup.value?.(value);
  return (
    <QelRow onOpen={() => list.open(state)} className="company-taxes-state">
      <span>
        <strong>{name}</strong>
        <small>{taxes.map(({ taxName }) => taxName).join(', ')}</small>
        {places?.length === 1 && <small>{text('company.taxes.cameWith.one', places[0]!)}</small>}
        {places && places.length > 1 && (
          <small>{text('company.taxes.cameWith', places.length)}</small>
        )}
      </span>
      <span className="company-taxes-marks">
        {places && <QelStatusIndicator statusType="INFORMATION" text="company.taxes.new" />}
        {hasMissingIds(state) && (
          <QelStatusIndicator statusType="WARNING" text="company.taxes.idMissing" />
        )}
      </span>
    </QelRow>
  );
});
