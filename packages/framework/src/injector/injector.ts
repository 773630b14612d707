import { namedError } from '../errors/errors';

export interface ServiceClass<T> {
  new (...dependencies: never[]): T;
  readonly registeredName?: string;
}

/**
 * The service classes by name. `inject` accepts a class or its name, and returns the same instance
 * for both.
 */
const classes = new Map<string, ServiceClass<unknown>>();
const instances = new Map<ServiceClass<unknown> | string, unknown>();

/** Registers services by name. Each one is created when it is first injected. */
export function register(...services: ServiceClass<unknown>[]): void {
  for (const service of services) {
    const name = service.registeredName;
    if (!name) throw namedError('InjectorError', `${service.name} has no registered name.`);
    if (classes.has(name) && classes.get(name) !== service)
      throw namedError('InjectorError', `The name ${name} is taken.`, { name });
    classes.set(name, service);
  }
}

/**
 * Replaces a service with the given value. For tests: the value may contain only the members that
 * they need.
 */
export function provide<T>(service: ServiceClass<T> | string, value: NoInfer<Partial<T>>): void {
  instances.set(keyOf(service), value);
}

export function inject<T>(service: ServiceClass<T>): T;
export function inject<T = any>(registeredName: string): T;
export function inject(serviceOrName: ServiceClass<unknown> | string): unknown {
  const key = keyOf(serviceOrName);
  // Registers the class even if there is an instance for this name. That one may belong to another
  // class, and `register` then throws.
  if (typeof serviceOrName !== 'string' && hasName(serviceOrName)) register(serviceOrName);
  if (instances.has(key)) return instances.get(key);
  const service = typeof serviceOrName === 'string' ? classes.get(serviceOrName) : serviceOrName;
  if (!service)
    throw namedError('InjectorError', `No service is registered under ${String(serviceOrName)}.`);
  const instance = new service();
  instances.set(key, instance);
  return instance;
}

/** Removes all instances, but keeps the registrations. Runs after each test. */
export function resetServices(): void {
  instances.clear();
}

/**
 * Returns whether the class has its own registered name. A subclass without one is a separate
 * service, not its parent.
 */
const hasName = (service: ServiceClass<unknown>) => Object.hasOwn(service, 'registeredName');
const keyOf = (service: ServiceClass<unknown> | string) =>
  typeof service === 'string' || !hasName(service) ? service : service.registeredName!;
