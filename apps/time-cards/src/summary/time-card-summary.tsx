import { placeOf } from '@vandrel/framework/place';
import { withLazyloadBoundary } from '@vandrel/quon/view/lazyload-boundary';
import { timeAccount } from '@vandrel/time/account';
import { dayIn } from '@vandrel/time/clock';
import type { PeriodSelection } from '@vandrel/time/period-navigator';
import type { AccessTemplate, TimePreference } from '@vandrel/time/records';
import { rightsIn } from '@vandrel/time/rights';
import { ZrtSkeletalLoader } from '@vandrel/zarnet/react/skeletal-loader';
import type { ReactNode } from 'react';
import { applyStageFilters, type StageFilters } from '../filters/summary-filters';
import { Summary } from './summary';
import type { SummaryHost } from './summary-controller';

/** What its host hands over, once: another load draws it anew. */
export interface TimeCardSummaryLoadArgs {
  caid?: string;
  ssoCAID?: string;
  hasComponentSummaryFeature?: boolean;
  featureAccessTemplate?: AccessTemplate;
  preferenceData?: TimePreference;
  hasTimeOffRequestViewAccess?: boolean;
  /** Without them it begins with the present pay period. */
  dateRange?: { StartDate: string; EndDate: string };
  dateNavMode?: PeriodSelection;
  appliedFilters?: StageFilters;
}

const isDay = (text: string | undefined): text is string => text !== undefined && !Number.isNaN(Date.parse(text));

async function hostOf(given: TimeCardSummaryLoadArgs = {}): Promise<{ host: SummaryHost }> {
  const account = timeAccount(placeOf('').company);
  const [access, preference] = await Promise.all([
    given.featureAccessTemplate ?? account.access(),
    given.preferenceData ?? account.preference(),
  ]);
  const { dateRange, dateNavMode = 'CustomDates', appliedFilters } = given;
  const { section, setting } = rightsIn(access);
  const isRange = isDay(dateRange?.StartDate) && isDay(dateRange.EndDate);
  return {
    host: {
      account,
      preference,
      rights: {
        timeCards: section('TIMECARD').view,
        adjustments: section('PAY_ADJUSTMENTS').view,
        approvesTimeCards: setting('TIME_CARD_APPROVALS'),
        approvesAdjustments: section('PAY_ADJUSTMENTS').edit,
      },
      seesTimeOff: given.hasTimeOffRequestViewAccess ?? section('TIMEOFF_REQUEST').view,
      ...(isRange && { period: { from: dayIn(dateRange.StartDate), to: dayIn(dateRange.EndDate), selection: dateNavMode } }),
      ...(appliedFilters && { filters: applyStageFilters(appliedFilters) }),
    },
  };
}

const Frame = ({ children }: { children?: ReactNode }) => children;

/** The time cards of everybody in a period, which time administration shows as one of its tabs. */
export const TimeCardSummary = withLazyloadBoundary(Summary, Frame, hostOf, { BusyComponent: ZrtSkeletalLoader });
