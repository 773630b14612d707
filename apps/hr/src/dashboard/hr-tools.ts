import { ApplicationConstants } from '@vandrel/framework/application-constants';
import { type ClientSelectionItem, isAppAvailable } from '@vandrel/framework/global-state';
import { openOutside } from '@vandrel/framework/open-outside';
import { isStaff } from '@vandrel/framework/runtime-config';
import { openAppWithTrail } from '@vandrel/framework/way-back';
import { mayCheckRightToWork } from '@vandrel/people/right-to-work';
import { areAnalyticsReady } from '@vandrel/reporting/client';
import { analyticsProducts } from '@vandrel/reporting/codes';
import { canOpenAnalytics, openReports } from '@vandrel/reporting/open-report';
import { cardAnalytics, cardTimings } from '../analytics/card-analytics';
import {
  learningAddress,
  maySwitchToClassic,
  needsTaxCreditSignature,
} from '../data/checks-service';
import { partnerApplications } from '../data/partner-codes';
import { hasProduct } from '../data/products';
import { siteOf } from '../data/sites';
import { loadIssuesSummary } from '../partners/partners-service';
import type { Key as PartnerKey } from '../partners/texts/en';
import type { Key } from '../texts/en';

export interface HrTool {
  title: Key | PartnerKey;
  text: Key | PartnerKey;
  icon: string;
  /** The end of the automation ID, which tests use to find the tool. */
  autoIdPart?: string;
  isOutside?: boolean;
  /** Missing if this portal has no address for the tool. */
  open?(): unknown;
}

/** A tool on another website. Without an address, its text says so, and it can't be opened. */
function outsideTool(
  address: string | undefined,
  tool: Omit<HrTool, 'open' | 'isOutside'>,
  trackOpening?: (address: string) => void,
): HrTool {
  if (!address) return { ...tool, text: 'hr.offers.noAddress' };
  return {
    ...tool,
    isOutside: true,
    open() {
      trackOpening?.(address);
      return openOutside(address);
    },
  };
}

async function analytics(company: ClientSelectionItem): Promise<HrTool | undefined> {
  const isPlus = hasProduct(company, analyticsProducts.premiumPlus);
  const hasAnalytics = isPlus || hasProduct(company, analyticsProducts.premium);
  if (!canOpenAnalytics() || !hasAnalytics) return undefined;
  const isReady = await areAnalyticsReady(company.caid).catch(() => false);
  return {
    title: isPlus ? 'hr.offers.analyticsPlus' : 'hr.offers.analytics',
    text: isReady ? 'hr.offers.analyticsText' : 'hr.offers.analyticsSoon',
    icon: 'chart-line',
    open: () =>
      openReports(
        'vandrel.app.humanresources.title' satisfies Key,
        isPlus
          ? { currentView: 'dashboard', currentTabId: 'premiumAnalyticsLanding' }
          : { currentView: 'companyInsights' },
      ),
  };
}

const handbookProduct = 'HRPP';

/** Opens another application with a link back to the HR Center. */
const openApplication = (app: string) =>
  openAppWithTrail('vandrel.app.humanresources.title', { app });
const prefix = 'vandrel.app.humanresources';

/**
 * The functions that look up the HR tools of a company, one request each. They return undefined if
 * the company doesn't have the tool.
 */
export const hrToolFinders = {
  analytics,
  async learning(company: ClientSelectionItem) {
    const address = await learningAddress(company);
    const tool = {
      title: 'hr.offers.learning',
      text: 'hr.offers.learningText',
      icon: 'quon-i-shape-starshining-01',
    } as const;
    return address ? outsideTool(address, tool) : undefined;
  },
  async taxCredits(company: ClientSelectionItem) {
    const needsSignature = await needsTaxCreditSignature(company);
    if (!needsSignature) return undefined;
    return outsideTool(siteOf('taxCredits'), {
      title: 'hr.offers.taxCredits',
      text: 'hr.offers.taxCreditsText',
      icon: 'data-money-usdollar',
    });
  },
  async formI9(company: ClientSelectionItem) {
    const mayCheck = await mayCheckRightToWork(company);
    if (!mayCheck) return undefined;
    cardAnalytics.formI9Loaded();
    const tool = {
      title: 'hr.offers.formI9',
      text: 'hr.offers.formI9Text',
      icon: 'notification-checked',
    } as const;
    return outsideTool(siteOf('formI9'), tool, cardAnalytics.openFormI9);
  },
  async handbook(company: ClientSelectionItem) {
    const tool = {
      title: 'hr.offers.handbook',
      text: 'hr.offers.handbookText',
      icon: 'document-note',
    } as const;
    return hasProduct(company, handbookProduct)
      ? outsideTool(siteOf('handbook'), tool, cardAnalytics.openHandbook)
      : undefined;
  },
  async compliance() {
    const app = ApplicationConstants.COMPLIANCE_APP_CODE;
    if (!isAppAvailable(app)) return undefined;
    return {
      title: `${prefix}.components.compliance.complianceAssistanceTileCard.title`,
      text: `${prefix}.components.compliance.complianceAssistanceTileCard.viewLink`,
      autoIdPart: 'card',
      icon: 'chart-line',
      open() {
        cardAnalytics.openCompliance();
        return openApplication(app);
      },
    };
  },
  async issues(company: ClientSelectionItem) {
    const app = isStaff() ? partnerApplications.connectInternal : partnerApplications.connect;
    const summary = isAppAvailable(app) ? await loadIssuesSummary(company) : undefined;
    if (!summary) return undefined;
    cardTimings.endOffers();
    const step = summary.isSetUp ? 'openIssues' : 'setup';
    return {
      title: `${prefix}.connect.company.launchCard.label`,
      text: `${prefix}.connect.company.launchCard.button.${step}`,
      autoIdPart: `oneButton.${step}`,
      icon: 'document-note',
      open: () => openApplication(app),
    };
  },
} satisfies Record<string, (company: ClientSelectionItem) => Promise<HrTool | undefined>>;

/** The address of the classic HR pages. Undefined if the company can't switch back to them. */
export async function classicPagesAddress(
  company: ClientSelectionItem,
): Promise<string | undefined> {
  const maySwitch = await maySwitchToClassic(company);
  return maySwitch ? siteOf('classic') : undefined;
}
