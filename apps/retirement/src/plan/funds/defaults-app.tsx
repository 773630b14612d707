import './funds.css';
import { useController } from '@vandrel/framework/controller';
import { QelCard } from '@vandrel/framework/kit/card';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { QelLoad } from '@vandrel/framework/kit/load';
import { QelCardList, QelRow } from '@vandrel/framework/kit/rows';
import { QelSkeleton } from '@vandrel/framework/kit/skeleton';
import { loadOnce } from '@vandrel/framework/load';
import { codeText } from '@vandrel/framework/locale';
import { useSubappRegistration } from '@vandrel/framework/subapps';
import { rels } from '../../shared/codes';
import { RetirementPageFrame } from '../../shared/page-frame';
import type { PlanCompany } from '../../shared/records';
import { FundName, loadFunds } from './funds';

/** The page with the funds for participants who haven't chosen any. */
export function DefaultsApp() {
  useSubappRegistration();
  return (
    <RetirementPageFrame rel={rels.lineup}>
      {({ company }) => <Defaults company={company} />}
    </RetirementPageFrame>
  );
}

function Defaults({ company }: { company: PlanCompany }) {
  const { load } = useController(() =>
    loadOnce(async () => {
      const funds = await loadFunds(company, 'description');
      return funds.filter(({ isPlanDefault }) => isPlanDefault);
    }),
  );
  return (
    <QelLoad load={load} skeleton={<QelSkeleton className="zrt-container" />}>
      {(funds) =>
        funds.length === 0 ? (
          <QelEmptyStateMessage
            className="zrt-container"
            icon="quon-i-chart-linechart-01"
            title="retirement.defaults.none"
            description="retirement.defaults.noneText"
          />
        ) : (
          <QelCard header="retirement.defaults" description="retirement.defaults.text">
            <QelCardList>
              {funds.map((fund) => (
                <QelRow key={fund.fundId}>
                  <FundName row={fund} />
                  {fund.assetClass && (
                    <small>{codeText('retirement.assetClass.', fund.assetClass)}</small>
                  )}
                </QelRow>
              ))}
            </QelCardList>
          </QelCard>
        )
      }
    </QelLoad>
  );
}
