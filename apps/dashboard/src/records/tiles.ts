/** The codes in the portal's state that belong to the engagement product. */
export const engagementCodes = {
  /**
   * Found in the `configurations` of a company. The first means that it may use the product, the
   * second that its employees may open it.
   */
  eligible: 'ENGAGE_ELIGIBLE',
  employeesEnabled: 'ENGAGE_EMPLOYEES',
  /** The `securityRoleID` of users who may set up the product. */
  setupRole: 'ENGAGE_SETUP',
  productCode: 'ENGAGE',
  /** Stands between the base address from the registry and the company's display id. */
  parameter: '?display-id=',
} as const;

export interface IntegrationStatus {
  isIntegrated?: boolean;
}
export interface DataTerms {
  caid: string;
}

/** Empty if the user approves no expenses. */
export interface ExpenseSummary {
  data?: {
    /** True if overdue approvals are highlighted. */
    delinquentApproverEnabled?: boolean;
    /**
     * How many overdue reports wait for the user. `awaitingMyApproval` counts all reports that
     * wait.
     */
    delinquentForApproval?: number;
    awaitingMyApproval?: number;
  };
  linkMap?: { awaiting_my_approval?: { href: string } };
}

export interface MarketingFeed {
  items?: MarketingItem[];
}
export interface MarketingItem
  extends Partial<Record<'en' | 'es', { title?: string; text?: string }>> {
  link?: string;
}

/** The path in the registry that leads to the AllyDesk program. */
export const allyDeskSiteId = 'vandrel.allyDesk';

export interface Feedback {
  name: string;
  email: string;
  message: string;
  custom: { 'user name'?: string; 'client number'?: string; location?: string };
}
