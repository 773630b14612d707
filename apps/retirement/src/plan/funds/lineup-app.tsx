import { list } from '@vandrel/framework/list';
import { useText } from '@vandrel/framework/locale';
import { useSubappRegistration } from '@vandrel/framework/subapps';
import { rels, retirementApps } from '../../shared/codes';
import { RetirementPageFrame } from '../../shared/page-frame';
import { pageIdsBelow } from '../../shared/pages';
import type { PlanFund } from '../../shared/plan-records';
import type { PlanCompany } from '../../shared/records';
import { PageNavCards } from '../page-nav-cards';
import { FundList } from './fund-list';
import { fundColumns, fundListOptions, returnColumns } from './funds';

const lineup = (company: PlanCompany) =>
  list<PlanFund>()({
    ...fundListOptions(company),
    columns: {
      ...fundColumns,
      ...returnColumns(
        {
          threeMonthYield: 'retirement.funds.3M',
          yearToDateYield: 'retirement.funds.YTD',
          oneYearYield: 'retirement.funds.1Y',
          threeYearYield: 'retirement.funds.3Y',
          fiveYearYield: 'retirement.funds.5Y',
          tenYearYield: 'retirement.funds.10Y',
          lifeTimeYield: 'retirement.funds.life',
        },
        ({ performance }) => performance,
      ),
    },
    remember: 'retirement.lineup',
  });

/** The page with the funds that participants can choose, and their returns. */
export function InvestmentLineupApp() {
  useSubappRegistration();
  const text = useText();
  return (
    <RetirementPageFrame rel={rels.lineup}>
      {({ company }) => (
        <>
          <FundList label={text('retirement.page.lineup')} create={() => lineup(company)} />
          <PageNavCards company={company} pages={pageIdsBelow(retirementApps.lineup)} />
        </>
      )}
    </RetirementPageFrame>
  );
}
