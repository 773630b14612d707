import type { OptionalProducts } from './options-service';

export const optionalProductCodes = { taxCredits: 'TCS100', instantPaycard: 'PCI100', paycard: 'PCN100' } as const;

/** What a client is offered, and what it has said. */
export type OptionalProductsModel = {
  hasTcsProduct: boolean;
  tcsOptedIn: boolean;
  /** Left out where the client wants it. */
  tcsDisabled?: true;
  hasPaycardProduct: boolean;
  paycardOption?: string;
  paycardOptedIn: boolean;
  paycardServiceDisabled?: true;
} & NonNullable<OptionalProducts['paycardInfo']>;

export function optionalProductsIn({ productInfo = [], paycardInfo }: OptionalProducts): OptionalProductsModel {
  const taxCredits = productInfo.find(({ productCode }) => productCode === optionalProductCodes.taxCredits);
  const paycard = productInfo.find(({ productCode }) =>
    [optionalProductCodes.instantPaycard, optionalProductCodes.paycard].some((one) => one === productCode),
  );
  return {
    hasTcsProduct: taxCredits !== undefined,
    tcsOptedIn: taxCredits?.optedIn ?? false,
    ...(!taxCredits?.optedIn && { tcsDisabled: true }),
    hasPaycardProduct: paycard !== undefined,
    ...(paycard && { paycardOption: paycard.productCode }),
    paycardOptedIn: paycard?.optedIn ?? false,
    ...(!paycard?.optedIn && { paycardServiceDisabled: true }),
    ...paycardInfo,
  };
}
