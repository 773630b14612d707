import { namedError } from '../errors/errors';

export interface ServiceClass<T> {
  new (...dependencies: never[]): T;
  readonly registeredName?: string;
}

/** Classes by name, and the one instance of each: both forms of asking meet here. */
const classes = new Map<string, ServiceClass<unknown>>();
const instances = new Map<ServiceClass<unknown> | string, unknown>();

/** Makes services known by name; each is made when it is first asked for. */
export function register(...services: ServiceClass<unknown>[]): void {
  for (const service of services) {
    const name = service.registeredName;
    if (!name) throw namedError('InjectorError', `${service.name} has no registered name.`);
    if (classes.has(name) && classes.get(name) !== service) throw namedError('InjectorError', `The name ${name} is taken.`, { name });
    classes.set(name, service);
  }
}

/** Puts a ready value in the place of a service: for tests, as much of one as they need. */
export function provide<T>(service: ServiceClass<T> | string, value: NoInfer<Partial<T>>): void {
  instances.set(keyOf(service), value);
}

export function inject<T>(service: ServiceClass<T>): T;
export function inject<T = any>(registeredName: string): T;
export function inject(asked: ServiceClass<unknown> | string): unknown {
  const key = keyOf(asked);
  // Also when there is an instance already: it may be that of another class which has taken the name.
  if (typeof asked !== 'string' && hasName(asked)) register(asked);
  if (instances.has(key)) return instances.get(key);
  const service = typeof asked === 'string' ? classes.get(asked) : asked;
  if (!service) throw namedError('InjectorError', `No service is registered under ${String(asked)}.`);
  const made = new service();
  instances.set(key, made);
  return made;
}

/** Ends every instance; the registrations stay. Runs after each test. */
export function resetServices(): void {
  instances.clear();
}

/** A subclass without a name of its own is not its parent. */
const hasName = (service: ServiceClass<unknown>) => Object.hasOwn(service, 'registeredName');
const keyOf = (service: ServiceClass<unknown> | string) =>
  typeof service === 'string' || !hasName(service) ? service : service.registeredName!;
