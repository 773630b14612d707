import type { ClientSelectionItem } from '@vandrel/framework/global-state';

/** The filter of an application. The company must match at least one entry of each list. */
interface Filter {
  products?: readonly string[];
  apps?: readonly string[];
  configurations?: readonly string[];
}

export function passesFilter(filter: unknown, company: ClientSelectionItem): boolean {
  const { products, apps, configurations } = filter as Filter;
  const group = company.getClientPlatformGroup();
  const appIds = group.clientPlatforms.flatMap((platform) =>
    (platform.applicationInfoInstances ?? []).map(({ id }) => id),
  );
  return (
    (!products || products.some((code) => Object.hasOwn(group.products ?? {}, code))) &&
    (!apps || apps.some((id) => appIds.includes(id))) &&
    (!configurations || configurations.some((name) => group.configurations.includes(name)))
  );
}
