import type { ClientSelectionItem } from '@vandrel/framework/global-state';

/**
 * Returns the codes of the products that a company uses. Its record also contains products that it
 * no longer uses.
 */
export function productsInUse(company: ClientSelectionItem | undefined): ReadonlySet<string> {
  const products = (company?.getClientPlatformGroup().products ?? {}) as Readonly<
    Record<string, readonly { inactive?: boolean }[]>
  >;
  const isInUse = (code: string) => products[code]!.some(({ inactive }) => !inactive);
  return new Set(Object.keys(products).filter(isInUse));
}
