import './loans.css';
import { useController } from '@vandrel/framework/controller';
import { QelCard } from '@vandrel/framework/kit/card';
import { Fact, Facts } from '@vandrel/framework/kit/facts';
import { codeText, useText } from '@vandrel/framework/locale';
import { observer } from 'mobx-react-lite';
import type { Distribution } from '../shared/account-records';
import { rels, retirementApps } from '../shared/codes';
import { KeptPageContext } from '../shared/kept-page-context';
import { RetirementPageFrame } from '../shared/page-frame';
import { amountText } from '../shared/typed-cell';
import { TypedFact } from '../shared/typed-columns';
import { distributionColumns, loadDistributions, nameKeyOf } from './distributions';
import { ids } from './ids';
import { type DistributionPageContext, OwnedRecord } from './owned-record';
import type { Key } from './texts/en';

/** The page of one rollover or withdrawal, with its status and taxes. */
export const DistributionDetailsApp = observer(function DistributionDetailsApp() {
  const text = useText<Key>();
  const { pageContext } = useController(
    () => new KeptPageContext<DistributionPageContext>('retirement.distribution'),
  );
  const name = text(nameKeyOf(pageContext?.type));
  return (
    <RetirementPageFrame rel={rels.employeeDistributions} title={name} step={name}>
      {({ employee }) =>
        pageContext && (
          <OwnedRecord
            key={pageContext.distributionId}
            employee={employee!}
            ownerNumber={pageContext.employeeNumber}
            find={async () => {
              const distributions = await loadDistributions(employee!);
              return distributions.find(
                ({ distributionId }) => distributionId === pageContext.distributionId,
              );
            }}
            listPageId={retirementApps.withdrawals}
          >
            {(distribution) => <Details {...distribution} />}
          </OwnedRecord>
        )
      }
    </RetirementPageFrame>
  );
});

function Details(distribution: Distribution) {
  const {
    amount,
    federalTax = 0,
    stateTax = 0,
    paymentMethod,
    institution,
    confirmationCode,
  } = distribution;
  const taxes = federalTax + stateTax;
  const isTaxed = amount !== undefined && taxes > 0;
  const { amount: amountColumn, ...columns } = distributionColumns;
  return (
    <>
      <QelCard autoId={ids.DISTRIBUTION_DETAILS.FACTS} header="retirement.distribution.course">
        <Facts>
          {Object.entries(columns).map(([name, column]) => (
            <TypedFact key={name} row={distribution} name={name} column={column} />
          ))}
          {!isTaxed && <TypedFact row={distribution} name="amount" column={amountColumn} />}
          <Fact label="retirement.distribution.method">
            {paymentMethod && codeText('retirement.paymentMethod.', paymentMethod)}
          </Fact>
          <Fact label="retirement.distribution.institution">{institution}</Fact>
          <Fact label="retirement.distribution.confirmation">{confirmationCode}</Fact>
        </Facts>
      </QelCard>
      {isTaxed && (
        <QelCard header="retirement.distribution.amount">
          <Facts align="end">
            <Fact label="retirement.distribution.gross">{amountText(amount)}</Fact>
            <Fact label="retirement.distribution.federalTax">
              {federalTax > 0 && amountText(-federalTax)}
            </Fact>
            <Fact label="retirement.distribution.stateTax">
              {stateTax > 0 && amountText(-stateTax)}
            </Fact>
            <Fact label="retirement.distribution.net" isTotal>
              {amountText(amount - taxes)}
            </Fact>
          </Facts>
        </QelCard>
      )}
    </>
  );
}
