import { type Routes, refuse, type SandboxRequest } from '@vandrel/sandbox/area';
import type { Company } from '@vandrel/sandbox/world';
import { addDays } from 'date-fns';
import type { Outlet, RecommendedActivity } from '../src/recommendations/records';

declare module '@vandrel/sandbox/world' {
  interface Books {
    /** The recommendations that each user was shown last, by their place on the dashboard. */
    'payroll-health': Map<string, Record<string, string[]>>;
  }
}

/** Something that a company should do. */
interface Recommendation {
  activity: string;
  /** Names of the employees whom the recommendation is about. */
  employeeNames?: readonly string[];
  app: string;
  context?: object;
}

/** Returns the names of the employees with these ids. */
function namesOf(company: Company, weids: readonly (string | undefined)[]): string[] {
  const people = weids.flatMap(
    (weid) => company.people.find((person) => person.weid === weid) ?? [],
  );
  return people.map(({ firstName, lastName }) => `${firstName} ${lastName}`);
}

/** Issues of the next payroll. Only companies in the insights beta get them. */
function issuesOfNextPayroll({ company, world, parameters }: SandboxRequest): Recommendation[] {
  if (parameters['cltPayrollInsightsBetaEligible'] !== 'true') return [];
  const { health, payPeriods } = world.book('payroll', company);
  // The invoice that holds a submitted payroll is paid from that payroll's card, so it isn't
  // recommended here.
  const isHeld = payPeriods.some(({ payPeriodStatusType: { id } }) => id === 'SUBMITTED');
  const insights = health.insights().filter(({ type }) => !(isHeld && type === 'UNPAID_INVOICE'));
  const kinds = [
    { type: 'UNPAID_INVOICE', activity: 'UNPAID_INVOICE', app: 'MakeAPaymentApp' },
    {
      type: 'MISSING_PAY_RATE',
      activity: 'MISSING_PAY_RATE',
      app: 'MissingPayrateRemediationApp',
    },
    {
      type: 'DIRECT_DEPOSIT_APPROVAL',
      activity: 'BANK_CHANGES',
      app: 'OutstandingApprovalsRemediationApp',
    },
  ] as const;
  return kinds.flatMap(({ type, activity, app }) => {
    const found = insights.filter((insight) => insight.type === type);
    if (found.length === 0) return [];
    const weids = found.map(({ weid }) => weid);
    const employeeNames = namesOf(company, weids);
    return [{ activity, employeeNames, app, context: { isFromIntelligentDashboardView: true } }];
  });
}

/** Recommends to run a payroll that has to be submitted within two days. */
function duePayroll({ company, world }: SandboxRequest): Recommendation[] {
  const openPayPeriod = world
    .book('payroll', company)
    .payPeriods.find(({ payPeriodStatusType: { id } }) => id === 'INITIAL' || id === 'ENTRY');
  if (!openPayPeriod || new Date(openPayPeriod.submitDateTime) > addDays(world.now(), 2)) return [];
  const payPeriod = { payPeriodId: openPayPeriod.primaryId.entityKey };
  return [
    {
      activity: 'RUN_PAYROLL',
      app: 'PAYROLL_HTML',
      context: { destination: 'Start Payroll', payPeriod },
    },
  ];
}

/**
 * Recommends to add missing social security numbers. Only users with access to the tax center get
 * this, as they add them there.
 */
function missingSocialSecurityNumbers({ company, user, world }: SandboxRequest): Recommendation[] {
  if (!world.book('company', company).maySee(user, 'taxCenter')) return [];
  const { toRemind } = world.book('taxes', company).workers;
  const weids = toRemind.map(({ weid }) => weid);
  const employeeNames = namesOf(company, weids);
  if (employeeNames.length === 0) return [];
  return [{ activity: 'MISSING_SSN', employeeNames, app: 'TaxCenterMissingSSNApp' }];
}

const activityOf = (
  { activity, employeeNames = [], app, context }: Recommendation,
  order: number,
): RecommendedActivity => ({
  activity,
  order,
  metadata: {
    deeplinkcontexts: [
      {
        type: 'Primary',
        ctaType: 'Internal',
        context: [
          {
            type: 'Primary',
            name: 'APPLICATION',
            id: app,
            ...(context && { context: JSON.stringify(context) }),
          },
        ],
      },
    ],
    localizedMessageParams: [employeeNames.length, ...employeeNames.slice(0, 1)],
  },
});

/**
 * The most urgent recommendation gets a card, the others a button. Running payroll is only a
 * button, as the dashboard shows the payroll anyway.
 */
function recommended(request: SandboxRequest): { outlets: Outlet[] } {
  const { company, user, world } = request;
  const runsPayroll = company.products.includes('PAYROLL');
  const availableApps = new Set(world.applicationsOf(user).map(({ id }) => id));
  // Staff also see what only the company can do.
  const isOffered = ({ app }: Recommendation) => user.kind === 'staff' || availableApps.has(app);
  const issues = runsPayroll ? issuesOfNextPayroll(request) : [];
  const [first, ...others] = [...issues, ...missingSocialSecurityNumbers(request)].filter(
    isOffered,
  );
  const due = runsPayroll ? duePayroll(request).filter(isOffered) : [];
  return {
    outlets: [
      { outlet: 'DynamicPersonalizations', contents: first ? [activityOf(first, 0)] : [] },
      { outlet: 'QuickActions', contents: [...due, ...others].map(activityOf) },
    ],
  };
}

/** Recommends what a company should do next, based on what its sample data lacks. */
export const recommendationRoutes: Routes<'payroll-health'> = {
  'GET /dorezavur-ado/recommended-activities/:caid': (request) =>
    request.user.kind === 'staff' ? refuse(403) : recommended(request),
  'GET /dorezavur-ado/internal/recommended-activities/:caid': (request) =>
    request.user.kind === 'staff' ? recommended(request) : refuse(403),
  'POST /dorezavur-ado/displayed-activities/:caid': ({ book, user, body }) =>
    void book.set(user.guid, body),
};
