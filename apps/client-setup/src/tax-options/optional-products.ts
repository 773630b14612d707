import type { OptionalProducts } from './options-service';

export const optionalProductCodes = {
  taxCredits: 'TCS100',
  instantPaycard: 'PCI100',
  paycard: 'PCN100',
} as const;

export type OptionalProductsModel = {
  hasTcsProduct: boolean;
  tcsOptedIn: boolean;
  /** Missing if the client wants the product. */
  tcsDisabled?: true;
  hasPaycardProduct: boolean;
  paycardOption?: string;
  paycardOptedIn: boolean;
  paycardServiceDisabled?: true;
} & NonNullable<OptionalProducts['paycardInfo']>;

export function optionalProductsIn({
  productInfo = [],
  paycardInfo,
}: OptionalProducts): OptionalProductsModel {
  const taxCredits = productInfo.find(
    ({ productCode }) => productCode === optionalProductCodes.taxCredits,
  );
  const paycard = productInfo.find(
    ({ productCode }) =>
      productCode === optionalProductCodes.instantPaycard ||
      productCode === optionalProductCodes.paycard,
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
