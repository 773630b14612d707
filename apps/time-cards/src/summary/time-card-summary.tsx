import { type Day, dayOf } from '@vandrel/core/day';
import { GlobalStateService, workingCompany } from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import { quon } from '@vandrel/quon/quon';
import { withLazyloadBoundary } from '@vandrel/quon/view/lazyload-boundary';
import { timeAccount } from '@vandrel/time/account';
import { dayIn } from '@vandrel/time/clock';
import { customFilters } from '@vandrel/time/filters';
import type { PeriodSelection, ShownPeriod } from '@vandrel/time/period-navigator';
import type { AccessTemplate, TimePreference } from '@vandrel/time/records';
import { rightsIn } from '@vandrel/time/rights';
import { PeriodInsights } from './period-insights';
import { Summary } from './summary';
import type { OpenDrawer, SummaryHost } from './summary-controller';
import { filtersFrom, type StageFilters } from './summary-filters';

type HostDate = string | Date;

/** What the host passes. Loading again draws the component anew. */
export interface TimeCardSummaryLoadArgs {
  caid?: string;
  ssoCAID?: string;
  /**
   * True to show all time cards. A host with its own list gets only the insights, once it has set
   * the days.
   */
  hasComponentSummaryFeature?: boolean;
  featureAccessTemplate?: AccessTemplate;
  preferenceData?: TimePreference;
  hasTimeOffRequestViewAccess?: boolean;
  /** The first period. Defaults to the current pay period. */
  dateRange?: { StartDate: HostDate; EndDate: HostDate };
  dateNavMode?: PeriodSelection;
  appliedFilters?: StageFilters;
  /** The days of a host with its own list, and the time when it last loaded them. */
  fromDate?: HostDate;
  toDate?: HostDate;
  insightsRefreshRequestDate?: HostDate;
  drawerManagerOpenDrawer?: OpenDrawer;
  /** Shows a button that leads back to the host's classic time cards. */
  showClassicToggle?: boolean;
  classicToggleLabel?: string;
  classicToggleTestId?: string;
  onClassicToggleClick?: () => unknown;
}

/**
 * The key in the session storage for the filters that a time card passes back. They are used once.
 */
export const keptSummaryStateKey = 'admin_timecard_summary_applied_filters';
type KeptState = Pick<
  TimeCardSummaryLoadArgs,
  'hasComponentSummaryFeature' | 'appliedFilters' | 'preferenceData' | 'dateRange' | 'dateNavMode'
> & {
  /** Defaults to the company that the user returns to. */
  caid?: string;
};

async function takeKeptState(company: string): Promise<KeptState | undefined> {
  const { get, set } = quon.stores.sessionStore;
  try {
    const stored = await get(keptSummaryStateKey);
    const kept: KeptState = JSON.parse(stored ?? '');
    const isOfCompany = (kept.caid ?? company) === company;
    if (!kept.hasComponentSummaryFeature || !isOfCompany) return undefined;
    await set(keptSummaryStateKey, '');
    return kept;
  } catch {
    // The stored value can't be read.
    return undefined;
  }
}

function dayFrom(date: HostDate | undefined): Day | undefined {
  if (date === undefined || Number.isNaN(new Date(date).getTime())) return undefined;
  return typeof date === 'string' ? dayIn(date) : dayOf(date);
}
function periodOf(
  firstDate: HostDate | undefined,
  lastDate: HostDate | undefined,
  selection: PeriodSelection,
): ShownPeriod | undefined {
  const from = dayFrom(firstDate);
  const to = dayFrom(lastDate);
  return from && to ? { from, to, selection } : undefined;
}

/** The company that the host has set. The selected company may already be changing. */
function companyOf({ ssoCAID }: TimeCardSummaryLoadArgs) {
  const states = inject(GlobalStateService);
  const comingCompany = workingCompany(states.getComingState());
  const currentCompany = workingCompany(states.getState());
  const companies = [comingCompany, currentCompany];
  return companies.find((one) => one?.caid === ssoCAID) ?? comingCompany;
}

/** Some hosts only pass the name of a saved filter, so its id is looked up. */
async function withFilterId(
  filters: StageFilters,
  company: SummaryHost['company'],
): Promise<StageFilters> {
  const { customFilterName: name, customFilterId: id } = filters;
  if (!name || id || !company) return filters;
  const allFilters = await customFilters(company);
  const savedFilter = allFilters.find((one) => one.name === name);
  return { ...filters, customFilterId: savedFilter && Number(savedFilter.id) };
}

const toggleFrom = ({
  classicToggleLabel = '',
  classicToggleTestId = '',
  onClassicToggleClick: onClick,
}: TimeCardSummaryLoadArgs) => ({
  text: classicToggleLabel,
  testId: classicToggleTestId,
  onClick: () => void (typeof onClick === 'function' && onClick()),
});

interface SummaryProps {
  host?: SummaryHost;
  /** If set, only the insights for these days are shown. */
  insightsPeriod?: ShownPeriod;
}

async function loadProps(
  hostArgs: TimeCardSummaryLoadArgs = {},
  { isClassic = false } = {},
): Promise<SummaryProps> {
  const company = companyOf(hostArgs);
  const account = timeAccount(company);
  const isSetByHost = hostArgs.hasComponentSummaryFeature || hostArgs.preferenceData;
  const keptState = isSetByHost ? undefined : await takeKeptState(account.caid);
  const args = { ...hostArgs, ...keptState };
  const { hasComponentSummaryFeature: showsAllCards } = args;
  const { dateRange, dateNavMode, fromDate, toDate, appliedFilters } = args;
  const insightsPeriod =
    args.insightsRefreshRequestDate && dateNavMode
      ? periodOf(fromDate, toDate, dateNavMode)
      : undefined;
  if (!showsAllCards && !(insightsPeriod && args.preferenceData)) return {};
  const [access, preference, features] = await Promise.all([
    args.featureAccessTemplate ?? account.access(),
    args.preferenceData ?? account.preference(),
    account.features(),
  ]);
  const { section } = rightsIn(access);
  const host: SummaryHost = {
    isClassic,
    company,
    account,
    preference,
    access,
    rights: { timeCards: section('TIMECARD').view, adjustments: section('PAY_ADJUSTMENTS').view },
    hasNewerCard: features.has('ADMINUNIFICATIONTIMECARDDETAILEDIT'),
    hasDetails: features.has('ADMINUNIFICATIONADVHUBEEDETAILS'),
    canSeeTimeOff: args.hasTimeOffRequestViewAccess ?? section('TIMEOFF_REQUEST').view,
    selection: dateNavMode ?? 'PayPeriod',
    period: periodOf(dateRange?.StartDate, dateRange?.EndDate, dateNavMode ?? 'CustomDates'),
    filters: appliedFilters && filtersFrom(await withFilterId(appliedFilters, company)),
    ...(args.showClassicToggle && { classicToggle: toggleFrom(args) }),
    openDrawer: args.drawerManagerOpenDrawer,
  };
  return showsAllCards ? { host } : { host, insightsPeriod };
}

function View({ host, insightsPeriod }: SummaryProps) {
  if (!host) return null;
  if (insightsPeriod) return <PeriodInsights host={host} period={insightsPeriod} />;
  return <Summary host={host} />;
}

/** All time cards of a period. Time administration shows them as a tab. */
export const TimeCardSummary = withLazyloadBoundary(View, {
  mapLoadToProps: (hostArgs?: TimeCardSummaryLoadArgs) => loadProps(hostArgs),
});
/** The same component for companies without the newer summary. */
export const AdminTimeCardSummary = withLazyloadBoundary(View, {
  mapLoadToProps: (hostArgs?: TimeCardSummaryLoadArgs) => loadProps(hostArgs, { isClassic: true }),
});
