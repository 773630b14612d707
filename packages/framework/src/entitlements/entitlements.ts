import { promiseWithResolvers } from '@vandrel/core/promise-with-resolvers';
import { isPlainObject, mapValues } from 'es-toolkit';
import { makeObservable, observableRef } from 'mobx';
import { recordsOf } from '../answer-content/answer-content';
import { DataError } from '../errors/errors';

/** What the user may do in an area, such as the pay rates of a company. */
export interface ComponentPermissions {
  visible: boolean;
  /** The user may use or change the area. */
  enabled: boolean;
  /** The user has full access. This also counts if `enabled` isn't set. */
  enableFull: boolean;
  /** Amounts and numbers are hidden. */
  masked: boolean;
  /** A part of them is shown, such as the last four digits of an account number. */
  partialMask: boolean;
}

export interface FormSecurity {
  /**
   * Returns the permissions for a component. For several codes, returns the strictest permissions
   * of all. `flag` has no effect.
   */
  getCompPerms(codes: string | readonly string[], flag?: boolean): ComponentPermissions;
  getComponentPermissions(code: string): Promise<ComponentPermissions>;
  getAccessGroupInfo(): { hasAccessGroups: boolean };
}

interface CompanyEntitlements {
  components?: Record<string, Partial<ComponentPermissions>>;
  hasAccessGroups?: boolean;
}
/** The response of the service, by the `caid` of the company. */
export type Entitlements = Record<string, CompanyEntitlements>;

/**
 * Reads the response of the service. Some services send a list of companies, each with its `caid`.
 * An unknown format throws: otherwise everything would be hidden, and nobody would know why.
 */
function entitlementsIn(data: unknown): Entitlements {
  const records = recordsOf<Entitlements | (CompanyEntitlements & { caid: string })>(data);
  const isCompanyList = records.every((one) => typeof one['caid'] === 'string');
  const byCaid = isCompanyList
    ? Object.fromEntries(records.map((company) => [company['caid'], company]))
    : records[0]!;
  const companies = Object.values(byCaid);
  const isKnownFormat = (company: unknown) =>
    isPlainObject(company) && ('components' in company || 'hasAccessGroups' in company);
  if (!data || (companies.length > 0 && !companies.some(isKnownFormat)))
    throw new DataError('The entitlements could not be read.');
  return mapValues(byCaid as Record<string, SentEntitlements | null>, (company) => {
    // A company without data must not hide the components of other companies.
    const { components, ...others } = company ?? {};
    const componentsByCode = Array.isArray(components)
      ? Object.fromEntries(
          components.map((component) => [component.code ?? component.id, component]),
        )
      : components;
    return { ...others, components: componentsByCode };
  });
}
/** Some services send the components as a list, each with its code. */
type SentEntitlements = Omit<CompanyEntitlements, 'components'> & {
  components?:
    | CompanyEntitlements['components']
    | (Partial<ComponentPermissions> & { id?: string; code?: string })[];
};

/** The names of members of `ComponentPermissions`, as constants. */
export const SecurityGuidConstants = {
  VISIBLE: 'visible',
  MASKED: 'masked',
  PARTIALMASK: 'partialMask',
} as const;

const closed: ComponentPermissions = {
  visible: false,
  enabled: false,
  enableFull: false,
  masked: true,
  partialMask: true,
};

function newArrival() {
  const arrival = promiseWithResolvers();
  // Prevents an unhandled rejection if nothing waits for the entitlements.
  arrival.promise.catch(() => undefined);
  return arrival;
}

/**
 * What the user may see and change, by component. Everything is hidden until the entitlements are
 * loaded, and if loading fails. Companies and codes that the response doesn't contain stay hidden.
 * So screens with amounts wait for `waitForEntitlements`.
 */
export class ClientEntitlementsService {
  static readonly registeredName = 'ClientEntitlementsService';
  /** Observable: views and reactions that read it are updated when it changes. */
  private entitlements: Entitlements = {};
  private arrival = newArrival();
  private hasFailed = false;
  /** Loads the entitlements, and passes the result to the methods below. */
  source: (() => unknown) | undefined = undefined;

  constructor() {
    makeObservable<this, 'entitlements'>(this, { entitlements: observableRef });
  }

  waitForEntitlements(): Promise<void> {
    return this.arrival.promise;
  }

  /**
   * Like `waitForEntitlements`, but loads the entitlements again if that has failed before. Use it
   * where the user can retry.
   */
  askForEntitlements(): Promise<void> {
    if (this.hasFailed && this.source) {
      this.hasFailed = false;
      this.arrival = newArrival();
      this.source();
    }
    return this.arrival.promise;
  }

  setComponentPermissions(data: unknown): void {
    this.entitlements = entitlementsIn(data);
    this.arrival.resolve();
  }

  setEntitlementsFailed(error: unknown): void {
    this.hasFailed = true;
    this.arrival.reject(error);
  }

  getFormSecurity(caid: string): FormSecurity {
    const company = () =>
      Object.hasOwn(this.entitlements, caid) ? this.entitlements[caid] : undefined;
    const permissionsFor = (code: string): ComponentPermissions => {
      const components = company()?.components ?? {};
      if (!Object.hasOwn(components, code)) return closed;
      return mapValues(closed, (_, name) => `${components[code]![name]}` === 'true');
    };
    const getCompPerms = (codes: string | readonly string[]) => {
      const all = codes.length > 0 ? [codes].flat().map(permissionsFor) : [closed];
      const every = (name: keyof ComponentPermissions) =>
        all.every((permissions) => permissions[name]);
      const some = (name: keyof ComponentPermissions) =>
        all.some((permissions) => permissions[name]);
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
