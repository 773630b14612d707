import type { ClientSelectionItem } from '@vandrel/framework/global-state';

/** A registry filter: of each list that it holds, the company must have one entry. */
interface Filter {
  products?: readonly string[];
  apps?: readonly string[];
  configurations?: readonly string[];
}

/** Whether a company is one of those that an application's filter lets have it. */
export function passesFilter(filter: unknown, company: ClientSelectionItem): boolean {
  const { products, apps, configurations } = filter as Filter;
  const group = company.getClientPlatformGroup();
  const appIds = group.clientPlatforms.flatMap((platform) => (platform.applicationInfoInstances ?? []).map(({ id }) => id));
  return (
    (!products || products.some((code) => Object.hasOwn(group.products ?? {}, code))) &&
    (!apps || apps.some((id) => appIds.includes(id))) &&
    (!configurations || configurations.some((name) => group.configurations.includes(name)))
  );
}
