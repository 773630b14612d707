import { useText } from '@vandrel/framework/locale';
import type { EntryDetails } from '../../shared/account-records';
import { percentText } from '../account';
import type { Key } from '../texts/en';

type Funds = NonNullable<EntryDetails['fundElections']>;
const base = 'retirement.employeeData.accountActivity.page.list.detail';

function Funds({ title, funds }: { title: Key; funds: Funds }) {
  const text = useText<Key>();
  return (
    <>
      <p>{text(title)}</p>
      <ul>
        {funds.map(({ fundName, balancePercent }, index) => (
          <li key={index}>
            {balancePercent !== undefined && <strong>{percentText(balancePercent)}</strong>}{' '}
            {fundName ?? '--'}
          </li>
        ))}
      </ul>
    </>
  );
}

interface ViewProps {
  details: EntryDetails;
}

/** Shows a transfer between funds, or a rebalancing of the whole account. */
export function FundTransfer({ details: { fundTransfer = {} } }: ViewProps) {
  const { sourceFunds = [], destinationFunds = [] } = fundTransfer;
  const [first] = sourceFunds;
  if (first && Number(first.balancePercent) === 100 && !first.fundName)
    return <Funds title={`${base}.fundTransfer.rebalance.title`} funds={destinationFunds} />;
  return (
    <>
      <Funds title={`${base}.fundTransfer.from`} funds={sourceFunds} />
      <Funds title={`${base}.fundTransfer.to`} funds={destinationFunds} />
    </>
  );
}

export const FundElection = ({ details: { fundElections = [] } }: ViewProps) => (
  <Funds title={`${base}.fundElection`} funds={fundElections} />
);
