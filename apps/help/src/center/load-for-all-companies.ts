import { Load } from '@vandrel/framework/load';

/** For what is the same for every company: it stays when somebody chooses another one. */
export function loadForAllCompanies<T>(ask: () => PromiseLike<T>) {
  const load = new Load(ask);
  const connect = () => {
    if (load.state !== 'loaded') void load.run();
    return load.end;
  };
  return { load, connect };
}
