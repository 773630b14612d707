import { Load } from '@vandrel/framework/load';

/**
 * Loads data that is the same for every company, so it isn't loaded again when the user chooses
 * another company.
 */
export function loadForAllCompanies<T>(ask: () => PromiseLike<T>) {
  const load = new Load(ask);
  const connect = () => {
    if (load.state !== 'loaded') void load.clearAndLoad();
    return load.end;
  };
  return { load, connect };
}
