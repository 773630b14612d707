import { promiseWithResolvers } from '@vandrel/core/promise-with-resolvers';
import { isPlainObject, mapValues } from 'es-toolkit';
import { makeObservable, observableRef } from 'mobx';
import { recordsOf } from '../answer-content/answer-content';
import { DataError } from '../errors/errors';

export interface ComponentPermissions {
  visible: boolean;
  enabled: boolean;
  enableFull: boolean;
  masked: boolean;
  partialMask: boolean;
}

export interface FormSecurity {
  /** Of several codes, the strictest of them. The flag changes nothing. */
  getCompPerms(codes: string | readonly string[], flag?: boolean): ComponentPermissions;
  getComponentPermissions(code: string): Promise<ComponentPermissions>;
  getAccessGroupInfo(): { hasAccessGroups: boolean };
}

interface CompanyEntitlements {
  components?: Record<string, Partial<ComponentPermissions>>;
  hasAccessGroups?: boolean;
}
/** What the service answers, by company. */
export type Entitlements = Record<string, CompanyEntitlements>;

/** Some list the companies, each with its `caid`. In any other form everything would be closed, and nobody would know why. */
function entitlementsIn(data: unknown): Entitlements {
  const found = recordsOf<Entitlements | (CompanyEntitlements & { caid: string })>(data);
  const all = found.every((one) => typeof one['caid'] === 'string')
    ? Object.fromEntries(found.map((one) => [one['caid'], one]))
    : found[0]!;
  const companies = Object.values(all);
  const isRead = companies.length === 0 || companies.some((one) => isPlainObject(one) && ('components' in one || 'hasAccessGroups' in one));
  if (!data || !isRead) throw new DataError('The entitlements could not be read.');
  return mapValues(all as Record<string, SentEntitlements | null>, (company) => {
    // One that is missing closes no other company.
    const { components, ...one } = company ?? {};
    const named = Array.isArray(components) ? Object.fromEntries(components.map((one) => [one.code ?? one.id, one])) : components;
    return { ...one, components: named };
  });
}
/** What somebody may do may be listed, too, each with its code. */
type SentEntitlements = Omit<CompanyEntitlements, 'components'> & {
  components?: CompanyEntitlements['components'] | (Partial<ComponentPermissions> & { id?: string; code?: string })[];
};

/** Member names of `ComponentPermissions`, for callers that speak of them as constants. */
export const SecurityGuidConstants = { VISIBLE: 'visible', MASKED: 'masked', PARTIALMASK: 'partialMask' } as const;

const closed: ComponentPermissions = { visible: false, enabled: false, enableFull: false, masked: true, partialMask: true };

function arrival() {
  const coming = promiseWithResolvers();
  // Nobody may be waiting when it fails.
  coming.promise.catch(() => undefined);
  return coming;
}

/**
 * What the user may see and change, component by component. Closed until the entitlements are there, after they failed,
 * and for every company and code that they do not name: screens with figures wait for `waitForEntitlements`.
 */
export class ClientEntitlementsService {
  static readonly registeredName = 'ClientEntitlementsService';
  /** Whoever reads them in a view or a reaction follows them. */
  private entitlements: Entitlements = {};
  private arrival = arrival();
  private hasFailed = false;
  /** Asks the service, and hands what it answers over to the members below. */
  source: (() => unknown) | undefined = undefined;

  constructor() {
    makeObservable<this, 'entitlements'>(this, { entitlements: observableRef });
  }

  waitForEntitlements(): Promise<void> {
    return this.arrival.promise;
  }

  /** The same for whoever can try again: after a failure they are asked for once more. */
  askForEntitlements(): Promise<void> {
    if (this.hasFailed && this.source) {
      this.hasFailed = false;
      this.arrival = arrival();
      this.source();
    }
    return this.arrival.promise;
  }

  setComponentPermissions(data: unknown): void {
    const entitlements = entitlementsIn(data);
    this.entitlements = entitlements;
    this.arrival.resolve();
  }

  setEntitlementsFailed(error: unknown): void {
    this.hasFailed = true;
    this.arrival.reject(error);
  }

  getFormSecurity(caid: string): FormSecurity {
    const company = () => (Object.hasOwn(this.entitlements, caid) ? this.entitlements[caid] : undefined);
    const one = (code: string): ComponentPermissions => {
      const components = company()?.components ?? {};
      if (!Object.hasOwn(components, code)) return closed;
      return mapValues(closed, (_, name) => `${components[code]![name]}` === 'true');
    };
    const getCompPerms = (codes: string | readonly string[]) => {
      const all = codes.length > 0 ? [codes].flat().map(one) : [closed];
      const every = (name: keyof ComponentPermissions) => all.every((permissions) => permissions[name]);
      const some = (name: keyof ComponentPermissions) => all.some((permissions) => permissions[name]);
      return {
        visible: every('visible'),
        enabled: every('enabled'),
        enableFull: every('enableFull'),
        masked: some('masked'),
        partialMask: some('partialMask'),
      };
    };
    return {
      getCompPerms,
      getComponentPermissions: async (code) => {
        await this.arrival.promise;
        return getCompPerms(code);
      },
      getAccessGroupInfo: () => ({ hasAccessGroups: company()?.hasAccessGroups ?? true }),
    };
  }
}
