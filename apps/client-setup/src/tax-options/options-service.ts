import type { NewAddress } from '@vandrel/company/records';
import { done, inLanguage, optionalRecord } from '@vandrel/framework/answers';
import { get, put, restService } from '@vandrel/framework/rest-service';
import { recordOrBareList } from '../record-or-bare-list';

/** What a client can have beside payroll, and its last word on each. */
export interface OptionalProducts {
  productInfo?: { productCode: string; optedIn?: boolean }[];
  /** Of the pay cards, such as their fee. */
  paycardInfo?: { monthlyFee?: number; cardName?: string };
}

const client = '/copl/onboarding-clients/:caid';

/** What is asked once the federal taxes are known. */
export const taxOptionService = restService(
  ['quon.onboarding.remote.url', '/onboarding-rem'],
  {
    products: recordOrBareList(get<OptionalProducts>()(`${client}/optional-products`), 'productInfo', 'productCode'),
    chooseProducts: done(put<unknown, Pick<OptionalProducts, 'productInfo'>>()(`${client}/optional-products`, { changesClient: true })),
    /** Where people work who get their mail in a post office box. */
    address: optionalRecord(get<NewAddress>()(`${client}/physical-address`), 'address'),
    saveAddress: done(put<unknown, { address: NewAddress }>()(`${client}/physical-address`, { changesClient: true })),
  },
  inLanguage,
);
