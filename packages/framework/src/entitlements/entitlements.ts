import { makeObservable, observableRef, runInAction } from 'mobx';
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

/** What the service answers, by company. */
export type Entitlements = Record<string, { components?: Record<string, Partial<ComponentPermissions>>; hasAccessGroups?: boolean }>;

/** Member names of `ComponentPermissions`, for callers that speak of them as constants. */
export const SecurityGuidConstants = { VISIBLE: 'visible', MASKED: 'masked', PARTIALMASK: 'partialMask' } as const;

const closed: ComponentPermissions = { visible: false, enabled: false, enableFull: false, masked: true, partialMask: true };

class Arrival {
  hasFailed = false;
  resolve!: () => void;
  private fail!: (error: unknown) => void;
  readonly promise = new Promise<void>((resolve, reject) => {
    this.resolve = resolve;
    this.fail = reject;
  });

  constructor() {
    // Nobody may be waiting when it fails.
    this.promise.catch(() => undefined);
  }

  reject(error: unknown) {
    this.hasFailed = true;
    this.fail(error);
  }
}

/**
 * What the user may see and change, component by component. Closed until the entitlements are there, after they failed,
 * and for every company and code that they do not name: screens with figures wait for `waitForEntitlements`.
 */
export class ClientEntitlementsService {
  static readonly registeredName = 'ClientEntitlementsService';
  /** Whoever reads them in a view or a reaction follows them. */
  private entitlements: Entitlements = {};
  private arrival = new Arrival();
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
    if (this.arrival.hasFailed && this.source) {
      this.arrival = new Arrival();
      this.source();
    }
    return this.arrival.promise;
  }

  setComponentPermissions(data: unknown): void {
    if (typeof data !== 'object' || data === null) throw new DataError('The entitlements could not be read.');
    runInAction(() => {
      this.entitlements = data as Entitlements;
    });
    this.arrival.resolve();
  }

  setEntitlementsFailed(error: unknown): void {
    this.arrival.reject(error);
  }

  getFormSecurity(caid: string): FormSecurity {
    const company = () => (Object.hasOwn(this.entitlements, caid) ? this.entitlements[caid] : undefined);
    const one = (code: string): ComponentPermissions => {
      const components = company()?.components ?? {};
      return Object.hasOwn(components, code) ? { ...closed, masked: false, partialMask: false, ...components[code] } : closed;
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
