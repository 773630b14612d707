import './assets.css';
import { useController } from '@vandrel/framework/controller';
import { DataError } from '@vandrel/framework/errors';
import { QelCard } from '@vandrel/framework/kit/card';
import { QelChart } from '@vandrel/framework/kit/chart';
import { useDates } from '@vandrel/framework/kit/dates';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { QelList } from '@vandrel/framework/kit/list';
import { QelLoad } from '@vandrel/framework/kit/load';
import { QelSkeleton } from '@vandrel/framework/kit/skeleton';
import { list } from '@vandrel/framework/list';
import { loadOnce } from '@vandrel/framework/load';
import { codeText, useText } from '@vandrel/framework/locale';
import { useSubappRegistration } from '@vandrel/framework/subapps';
import { testId } from '@vandrel/quon/test-ids';
import { rels } from '../../shared/codes';
import { RetirementPageFrame } from '../../shared/page-frame';
import type { PlanAssets } from '../../shared/plan-records';
import type { PlanCompany } from '../../shared/records';
import { ask } from '../../shared/remote';
import { amountText } from '../../shared/typed-cell';
import { ids } from '../ids';
import { type AssetShare, sharesOf, shareText } from './shares';

/** The page that shows how the plan's assets are invested. */
export function AssetsByFundApp() {
  useSubappRegistration();
  return (
    <RetirementPageFrame rel={rels.assets}>
      {({ company }) => <Assets company={company} />}
    </RetirementPageFrame>
  );
}

async function assetsOf(company: PlanCompany): Promise<PlanAssets> {
  const assets = await ask.record<PlanAssets>(company, rels.assets);
  // Missing data must not look like a plan without money.
  if (!assets.assetsByClass && assets.totalAssets !== 0)
    throw new DataError('The service has not said how the assets are divided.');
  return assets;
}

function Assets({ company }: { company: PlanCompany }) {
  const { load } = useController(() => loadOnce(() => assetsOf(company)));
  return (
    <QelLoad load={load} skeleton={<QelSkeleton className="zrt-container" />}>
      {(assets) => <AssetShares assets={assets} />}
    </QelLoad>
  );
}

const id = ids.PLAN_INFO.ASSET_BY_FUND.COLOR_LEGEND;

function Class({ row: { assetClass } }: { row: AssetShare }) {
  return (
    <span
      className="retirement-asset-class"
      data-assetclass={assetClass}
      data-testid={testId(id, assetClass)}
    >
      {codeText('retirement.assetClass.', assetClass)}
    </span>
  );
}
const Share = ({ row: { assetClass, share } }: { row: AssetShare }) => (
  <span data-testid={testId(id, assetClass, 'value')}>{shareText(share)}</span>
);

const shareList = (shares: readonly AssetShare[]) =>
  list<AssetShare>()({
    key: ({ assetClass }) => assetClass,
    load: async () => shares,
    columns: {
      assetClass: {
        text: 'retirement.funds.type',
        value: ({ assetClass }) => codeText('retirement.assetClass.', assetClass),
        sort: 'asc',
        draw: Class,
      },
      share: { text: 'retirement.assets.share', sort: 'desc', align: 'end', draw: Share },
      amount: { text: 'retirement.assets.amount', sort: 'desc', money: true },
    },
    sortedBy: 'amount',
  });

function AssetShares({ assets }: { assets: PlanAssets }) {
  const text = useText();
  const dates = useDates();
  const { asOfDate, totalAssets, assetsByClass = {} } = assets;
  const shares = sharesOf(assetsByClass);
  const usedShares = shares.filter(({ amount }) => amount > 0);
  const rows = useController(() => shareList(usedShares));
  if (usedShares.length === 0)
    return (
      <QelEmptyStateMessage
        className="zrt-container"
        icon="quon-i-money-coins-01"
        title="retirement.assets.none"
        description="retirement.assets.noneText"
      />
    );
  return (
    <div className="retirement-assets">
      <QelCard
        header={
          totalAssets === undefined
            ? 'retirement.assets'
            : text('retirement.assets.total', amountText(totalAssets))
        }
        description={asOfDate && text('retirement.assets.asOf', dates.day(asOfDate, 'long'))}
      >
        <QelChart
          kind="parts"
          isOnlyDrawing
          label={text('retirement.assets')}
          rows={shares.map(({ assetClass, amount }) => ({ text: assetClass, values: [amount] }))}
          series={[text('retirement.assets.amount')]}
          format={amountText}
        />
      </QelCard>
      <QelList list={rows} label="retirement.assets" room={400} />
    </div>
  );
}
