import type { ClientSelectionItem } from '@vandrel/framework/global-state';

/** A registry filter: of each list that it holds, the company must have one entry. */
interface Filter {
  products?: readonly string[];
  apps?: readonly string[];
  configurations?: readonly string[];
}

/** Whether companies pass an application's filter; each list is looked up in the company given for it. */
export function passesFilter(filters: unknown, of: Record<keyof Filter, ClientSelectionItem>): boolean {
  const { products, apps, configurations } = filters as Filter;
  const group = (name: keyof Filter) => of[name].getClientPlatformGroup();
  const appIds = () => group('apps').clientPlatforms.flatMap((platform) => (platform.applicationInfoInstances ?? []).map(({ id }) => id));
  return (
    (!products || products.some((code) => Object.hasOwn(group('products').products ?? {}, code))) &&
    (!apps || apps.some((id) => appIds().includes(id))) &&
    (!configurations || configurations.some((name) => group('configurations').configurations.includes(name)))
  );
}
