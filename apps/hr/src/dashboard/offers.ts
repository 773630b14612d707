import { ApplicationConstants } from '@vandrel/framework/application-constants';
import { type ClientSelectionItem, isOffered } from '@vandrel/framework/global-state';
import { openOutside } from '@vandrel/framework/open-outside';
import { isStaff } from '@vandrel/framework/runtime-config';
import { openFrom } from '@vandrel/framework/way-back';
import { mayCheckRightToWork } from '@vandrel/people/right-to-work';
import { areAnalyticsReady } from '@vandrel/reporting/client';
import { analyticsProducts } from '@vandrel/reporting/codes';
import { canOpenAnalytics, openReports } from '@vandrel/reporting/open-report';
import { cardReports, cardTimings } from '../analytics/card-reports';
import { learningAddress, maySwitchToClassic, mustSignForTaxCredits } from '../data/checks-service';
import { partnerApplications } from '../data/partner-codes';
import { hasProduct } from '../data/products';
import { siteOf } from '../data/sites';
import { issuesStanding } from '../partners/partners-service';
import type { Key as PartnerKey } from '../partners/texts/en';
import type { Key } from '../texts/en';

export interface Offer {
  title: Key | PartnerKey;
  text: Key | PartnerKey;
  icon: string;
  /** For tests and automation: what of it leads there. */
  part?: string;
  /** It leads to another site. */
  isOutside?: boolean;
  /** Left out where this portal has no address for it. */
  open?(): unknown;
}

const outside = (address: string | undefined, offer: Omit<Offer, 'open' | 'isOutside'>, report?: (address: string) => void): Offer =>
  address
    ? {
        ...offer,
        isOutside: true,
        open() {
          report?.(address);
          return openOutside(address);
        },
      }
    : { ...offer, text: 'hr.offers.noAddress' };

async function analytics(company: ClientSelectionItem): Promise<Offer | undefined> {
  const isPlus = hasProduct(company, analyticsProducts.premiumPlus);
  if (!canOpenAnalytics() || !(isPlus || hasProduct(company, analyticsProducts.premium))) return undefined;
  const isReady = await areAnalyticsReady(company.caid).catch(() => false);
  return {
    title: isPlus ? 'hr.offers.analyticsPlus' : 'hr.offers.analytics',
    text: isReady ? 'hr.offers.analyticsText' : 'hr.offers.analyticsSoon',
    icon: 'chart-line',
    open: () =>
      openReports(
        'vandrel.app.humanresources.title' satisfies Key,
        isPlus ? { currentView: 'dashboard', currentTabId: 'premiumAnalyticsLanding' } : { currentView: 'companyInsights' },
      ),
  };
}

/** The product that brings a company its own handbook. */
const handbooks = 'HRPP';

/** An application beside this one, from which the way leads back. */
const openApplication = (app: string) => openFrom('vandrel.app.humanresources.title', { app });
const card = 'vandrel.app.humanresources';

/** What else a company may use, each found out by itself: nothing where it has not got it. */
export const offers = {
  analytics,
  async learning(company: ClientSelectionItem) {
    const address = await learningAddress(company);
    const offer = { title: 'hr.offers.learning', text: 'hr.offers.learningText', icon: 'quon-i-shape-starshining-01' } as const;
    return address ? outside(address, offer) : undefined;
  },
  taxCredits: async (company) =>
    (await mustSignForTaxCredits(company))
      ? outside(siteOf('taxCredits'), { title: 'hr.offers.taxCredits', text: 'hr.offers.taxCreditsText', icon: 'data-money-usdollar' })
      : undefined,
  async formI9(company: ClientSelectionItem) {
    if (!(await mayCheckRightToWork(company))) return undefined;
    cardReports.formI9Loaded();
    const offer = { title: 'hr.offers.formI9', text: 'hr.offers.formI9Text', icon: 'notification-checked' } as const;
    return outside(siteOf('formI9'), offer, cardReports.openFormI9);
  },
  async handbook(company: ClientSelectionItem) {
    const offer = { title: 'hr.offers.handbook', text: 'hr.offers.handbookText', icon: 'document-note' } as const;
    return hasProduct(company, handbooks) ? outside(siteOf('handbook'), offer, cardReports.openHandbook) : undefined;
  },
  async compliance() {
    const app = ApplicationConstants.COMPLIANCE_APP_CODE;
    if (!isOffered(app)) return undefined;
    return {
      title: `${card}.components.compliance.complianceAssistanceTileCard.title`,
      text: `${card}.components.compliance.complianceAssistanceTileCard.viewLink`,
      part: 'card',
      icon: 'chart-line',
      open() {
        cardReports.openCompliance();
        return openApplication(app);
      },
    };
  },
  async issues(company: ClientSelectionItem) {
    const app = isStaff() ? partnerApplications.connectInternal : partnerApplications.connect;
    const found = isOffered(app) ? await issuesStanding(company) : undefined;
    if (!found) return undefined;
    cardTimings.endOffers();
    const step = found.isSetUp ? 'openIssues' : 'setup';
    return {
      title: `${card}.connect.company.launchCard.label`,
      text: `${card}.connect.company.launchCard.button.${step}`,
      part: `oneButton.${step}`,
      icon: 'document-note',
      open: () => openApplication(app),
    };
  },
} satisfies Record<string, (company: ClientSelectionItem) => Promise<Offer | undefined>>;

/** The way back to the older pages. */
export const classicPages = async (company: ClientSelectionItem): Promise<string | undefined> =>
  (await maySwitchToClassic(company)) ? siteOf('classic') : undefined;
