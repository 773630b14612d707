import './funds.css';
import { useController } from '@vandrel/framework/controller';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { QelFilterDialog } from '@vandrel/framework/kit/filter-dialog';
import { QelList } from '@vandrel/framework/kit/list';
import type { List } from '@vandrel/framework/list';
import { codeText, useText } from '@vandrel/framework/locale';
import { observer } from 'mobx-react-lite';
import type { PlanFund } from '../../shared/plan-records';
import { FundName, type fundFilters } from './funds';

interface FundListProps {
  /** A text, not a text key. */
  label: string;
  create(): Funds;
}

type Funds = List<PlanFund, typeof fundFilters>;

/** A fund as a card, for narrow screens. */
function FundCard({ row, columns }: { row: PlanFund; columns: Funds['columns'] }) {
  const text = useText();
  const figures = Object.entries(columns).filter(([, { align }]) => align);
  return (
    <div className="retirement-fund-card">
      <FundName row={row} />
      {row.assetClass && <span>{codeText('retirement.assetClass.', row.assetClass)}</span>}
      <dl>
        {figures.map(([name, { text: label, draw: Draw }]) => (
          <div key={name}>
            <dt>{text(label)}</dt>
            <dd>{Draw && <Draw row={row} />}</dd>
          </div>
        ))}
      </dl>
    </div>
  );
}

/** The list of the funds that a plan offers. */
export const FundList = observer(function FundList({ label, create }: FundListProps) {
  const funds = useController(create);
  return (
    <QelList
      list={funds}
      label={label}
      narrowRow={(row) => <FundCard row={row} columns={funds.columns} />}
      room={900}
      tools={<QelFilterDialog filters={funds.filters} names={['type', 'designation']} />}
      empty={
        <QelEmptyStateMessage
          icon="quon-i-chart-linechart-01"
          title="retirement.funds.none"
          description="retirement.funds.noneText"
        />
      }
    />
  );
});
