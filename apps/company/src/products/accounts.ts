import { type FundingAccount, funding } from '@vandrel/company/products';
import { numbersSeen, rightsOf } from '@vandrel/framework/rights';

const codes = { numbers: 'V1_COMPANY_BANK_ACCOUNT_NUMBERS' } as const;

/** The company’s bank accounts, with as much of their numbers as the user may see. */
export async function accountsOf(caid: string): Promise<FundingAccount[]> {
  const [accounts, { numbers }] = await Promise.all([funding.accounts({ caid }), rightsOf(caid, codes)]);
  return accounts.map(({ accountNumber, ...one }) =>
    accountNumber === undefined ? one : { ...one, accountNumber: numbersSeen(accountNumber, numbers) },
  );
}
