import { optionalRecord, textsInUserLanguage } from '@vandrel/framework/answers';
import { ApplicationConstants } from '@vandrel/framework/application-constants';
import { DeviceProfile } from '@vandrel/framework/device';
import type { ClientSelectionItem } from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import { get, restService } from '@vandrel/framework/rest-service';
import { BetaEligibilitySwitchService } from '@vandrel/framework/switches';
import { needsSignatureStatus } from './codes';
import { hasApplication } from './products';
import type { LearningLink, TaxCreditAccount } from './records';

const partnerService = restService(
  'quon.humanresources.remote.url',
  {
    taxCredits: optionalRecord(
      get<TaxCreditAccount>()('/wotcscreen-rem/account/:caid/setupAccount/status'),
    ),
  },
  textsInUserLanguage,
);
const learningService = restService(
  ['quon.company.remote.url', '/company-rem'],
  { learning: optionalRecord(get<LearningLink>()('/company_remote/do/lms/association/:caid')) },
  textsInUserLanguage,
);

/** True if the company still has to sign before it can get tax credits. */
export const needsTaxCreditSignature = async ({ caid }: ClientSelectionItem): Promise<boolean> => {
  const account = await partnerService.taxCredits({ caid });
  return account?.accountStatus === needsSignatureStatus;
};

export async function learningAddress({ caid }: ClientSelectionItem): Promise<string | undefined> {
  const link = await learningService.learning({ caid });
  return link?.url;
}

/** True if the company can switch back to the classic HR pages, which need a desktop screen. */
export async function maySwitchToClassic(company: ClientSelectionItem): Promise<boolean> {
  const hasClassic = hasApplication(company, ApplicationConstants.HRO_ADM_APP_CODE);
  if (!DeviceProfile.isDesktop || !hasClassic) return false;
  const isEligible = await inject(BetaEligibilitySwitchService).isBetaEligibilityTruthyOnClients(
    [company.caid],
    'HRC_HRO_CLASSIC_ELIG_TYPE',
    'HRC_HRO_CLASSIC_TOGGLE',
    'HRC_HRO_CLASSIC_OFF_ELIG_TYPE',
    'HRC_HRO_CLASSIC_OVERRIDE_TOGGLE',
  );
  return isEligible ?? true;
}
