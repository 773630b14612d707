import type { NewAddress } from '@vandrel/company/records';
import { done, optionalRecord, textsInUserLanguage } from '@vandrel/framework/answers';
import { get, put, restService } from '@vandrel/framework/rest-service';
import { recordOrBareList } from '../record-or-bare-list';

/** The products that a client can add to payroll, with its latest answers. */
export interface OptionalProducts {
  productInfo?: { productCode: string; optedIn?: boolean }[];
  paycardInfo?: { monthlyFee?: number; cardName?: string };
}

const client = '/copl/onboarding-clients/:caid';

/** The service for the questions that follow after the federal taxes. */
export const taxOptionService = restService(
  ['quon.onboarding.remote.url', '/onboarding-rem'],
  {
    products: recordOrBareList(
      get<OptionalProducts>()(`${client}/optional-products`),
      'productInfo',
      'productCode',
    ),
    chooseProducts: done(
      put<unknown, Pick<OptionalProducts, 'productInfo'>>()(`${client}/optional-products`, {
        changesClient: true,
      }),
    ),
    /** The street address of a company that gets its mail in a PO box. */
    address: optionalRecord(get<NewAddress>()(`${client}/physical-address`), 'address'),
    saveAddress: done(
      put<unknown, { address: NewAddress }>()(`${client}/physical-address`, {
        changesClient: true,
      }),
    ),
  },
  textsInUserLanguage,
);
