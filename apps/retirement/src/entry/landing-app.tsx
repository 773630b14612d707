import './landing.css';
import { useController } from '@vandrel/framework/controller';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { QelLoad } from '@vandrel/framework/kit/load';
import { QelPaginationControls } from '@vandrel/framework/kit/pagination-controls';
import { QelSkeleton } from '@vandrel/framework/kit/skeleton';
import { QelBackLink } from '@vandrel/framework/kit/trail';
import { useText } from '@vandrel/framework/locale';
import { useSubappRegistration } from '@vandrel/framework/subapps';
import { QuonHeader } from '@vandrel/quon/react/header';
import { observer } from 'mobx-react-lite';
import { ClientSelector } from './client-selector';
import { ClientSelectorRows } from './client-selector-rows';
import type { Key } from './texts/en';

/** The page on which the user selects a company. */
export function RetirementLandingPageApp() {
  useSubappRegistration();
  const text = useText<Key>();
  const selector = useController(() => new ClientSelector());
  return (
    <div>
      <QuonHeader className="universal-header">
        <div slot="top">
          <QelBackLink />
        </div>
        <h1 slot="caption">{text('retirement.clients')}</h1>
        <span slot="description">{text('retirement.clients.text')}</span>
      </QuonHeader>
      <QelLoad load={selector.plans} skeleton={<QelSkeleton className="zrt-container" rows={3} />}>
        {() => <Clients selector={selector} />}
      </QelLoad>
    </div>
  );
}

const Clients = observer(function Clients({ selector }: { selector: ClientSelector }) {
  const text = useText<Key>();
  const { pager } = selector;
  if (pager.collection.length === 0)
    return (
      <QelEmptyStateMessage
        className="zrt-container"
        icon="quon-i-money-piggybank-01"
        title="retirement.clients.none"
        description="retirement.clients.noneText"
      />
    );
  return (
    <div className="retirement-clients zrt-container">
      <table className="zrt-table" aria-label={text('retirement.clients')}>
        <thead>
          <tr>
            <td />
            <th scope="col">{text('retirement.clients.company')}</th>
            <th scope="col">{text('retirement.clients.number')}</th>
            <th scope="col">{text('retirement.clients.plan')}</th>
          </tr>
        </thead>
        <tbody>
          <ClientSelectorRows selector={selector} />
        </tbody>
      </table>
      {pager.pages > 1 && <QelPaginationControls pager={pager} />}
    </div>
  );
});
