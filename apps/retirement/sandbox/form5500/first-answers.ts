import { mapValues, sum } from 'es-toolkit';
import { shareOut } from '../accounts/ledger';
import { AnswerBook } from './answers';
import { holdings } from './pages/finances';
import type { PlanFacts } from './plan-facts';

/** The plan's insurance carriers. `share` is the part of the assets that each one holds. */
const carriers = {
  1: {
    CARRIER_NAME: 'Lakeshore Life',
    CARRIER_EIN: '34-5550117',
    CARRIER_CODE: '61234',
    CONTRACT_NUMBER: 'GA-20418',
    share: 0.02,
  },
  2: {
    CARRIER_NAME: 'Old Orchard Annuity',
    CARRIER_EIN: '35-5550142',
    CONTRACT_NUMBER: '77-1093',
    share: 0,
  },
} as const;

const fundHouses = ['Alder Point', 'Bright Harbor', 'Cedar Ridge', 'Dover Lane', 'Eastgate'];
const fundKinds = [
  'Large Company Index',
  'Small Company Index',
  'Growth',
  'Value',
  'Dividend',
  'International',
  'Emerging Markets',
  'Real Estate',
  'Bond Index',
  'Short-Term Bond',
  'Inflation-Protected Bond',
  'Money Market',
  'Balanced',
  'Target 2025',
  'Target 2030',
  'Target 2035',
  'Target 2040',
  'Target 2045',
  'Target 2050',
  'Target 2055',
];

/** An expense that users often forget. In cents. */
const paidBack = 180_00;

const dollars = (cents: number) => (cents / 100).toFixed(2);

const inContracts = ({ begin, end }: PlanFacts['balances'], share: number) =>
  Math.round(Math.min(begin, end) * share);

/** Returns amounts in cents that match the balances of the plan's accounts. */
function amountsOf({ balances, loans, ...facts }: PlanFacts) {
  const contracts = sum(Object.values(carriers).map(({ share }) => inContracts(balances, share)));
  const cashOf = (balance: number) => Math.round(balance * 0.03);
  const cash = { begin: cashOf(balances.begin), end: cashOf(balances.end) };
  const income = {
    EMPLOYER_CONTRIBUTIONS: facts.employerContributions,
    PEOPLE_CONTRIBUTIONS: facts.ownContributions,
    ROLLOVERS: facts.rollovers,
    INTEREST: Math.round(balances.end * 0.004),
    DIVIDENDS: Math.round(balances.end * 0.011),
  };
  const expenses = {
    BENEFITS_PAID: facts.withdrawals,
    CORRECTIONS_PAID: paidBack,
    FEES_PAID: facts.fees,
  };
  // The gains are the difference that other income and expenses don't explain.
  const growth = balances.end + loans.end - balances.begin - loans.begin;
  const gains = growth - sum(Object.values(income)) + sum(Object.values(expenses));
  return {
    CASH_BEGIN: cash.begin,
    CASH_END: cash.end,
    CONTRACTS_BEGIN: contracts,
    CONTRACTS_END: contracts,
    FUNDS_BEGIN: balances.begin - cash.begin - contracts,
    FUNDS_END: balances.end - cash.end - contracts,
    LOANS_BEGIN: loans.begin,
    LOANS_END: loans.end,
    ...income,
    ...expenses,
    GAINS: gains,
  };
}

interface ReturnState {
  year: number;
  isAudited: boolean;
  /**
   * True if the answers are complete and correct. Otherwise, some are missing and some are wrong.
   */
  isDone: boolean;
}
/** Returns the answers that the firm fills in before the user opens the return. */
export function firstAnswers(
  facts: PlanFacts,
  { year, isAudited, isDone }: ReturnState,
): AnswerBook {
  const answers = new AnswerBook(Object.keys(carriers));
  const set = (
    values: Readonly<Record<string, string | number>>,
    place?: Parameters<AnswerBook['set']>[2],
  ) => {
    for (const [key, value] of Object.entries(values)) answers.set(key, `${value}`, place);
  };
  const { employer, people } = facts;

  set({
    PLAN_YEAR_BEGIN: `${year}-01-01`,
    PLAN_YEAR_END: `${year}-12-31`,
    EXTENSION: 'NONE',
    PLAN_NAME: facts.planName,
    PLAN_NUMBER: '001',
    PLAN_EFFECTIVE_DATE: '2012-01-01',
    PLAN_CHANGED: 'N',
    SPONSOR_NAME: employer.name,
    SPONSOR_EIN: employer.taxId,
    BUSINESS_CODE: isDone ? employer.businessCode : '',
    SPONSOR_STREET: employer.street,
    SPONSOR_CITY: employer.city,
    SPONSOR_STATE: employer.state,
    SPONSOR_ZIP: employer.zip,
    SPONSOR_PHONE_AREA: employer.phone.slice(0, 3),
    SPONSOR_PHONE_EXCH: employer.phone.slice(3, 6),
    SPONSOR_PHONE_EXT: employer.phone.slice(6),
    SPONSOR_CHANGED: 'N',
    ADMIN_SAME_AS_SPONSOR: 'Y',
    ADMIN_NAME: 'SAME',
    PEOPLE_BEGIN: people.atFirst,
    PEOPLE_ACTIVE: people.active,
    PEOPLE_RETIRED: 0,
    PEOPLE_ENTITLED: people.left.filter(({ vested }) => vested > 0).length,
    PEOPLE_HEIRS: 0,
    PEOPLE_WITH_ACCOUNT: people.withAccount,
  });
  for (const [index, feature] of ['3D', '2E', '2G', '2J', '2K'].entries())
    set({ BENEFIT_CODE_P: feature }, { row: `${index + 1}` });

  for (const [carrier, { share, ...contract }] of Object.entries(carriers)) {
    const end = isDone || carrier === '1' ? `${year}-12-31` : `${year - 1}-12-31`;
    set(
      {
        ...contract,
        CARRIER_PEOPLE: share > 0 ? people.withAccount : 0,
        CONTRACT_BEGIN: end.replace('12-31', '01-01'),
        CONTRACT_END: end,
        GENERAL_ACCOUNT: dollars(inContracts(facts.balances, share)),
      },
      { carrier },
    );
  }
  set(
    { AGENT_NAME: 'Josefine Marsh', AGENT_CITY: 'Toledo', AGENT_COMMISSIONS: 84, AGENT_FEES: 0 },
    { carrier: '1', row: '1' },
  );

  set({ PROVIDERS_LEFT_OUT: 'N' });
  const paid = {
    PROVIDER_SERVICE: 'RECORDS',
    PROVIDER_PAID: 1250,
    PROVIDER_INDIRECT: 'Y',
    ELIG_IND_SERV_PROV_C: 'Y',
  };
  set(
    {
      PROVIDER_NAME: 'Quay Plan Records',
      PROVIDER_EIN: '31-5550163',
      ...paid,
      INDIR_AMT_ELIG_SERV_PROV_C: 310,
    },
    { row: '1' },
  );
  const auditor = {
    PROVIDER_NAME: 'Thorne & Vale',
    PROVIDER_SERVICE: 'AUDIT',
    PROVIDER_PAID: 5400,
    PROVIDER_INDIRECT: 'N',
  };
  set({ ...auditor, PROVIDER_EIN: isDone ? '31-5550188' : '' }, { row: '2' });

  const amounts = amountsOf(facts);
  set({ ...mapValues(amounts, dollars), ...(!isDone && { CORRECTIONS_PAID: '' }) });
  const values = shareOut(
    amounts.FUNDS_END,
    holdings.map(({ number }) => 3 + (number % 8)),
  );
  for (const [index, { name, cost, value }] of holdings.entries()) {
    const fundKind = fundKinds[Math.floor(index / fundHouses.length)];
    const fund = `${fundHouses[index % fundHouses.length]} ${fundKind} Fund`;
    set({
      [name]: fund,
      [cost]: dollars(Math.round(values[index]! * 0.8)),
      [value]: dollars(values[index]!),
    });
  }

  const audit: Record<string, string> = isAudited
    ? {
        AUDITED: 'Y',
        AUDITOR_NAME: 'Thorne & Vale',
        AUDITOR_EIN: '31-5550188',
        AUDIT_OPINION: 'UNMODIFIED',
      }
    : { AUDITED: 'N' };
  set({
    LATE_CONTRIBUTIONS: 'N',
    BOND: 'Y',
    BOND_AMOUNT: Math.ceil(facts.balances.end / 1_000_000) * 1000,
    FRAUD_LOSS: 'N',
    ...audit,
  });
  if (isDone) set({ COVERED_BY_RATIO: 'Y', COVERS_ALL: 'Y' });
  return answers;
}
