import type { AccountFund } from '../../shared/account-records';

export const investmentDrawerId = 'InvestmentDetailsDrawer';

export interface FundDrawerContext {
  fund: AccountFund;
}

declare module '@vandrel/framework/drawers' {
  interface DrawerContexts {
    InvestmentDetailsDrawer: FundDrawerContext;
  }
}
