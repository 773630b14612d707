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

interface Lack {
  activity: string;
  /** Names of the employees whom the recommendation is about. */
  people?: readonly string[];
  app: string;
  context?: object;
}

const nameOf = (company: Company, weid: string | undefined) => {
  const person = company.people.find((one) => one.weid === weid);
  return person ? [`${person.firstName} ${person.lastName}`] : [];
};

/** Issues of the next payroll. Only companies in the insights beta get them. */
function atPayroll({ company, world, parameters }: SandboxRequest): Lack[] {
  if (parameters['cltPayrollInsightsBetaEligible'] !== 'true') return [];
  const { health, payPeriods } = world.book('payroll', company);
  // The invoice that holds a submitted payroll is paid from that payroll's card, so it isn't
  // recommended here.
  const isHeld = payPeriods.some(({ payPeriodStatusType: { id } }) => id === 'SUBMITTED');
  const insights = health.insights().filter(({ type }) => !(isHeld && type === 'UNPAID_INVOICE'));
  const kinds = [
    ['UNPAID_INVOICE', 'UNPAID_INVOICE', 'MakeAPaymentApp'],
    ['MISSING_PAY_RATE', 'MISSING_PAY_RATE', 'MissingPayrateRemediationApp'],
    ['DIRECT_DEPOSIT_APPROVAL', 'BANK_CHANGES', 'OutstandingApprovalsRemediationApp'],
  ] as const;
  return kinds.flatMap(([type, activity, app]) => {
    const found = insights.filter((one) => one.type === type);
    const people = found.flatMap(({ weid }) => nameOf(company, weid));
    return found.length > 0
      ? [{ activity, people, app, context: { isFromIntelligentDashboardView: true } }]
      : [];
  });
}

/** Recommends to run a payroll that has to be submitted within two days. */
function duePayroll({ company, world }: SandboxRequest): Lack[] {
  const next = world
    .book('payroll', company)
    .payPeriods.find(({ payPeriodStatusType: { id } }) => id === 'INITIAL' || id === 'ENTRY');
  if (!next || new Date(next.submitDateTime) > addDays(world.now(), 2)) return [];
  const payPeriod = { payPeriodId: next.primaryId.entityKey };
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
function withoutNumbers({ company, user, world }: SandboxRequest): Lack[] {
  if (!world.book('company', company).maySee(user, 'taxCenter')) return [];
  const people = world
    .book('taxes', company)
    .workers.toRemind.flatMap(({ weid }) => nameOf(company, weid));
  return people.length > 0
    ? [{ activity: 'MISSING_SSN', people, app: 'TaxCenterMissingSSNApp' }]
    : [];
}

const activityOf = (
  { activity, people = [], app, context }: Lack,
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
    localizedMessageParams: [people.length, ...people.slice(0, 1)],
  },
});

/**
 * The most urgent recommendation gets a card, the others a button. Running payroll is only a
 * button, as the dashboard shows the payroll anyway.
 */
function recommended(asked: SandboxRequest): { outlets: Outlet[] } {
  const { company, user, world } = asked;
  const isPaid = company.products.includes('PAYROLL');
  const open = new Set(world.applicationsOf(user).map(({ id }) => id));
  // Staff also see what only the company can do.
  const isOffered = ({ app }: Lack) => user.kind === 'staff' || open.has(app);
  const [first, ...others] = [...(isPaid ? atPayroll(asked) : []), ...withoutNumbers(asked)].filter(
    isOffered,
  );
  const due = isPaid ? duePayroll(asked).filter(isOffered) : [];
  return {
    outlets: [
      { outlet: 'DynamicPersonalizations', contents: first ? [activityOf(first, 0)] : [] },
      { outlet: 'QuickActions', contents: [...due, ...others].map(activityOf) },
    ],
  };
}

/** Recommends what a company should do next, based on what its sample data lacks. */
export const recommendationRoutes: Routes<'payroll-health'> = {
  'GET /dorezavur-ado/recommended-activities/:caid': (asked) =>
    asked.user.kind === 'staff' ? refuse(403) : recommended(asked),
  'GET /dorezavur-ado/internal/recommended-activities/:caid': (asked) =>
    asked.user.kind === 'staff' ? recommended(asked) : refuse(403),
  'POST /dorezavur-ado/displayed-activities/:caid': ({ book, user, body }) =>
    void book.set(user.guid, body),
};
