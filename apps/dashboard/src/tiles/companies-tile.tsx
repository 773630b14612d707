import './tiles.css';
import { GlobalStateService, openApp } from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import { QelCard } from '@vandrel/framework/kit/card';
import { QelCardList } from '@vandrel/framework/kit/rows';
import { useText } from '@vandrel/framework/locale';
import { ZrtButton } from '@vandrel/zarnet/react/button';
import type { Key } from './texts/en';

/** The tile with an advisor's clients. Each one opens the client's dashboard. */
export function CompaniesTile() {
  const text = useText<Key>();
  const companies = inject(GlobalStateService).getAvailable('clients');
  const open = (caid: string) => openApp({ app: 'DASHBOARD_ADM', clients: [caid] });
  return (
    <QelCard header="companies.title">
      {companies.length === 0 && <p>{text('companies.empty')}</p>}
      <QelCardList className="dashboard-companies">
        {companies.map((company) => (
          <li key={company.caid}>
            <span>
              <ZrtButton data-variant="inline" onClick={() => open(company.caid)}>
                {company.getName()}
              </ZrtButton>
            </span>
            <small>{company.getDisplayId()}</small>
          </li>
        ))}
      </QelCardList>
    </QelCard>
  );
}
