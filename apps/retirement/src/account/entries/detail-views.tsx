import { inject } from '@vandrel/framework/injector';
import { useDates } from '@vandrel/framework/kit/dates';
import { codeText, LocaleService, useText } from '@vandrel/framework/locale';
import { Logger } from '@vandrel/framework/logger';
import { compact, sortBy } from 'es-toolkit';
import type { ComponentType } from 'react';
import type { AccountEntry, EntryDetails } from '../../shared/account-records';
import { amountText } from '../../shared/typed-cell';
import { percentText } from '../account';
import { addressLines } from '../overview/beneficiaries';
import type { Key } from '../texts/en';
import { FundElection, FundTransfer } from './fund-views';
import { LoanEntryDetails } from './loan-view';
import { transactionCodes as codes } from './transaction-codes';

const base = 'retirement.employeeData.accountActivity.page.list.detail';

interface ViewProps {
  details: EntryDetails;
}

const sources = [
  'preTax',
  'roth',
  'catchUp',
  'rothCatchUp',
  'militaryMakeupPreTax',
  'profitSharingElective',
  'safeHarborNonElective',
];

function SalaryDeferral({
  details: { contributions = [], amountType, frequency, annualCompensation },
}: ViewProps) {
  const text = useText<Key>();
  const sorted = sortBy(contributions, [({ source }) => sources.indexOf(source)]);
  const contributionText = amountType === 'percentage' ? percentText : amountText;
  const hasPay = annualCompensation !== undefined;
  const hasFrequency = hasPay && frequency && frequency !== 'defaultToClient';
  const frequencyText = hasFrequency && codeText(`${base}.salaryDeferral.frequency.`, frequency);
  return (
    <>
      {sorted.map(({ source, amount = 0 }) => (
        <p key={source}>
          <em>{codeText(`${base}.salaryDeferral.source.`, source)}</em>{' '}
          <strong>{contributionText(amount)}</strong>
          {frequencyText && ` ${frequencyText}`}
        </p>
      ))}
      {hasPay && (
        <p>
          {text(`${base}.salaryDeferral.estimatedComp`)}{' '}
          <strong>{amountText(annualCompensation)}</strong>
        </p>
      )}
    </>
  );
}

function Rebalance({
  details: { autoRebalanceEnabled, autoRebalanceFrequency, nextAutoDate },
}: ViewProps) {
  const text = useText<Key>();
  const dates = useDates();
  const frequencyKey = `${base}.autoRebalance.frequency.${autoRebalanceFrequency}` as Key;
  const isKnownFrequency = inject(LocaleService).has(frequencyKey);
  const nextIncreaseDay = dates.day(nextAutoDate?.slice(0, 10)) || '--';
  return (
    <>
      <p>
        {text(
          `${base}.autoRebalance.status`,
          text(`${base}.autoRebalance.status.${autoRebalanceEnabled ? 'on' : 'off'}`),
        )}
      </p>
      {autoRebalanceEnabled && (
        <p>
          {text(isKnownFrequency ? frequencyKey : `${base}.autoIncrease.next`, nextIncreaseDay)}
        </p>
      )}
    </>
  );
}

type Increases = NonNullable<EntryDetails['autoIncreaseActivity']>['contribList'];
/** Sorts pre-tax before Roth. All others keep their position. */
const preTaxBeforeRoth = (increases: Increases = []) =>
  increases.toSorted((one, other) => {
    if (one.type === 'PRE' && other.type === 'ROT') return -1;
    if (one.type === 'ROT' && other.type === 'PRE') return 1;
    return 0;
  });

function Increase({ details: { autoIncreaseEnabled, autoIncreaseActivity } }: ViewProps) {
  const text = useText<Key>();
  const dates = useDates();
  return (
    <>
      <p>
        {text(
          `${base}.autoIncrease.status`,
          text(`${base}.autoIncrease.status.${autoIncreaseEnabled ? 'on' : 'off'}`),
        )}
      </p>
      {autoIncreaseEnabled &&
        preTaxBeforeRoth(autoIncreaseActivity?.contribList).map(
          ({ type, contribAmount = 0, amountType, nextAutoDate }) => (
            <p key={type}>
              <em>{codeText(`${base}.autoIncrease.type.`, type)}</em>{' '}
              <strong>
                {amountType === 'P' ? percentText(contribAmount) : amountText(contribAmount)}
              </strong>{' '}
              {text(`${base}.autoIncrease.frequency`)}
              <br />
              {nextAutoDate &&
                text(`${base}.autoIncrease.next`, dates.day(nextAutoDate.slice(0, 10)))}
            </p>
          ),
        )}
    </>
  );
}

function Address({ details: { address } }: ViewProps) {
  const text = useText<Key>();
  return (
    <>
      <p>{text(`${base}.address`)}</p>
      <address>{addressLines(address).join('\n')}</address>
    </>
  );
}

function accountText({
  bankAccount: { bankName, accountType, lastFourDigits } = {},
}: EntryDetails): string {
  const typeText = accountType && codeText(`${base}.bank.`, accountType);
  const maskedNumber = lastFourDigits && `•••• ${lastFourDigits}`;
  return compact([bankName, typeText, maskedNumber]).join(' · ') || '--';
}

function Bank({ details }: ViewProps) {
  const text = useText<Key>();
  return (
    <p>
      {text(`${base}.bank`)}: <strong>{accountText(details)}</strong>
    </p>
  );
}

function Distribution({ details }: ViewProps) {
  const text = useText<Key>();
  return (
    <p>
      <strong>{amountText(details.distributionAmount)}</strong> {text(`${base}.distribution`)}{' '}
      {accountText(details)}
    </p>
  );
}

function Delivery({ details: { deliveryMethod } }: ViewProps) {
  return <p>{codeText(`${base}.delivery.`, deliveryMethod)}</p>;
}

function Declined({ details: { enrollmentDeadline } }: ViewProps) {
  const text = useText<Key>();
  const dates = useDates();
  return (
    <p>
      {text(`${base}.declined`)}{' '}
      {enrollmentDeadline && text(`${base}.declined.until`, dates.day(enrollmentDeadline))}
    </p>
  );
}

const LoanInitiation = ({ details }: ViewProps) => (
  <LoanEntryDetails number={details.loanNumber} amount={details.loanAmount} />
);
const LoanPayment = ({ details }: ViewProps) => (
  <LoanEntryDetails number={details.loanNumber} amount={details.loanPayment} />
);

const views = new Map<string | undefined, ComponentType<ViewProps>>([
  [codes.DECLINED_ENROLLMENT, Declined],
  [codes.CHANGE_PFD_DELIVERY_METHOD, Delivery],
  [codes.CHANGE_ADDRESS, Address],
  [codes.CHANGE_BANK, Bank],
  [codes.AUTO_REBALANCE, Rebalance],
  [codes.AUTO_INCREASE, Increase],
  [codes.EMPLOYEE_FUND, FundElection],
  [codes.ELECTRONIC_DISTRIBUTION, Distribution],
  [codes.EDIT_CONTRIBUTION, SalaryDeferral],
  [codes.LOAN_PAYMENT, LoanPayment],
  [codes.LOAN_INITIATION, LoanInitiation],
  [codes.FUND_TRANSFER, FundTransfer],
]);

/** True if the entry has details that its row doesn't show. */
export const hasEntryDetails = ({ transactionCode, transactionDetails }: AccountEntry): boolean =>
  transactionDetails !== undefined &&
  (transactionDetails.hasError === true || views.has(transactionCode));

export function AccountEntryDetails({
  entry: { transactionCode, transactionDetails = {} },
}: {
  entry: AccountEntry;
}) {
  const text = useText<Key>();
  if (transactionDetails.hasError) return <p>{text(`${base}.error`)}</p>;
  const View = views.get(transactionCode);
  return View && <View details={transactionDetails} />;
}

/**
 * Logs entries without a view for their details. Only the code and id are logged, as the details
 * contain pay and bank accounts.
 */
export function logUnknownCodes(entries: readonly AccountEntry[]): void {
  for (const { transactionCode, transactionId, transactionDetails } of entries)
    if (transactionDetails && !transactionDetails.hasError && !views.has(transactionCode))
      Logger.get('retirement').warn('unmapped detail/transaction', transactionCode, transactionId);
}
