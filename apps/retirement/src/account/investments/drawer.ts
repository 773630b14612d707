import type { AccountFund } from '../../shared/account-records';

export const investmentDrawer = 'InvestmentDetailsDrawer';

export interface FundContext {
  fund: AccountFund;
}

declare module '@vandrel/framework/drawers' {
  interface DrawerContexts {
    InvestmentDetailsDrawer: FundContext;
  }
}
