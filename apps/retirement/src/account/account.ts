import { loadOnce } from '@vandrel/framework/load';
import { sumBy } from 'es-toolkit';
import type { AccountFund, RetirementAccount } from '../shared/account-records';
import { rels } from '../shared/codes';
import { withFundIds } from '../shared/identified';
import type { Participant } from '../shared/records';
import { ask } from '../shared/remote';

/** What goes into somebody’s account, and how it is invested. */
export const accountLoadOf = (employee: Participant) =>
  loadOnce(async (): Promise<RetirementAccount> => {
    const { funds, ...account } = await ask.record<RetirementAccount>(employee, rels.account);
    return { ...account, ...(funds && { funds: withFundIds(funds) }) };
  });

/** To the cent. */
const worthOf = (funds: readonly AccountFund[]) => Math.round(sumBy(funds, ({ currentBalance = 0 }) => Number(currentBalance)) * 100) / 100;

/** All that is in it. Where nobody has added it up, that is what its funds are worth. */
export const balanceOf = ({ contributionsSummary, funds }: RetirementAccount): number | undefined =>
  contributionsSummary?.totalAmount ?? (funds && worthOf(funds));

/** "4.25%", in every language. Recordkeepers also send figures as texts. */
export const percentText = (percent: number | string): string => `${Number(Number(percent).toFixed(2))}%`;
