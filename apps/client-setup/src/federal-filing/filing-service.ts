import type { Day } from '@vandrel/core/day';
import {
  done,
  idsAsStrings,
  optionalRecord,
  rows,
  textsInUserLanguage,
} from '@vandrel/framework/answers';
import { get, put, restService } from '@vandrel/framework/rest-service';

/** How a client files its federal taxes and from when on, as the service stores it. */
export interface FederalFiling {
  seasonalER?: boolean;
  /** "ALL" for companies that file Form 943. */
  agriculturalEmployees?: 'ALL' | 'NONE';
  taxYearW2And1099?: number;
  otherTaxInfo?: string;
  needsToFile940?: boolean;
  fileYear940?: number;
  depositMonth940?: number;
  depositYear940?: number;
  needsToFile941?: boolean;
  fileYear941?: number;
  fileQuarter941?: Quarter;
  depositMonth941?: number;
  depositYear941?: number;
  needsToFile943?: boolean;
  fileYear943?: number;
  depositMonth943?: number;
  depositYear943?: number;
  needsToFile944?: boolean;
  fileYear944?: number;
  depositYear944?: number;
}
export type Quarter = 'Q1' | 'Q2' | 'Q3' | 'Q4';

export interface ExemptReason {
  exemptReasonId: string;
  exemptReasonName: string;
}

const company = '/copl/onboarding-clients/:caid';

/**
 * The service for the answers about federal taxes. The stored exemption is part of the company's
 * tax settings, not of this service.
 */
export const filingService = restService(
  ['quon.onboarding.remote.url', '/onboarding-rem'],
  {
    filing: optionalRecord(get<FederalFiling>()(`${company}/federal-filing`)),
    saveFiling: done(
      put<unknown, FederalFiling>()(`${company}/federal-filing`, { changesClient: true }),
    ),
    exemptReasons: rows(get<ExemptReason>()(`${company}/futa-exemption/reasons`)),
    saveExemption: done(
      put<unknown, { isExempt: boolean; reason?: ExemptReason }>()(`${company}/futa-exemption`, {
        changesClient: true,
      }),
    ),
    /** The first payday of the pay schedule. Undefined if there is no schedule yet. */
    firstCheckDate: optionalRecord(get<Day>()(`${company}/first-check-date`), 'firstCheckDate'),
  },
  { ...textsInUserLanguage, ...idsAsStrings },
);
