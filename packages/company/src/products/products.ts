import { done, idsAsStrings, inLanguage, rows } from '@vandrel/framework/answers';
import { get, put, restService } from '@vandrel/framework/rest-service';
import { guarded, maskNumbers, rightCodes, rightsOrNone } from '@vandrel/framework/rights';
import { companyBase } from '../client/client';

/** A unit or a place, by the `entityKey` of its `primaryId`. */
export interface ProductAssignment {
  kind: 'ORGANIZATION' | 'LOCATION';
  id: string;
  name?: string;
}
export interface FundedProduct {
  product: string;
  name?: string;
  /** It funds the product for all that are assigned to no other account. Each product has one such account. */
  isPrimary?: boolean;
  /** For these it funds the product whatever the primary account is. */
  assignments?: ProductAssignment[];
}
export interface FundingAccount {
  clientBankAccountId: string;
  bankName?: string;
  /** Masked, or as much of it as the user may see. */
  accountNumber?: string;
  accountTypeDisplayName?: string;
  products?: FundedProduct[];
}

/** Whoever shows what an account funds follows this. */
export const FUNDING_CHANGED = 'vandrel.app.company.funding.changed';

const calls = restService(
  companyBase,
  {
    accounts: rows(get<FundingAccount>()('/:caid/fundingaccounts')),
    /** What can be funded. */
    products: rows(get<Pick<FundedProduct, 'product' | 'name'>>()('/:caid/fundingproducts')),
    /**
     * What an account funds of a product from now on; without anything it no longer funds it. Another one may have been its primary
     * account: that changes, too. 422 where something is assigned to another account already, or the product would have no primary account.
     */
    fund: done(
      put<unknown, Pick<FundedProduct, 'isPrimary' | 'assignments'>>()('/:caid/fundingaccounts/:clientBankAccountId/products/:product', {
        changesClient: true,
        tells: FUNDING_CHANGED,
        headers: { 'x-vndl-bizpn': 'entBanks-cltPrdCnfOrgsLocationsAssignmentsDrawer' },
      }),
    ),
  },
  { ...inLanguage, ...idsAsStrings },
);
/** Which products a company’s bank accounts pay for, and for whom. */
export const funding = guarded(calls, ({ caid }) => rightsOrNone(caid, rightCodes), {
  accounts: { accountNumber: (number, { companyAccounts }) => maskNumbers(number, companyAccounts) },
});
