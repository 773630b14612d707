import { optionsFilter } from '@vandrel/framework/filters';
import type { Column } from '@vandrel/framework/list';
import { useText } from '@vandrel/framework/locale';
import { compact, mapValues, sortBy } from 'es-toolkit';
import { rels } from '../../shared/codes';
import { withFundIds } from '../../shared/identified';
import type { PlanFund } from '../../shared/plan-records';
import type { PlanCompany } from '../../shared/records';
import { ask } from '../../shared/remote';
import type { Key as SharedKey } from '../../shared/texts/en';
import type { Key } from '../texts/en';

/** Returns the funds, sorted by `order`. Lists keep this order for rows with equal values. */
export async function loadFunds(
  company: PlanCompany,
  order: 'publicTickerSymbol' | 'description' = 'publicTickerSymbol',
) {
  const funds = await ask.rows<PlanFund>(company, rels.lineup);
  return sortBy(withFundIds(funds), [(fund) => fund[order] ?? '']);
}

/** The texts for asset classes. */
const types = {
  LARGE_CAP: 'retirement.assetClass.LARGE_CAP',
  MID_CAP: 'retirement.assetClass.MID_CAP',
  SMALL_CAP: 'retirement.assetClass.SMALL_CAP',
  INTERNATIONAL: 'retirement.assetClass.INTERNATIONAL',
  BOND: 'retirement.assetClass.BOND',
  TARGET_DATE: 'retirement.assetClass.TARGET_DATE',
  MONEY_MARKET: 'retirement.assetClass.MONEY_MARKET',
} as const satisfies Record<string, SharedKey>;
/** The texts for the roles of a fund, by the property that marks it. */
const designations = {
  isParticipantPrimary: 'retirement.funds.primary',
  isParticipantSecondary: 'retirement.funds.secondary',
  isPlanDefault: 'retirement.funds.default',
} as const satisfies Partial<Record<keyof PlanFund, Key>>;
type Designation = keyof typeof designations;

const designationsOf = (fund: PlanFund) =>
  (Object.keys(designations) as Designation[]).filter((one) => fund[one]);

export const fundFilters = { type: optionsFilter(types), designation: optionsFilter(designations) };

export const fundListOptions = (company: PlanCompany, order?: Parameters<typeof loadFunds>[1]) =>
  ({
    key: ({ fundId }: PlanFund) => fundId,
    subject: () => company.companyId,
    load: () => loadFunds(company, order),
    filters: fundFilters,
    sortedBy: 'name',
    size: 10,
  }) as const;

/** Shows the name of a fund with its roles. */
export function FundName({ row }: { row: PlanFund }) {
  const text = useText<Key>();
  const { description, publicTickerSymbol } = row;
  const roles = designationsOf(row).map((designation) => text(designations[designation]));
  const details = compact([description && publicTickerSymbol, ...roles]);
  return (
    <span className="retirement-fund">
      <span className="qel-list-name">{description ?? publicTickerSymbol ?? row.fundId}</span>
      {details.length > 0 && <small>{details.join(' · ')}</small>}
    </span>
  );
}

export const fundColumns = {
  name: {
    text: 'retirement.funds.name',
    value: ({ description, publicTickerSymbol }: PlanFund) =>
      compact([description, publicTickerSymbol]).join(', '),
    sort: 'asc',
    search: true,
    draw: FundName,
  },
  type: {
    text: 'retirement.funds.type',
    value: ({ assetClass }: PlanFund) => assetClass,
    sort: 'asc',
  },
  designation: { text: 'retirement.funds.designation', value: designationsOf, hidden: true },
} as const satisfies Record<string, Column<PlanFund>>;

function percentText(value: number | undefined): string {
  if (value === undefined) return '—';
  const twoDecimals = { minimumFractionDigits: 2, maximumFractionDigits: 2 };
  return `${value.toLocaleString('en-US', twoDecimals)}%`;
}

type Returns = NonNullable<PlanFund['performance']>;
type ReturnColumn = Column<PlanFund> & { value(fund: PlanFund): unknown };

/** Returns columns for the returns of a fund. The first click sorts the highest return first. */
export const returnColumns = <Name extends keyof Returns>(
  texts: Readonly<Record<Name, Key>>,
  read: (fund: PlanFund) => Returns | undefined,
): Record<Name, ReturnColumn> =>
  mapValues(texts, (text, name): ReturnColumn => {
    const value = (fund: PlanFund) => read(fund)?.[name];
    return { text, value, sort: 'desc', align: 'end', draw: ({ row }) => percentText(value(row)) };
  });
