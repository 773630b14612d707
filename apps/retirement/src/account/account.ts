import { loadOnce } from '@vandrel/framework/load';
import { sumBy } from 'es-toolkit';
import type { AccountFund, RetirementAccount } from '../shared/account-records';
import { rels } from '../shared/codes';
import { withFundIds } from '../shared/identified';
import type { Participant } from '../shared/records';
import { ask } from '../shared/remote';

/** Loads an employee's account: the contributions, and how they are invested. */
export const accountLoadOf = (employee: Participant) =>
  loadOnce(async (): Promise<RetirementAccount> => {
    const { funds, ...account } = await ask.record<RetirementAccount>(employee, rels.account);
    return { ...account, ...(funds && { funds: withFundIds(funds) }) };
  });

/** Returns the value of the funds, rounded to the cent. */
const worthOf = (funds: readonly AccountFund[]) =>
  Math.round(sumBy(funds, ({ currentBalance = 0 }) => Number(currentBalance)) * 100) / 100;

/** Returns the balance. If the service sends no total, the values of the funds are added up. */
export const balanceOf = ({ contributionsSummary, funds }: RetirementAccount): number | undefined =>
  contributionsSummary?.totalAmount ?? (funds && worthOf(funds));

/** Returns for example "4.25%", in every language. Some recordkeepers send numbers as texts. */
export const percentText = (percent: number | string): string =>
  `${Number(Number(percent).toFixed(2))}%`;
