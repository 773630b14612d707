import { list } from '@vandrel/framework/list';
import { useText } from '@vandrel/framework/locale';
import { useSubappRegistration } from '@vandrel/framework/subapps';
import { rels } from '../../shared/codes';
import { RetirementPageFrame } from '../../shared/page-frame';
import type { PlanFund } from '../../shared/plan-records';
import type { PlanCompany } from '../../shared/records';
import { FundList } from './fund-list';
import { fundColumns, fundListOptions, returnColumns } from './funds';

const benchmarks = (company: PlanCompany) =>
  list<PlanFund>()({
    ...fundListOptions(company, 'description'),
    columns: {
      name: fundColumns.name,
      benchmark: {
        text: 'retirement.funds.benchmark',
        value: ({ benchmarkPerformance }) => benchmarkPerformance?.name,
        sort: 'asc',
        search: true,
      },
      type: fundColumns.type,
      designation: fundColumns.designation,
      ...returnColumns(
        {
          oneYearYield: 'retirement.funds.1Y',
          fiveYearYield: 'retirement.funds.5Y',
          tenYearYield: 'retirement.funds.10Y',
          lifeTimeYield: 'retirement.funds.life',
        },
        ({ benchmarkPerformance }) => benchmarkPerformance,
      ),
    },
    remember: 'retirement.benchmarks',
  });

export function BenchmarksApp() {
  useSubappRegistration();
  const text = useText();
  return (
    <RetirementPageFrame rel={rels.lineup}>
      {({ company }) => (
        <FundList label={text('retirement.page.benchmarks')} create={() => benchmarks(company)} />
      )}
    </RetirementPageFrame>
  );
}
