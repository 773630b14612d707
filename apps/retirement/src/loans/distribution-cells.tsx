import { isAppAvailable } from '@vandrel/framework/global-state';
import type { Column } from '@vandrel/framework/list';
import { useText } from '@vandrel/framework/locale';
import type { Distribution } from '../shared/account-records';
import { retirementApps } from '../shared/codes';
import { TypedCard } from '../shared/typed-columns';
import { distributionColumns, nameKeyOf, typeTexts } from './distributions';
import type { Key } from './texts/en';

function Name({ row }: { row: Distribution }) {
  const text = useText<Key>();
  return <span className="qel-list-name">{text(nameKeyOf(row.type))}</span>;
}

export const typeColumn = {
  text: 'retirement.distribution.type',
  sort: 'asc',
  texts: typeTexts,
  draw: Name,
} as const satisfies Column<Distribution>;

/** A distribution as a card, for narrow screens. */
export const DistributionCard = ({ row }: { row: Distribution }) => (
  <TypedCard row={row} columns={distributionColumns}>
    {isAppAvailable(retirementApps.distribution) ? (
      <button type="button" className="qel-list-open">
        <Name row={row} />
      </button>
    ) : (
      <Name row={row} />
    )}
  </TypedCard>
);
