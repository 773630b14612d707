import type { ClientSelectionItem } from '@vandrel/framework/global-state';

/** Codes of the products that a company uses. One that it has given up stays in its record. */
export function productsInUse(company: ClientSelectionItem | undefined): ReadonlySet<string> {
  const products = (company?.getClientPlatformGroup().products ?? {}) as Readonly<Record<string, readonly { inactive?: boolean }[]>>;
  return new Set(Object.keys(products).filter((code) => products[code]!.some(({ inactive }) => !inactive)));
}
