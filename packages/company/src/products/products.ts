import { done, idsAsStrings, rows, textsInUserLanguage } from '@vandrel/framework/answers';
import { get, put, restService } from '@vandrel/framework/rest-service';
import { guarded, maskNumbers, rightCodes, rightsOrNone } from '@vandrel/framework/rights';
import { companyBase } from '../client/client';

/** A unit or place that is assigned to an account. `id` is the `entityKey` of its `primaryId`. */
export interface ProductAssignment {
  kind: 'ORGANIZATION' | 'LOCATION';
  id: string;
  name?: string;
}
export interface FundedProduct {
  product: string;
  name?: string;
  /**
   * True if the account pays for all units and places that aren't assigned to another account. Each
   * product has one such account.
   */
  isPrimary?: boolean;
  /** The units and places for which this account always pays. */
  assignments?: ProductAssignment[];
}
export interface FundingAccount {
  clientBankAccountId: string;
  bankName?: string;
  /** Masked, or only as much as the user may see. */
  accountNumber?: string;
  accountTypeDisplayName?: string;
  products?: FundedProduct[];
}

export const FUNDING_CHANGED = 'vandrel.app.company.funding.changed';

const calls = restService(
  companyBase,
  {
    accounts: rows(get<FundingAccount>()('/:caid/fundingaccounts')),
    products: rows(get<Pick<FundedProduct, 'product' | 'name'>>()('/:caid/fundingproducts')),
    /**
     * Sets for whom an account pays for a product. Without `isPrimary` and `assignments`, it no
     * longer pays for it. If the account becomes the primary one, it replaces the former primary
     * account. The status 422 means that something is assigned to another account already, or that
     * the product would have no primary account.
     */
    fund: done(
      put<unknown, Pick<FundedProduct, 'isPrimary' | 'assignments'>>()(
        '/:caid/fundingaccounts/:clientBankAccountId/products/:product',
        {
          changesClient: true,
          tells: FUNDING_CHANGED,
          headers: { 'x-vndl-bizpn': 'entBanks-cltPrdCnfOrgsLocationsAssignmentsDrawer' },
        },
      ),
    ),
  },
  { ...textsInUserLanguage, ...idsAsStrings },
);
/** The products that a company's bank accounts pay for. */
export const funding = guarded(calls, ({ caid }) => rightsOrNone(caid, rightCodes), {
  accounts: {
    accountNumber: (number, { companyAccounts }) => maskNumbers(number, companyAccounts),
  },
});
