/** What the engagement product is told by, in the state of the portal. */
export const engagementCodes = {
  /** Among the `configurations` of a company: it may have the product; its employees may open it, too. */
  eligible: 'ENGAGE_ELIGIBLE',
  employeesEnabled: 'ENGAGE_EMPLOYEES',
  /** A `securityRoleID` of whoever may set it up. */
  setupRole: 'ENGAGE_SETUP',
  productCode: 'ENGAGE',
  /** Stands between the base addresses of the registry and the display id of the company. */
  parameter: '?display-id=',
} as const;

export interface IntegrationStatus {
  isIntegrated?: boolean;
}
export interface DataTerms {
  caid: string;
}

/** Empty for whoever approves no expenses. */
export interface ExpenseSummary {
  data?: {
    /** Overdue approvals are flagged. */
    delinquentApproverEnabled?: boolean;
    /** How many overdue reports wait for the user; and how many at all. */
    delinquentForApproval?: number;
    awaitingMyApproval?: number;
  };
  linkMap?: { awaiting_my_approval?: { href: string } };
}

export interface MarketingFeed {
  items?: MarketingItem[];
}
export interface MarketingItem extends Partial<Record<'en' | 'es', { title?: string; text?: string }>> {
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
