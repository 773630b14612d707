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

/**
 * What the user may see and change, component by component. Closed until the entitlements are there, after they failed,
 * and for every company and code that they do not name: screens with figures wait for `waitForEntitlements`.
 */
export class ClientEntitlementsService {
  static readonly registeredName = 'ClientEntitlementsService';
  private entitlements: Entitlements = {};
  private arrive!: () => void;
  private fail!: (error: unknown) => void;
  private readonly arrival = new Promise<void>((resolve, reject) => {
    this.arrive = resolve;
    this.fail = reject;
  });

  constructor() {
    // Nobody may be waiting when it fails.
    this.arrival.catch(() => undefined);
  }

  waitForEntitlements(): Promise<void> {
    return this.arrival;
  }

  setComponentPermissions(data: unknown): void {
    if (typeof data !== 'object' || data === null) throw new DataError('The entitlements could not be read.');
    this.entitlements = data as Entitlements;
    this.arrive();
  }

  setEntitlementsFailed(error: unknown): void {
    this.fail(error);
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
        await this.arrival;
        return getCompPerms(code);
      },
      getAccessGroupInfo: () => ({ hasAccessGroups: company()?.hasAccessGroups ?? true }),
    };
  }
}
