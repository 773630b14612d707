import { ApplicationConstants } from '@vandrel/framework/application-constants';
import type { ClientSelectionItem } from '@vandrel/framework/global-state';
import { translator } from '@vandrel/framework/locale';
import { openOutside } from '@vandrel/framework/open-outside';
import { htmlregistry } from '@vandrel/framework/page';
import { openAppWithTrail } from '@vandrel/framework/way-back';
import { mayCheckRightToWork } from '@vandrel/people/right-to-work';
import { canOpenReports } from '@vandrel/reporting/open-report';
import { candidateService } from '../client';
import type { Key } from '../texts/en';
import { tileAnalytics } from './tile-analytics';

const textOf = translator<Key>();

export interface TileLink {
  title: Key;
  text: Key;
  icon: string;
  /** True if the link opens another website. */
  isOutside?: boolean;
  open(): unknown;
}

function reports(): TileLink | undefined {
  if (!canOpenReports()) return undefined;
  tileAnalytics.showReports();
  return {
    title: 'candidates.offers.reports',
    text: 'candidates.offers.reportsText',
    icon: 'chart-line',
    open() {
      tileAnalytics.openReports();
      const app = ApplicationConstants.HTML_REPORTING_APP_CODE;
      openAppWithTrail('hiring.title', { app });
    },
  };
}

async function formI9(company: ClientSelectionItem): Promise<TileLink | undefined> {
  const address = htmlregistry.paths['vandrel.hr.formI9'];
  if (!address) return undefined;
  const isAllowed = await mayCheckRightToWork(company);
  if (!isAllowed) return undefined;
  tileAnalytics.showFormI9();
  return {
    title: 'candidate.formI9',
    text: 'candidate.formI9.text',
    icon: 'notification-checked',
    isOutside: true,
    open() {
      tileAnalytics.openFormI9(address);
      return openOutside(address);
    },
  };
}

/**
 * Leads to the screening vendor's website if the company has an account there, and otherwise to a
 * page that explains the service.
 */
async function screening({ caid }: ClientSelectionItem): Promise<TileLink | undefined> {
  const common = { title: 'candidate.screening', icon: 'fingerprint', isOutside: true } as const;
  const { backgroundScreening } = await candidateService.getClientIntegration({ caid });
  if (backgroundScreening?.isConnected) {
    return {
      ...common,
      text: 'candidates.offers.screeningText',
      open() {
        const address = candidateService.getBackgroundSingleSignOn({ caid }).then(({ url }) => url);
        address.then(tileAnalytics.openScreening).catch(() => undefined);
        return openOutside(address);
      },
    };
  }
  const explanationPage = htmlregistry.paths['vandrel.hiring.screening'];
  if (!explanationPage) return undefined;
  return {
    ...common,
    text: 'candidates.offers.screeningWhy',
    open() {
      tileAnalytics.explainScreening(textOf(common.title));
      return openOutside(explanationPage);
    },
  };
}

export const tileLinkLoaders: readonly ((
  company: ClientSelectionItem,
) => TileLink | undefined | Promise<TileLink | undefined>)[] = [reports, screening, formI9];
