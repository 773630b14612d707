import { inLanguage, optionalRecord } from '@vandrel/framework/answers';
import { ApplicationConstants } from '@vandrel/framework/application-constants';
import { DeviceProfile } from '@vandrel/framework/device';
import type { ClientSelectionItem } from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import { get, restService } from '@vandrel/framework/rest-service';
import { BetaEligibilitySwitchService } from '@vandrel/framework/switches';
import { needsSignatureStatus } from './codes';
import { hasApplication } from './products';
import type { LearningLink, TaxCreditAccount } from './records';

const partners = restService(
  'quon.humanresources.remote.url',
  {
    taxCredits: optionalRecord(
      get<TaxCreditAccount>()('/wotcscreen-rem/account/:caid/setupAccount/status'),
    ),
  },
  inLanguage,
);
const company = restService(
  ['quon.company.remote.url', '/company-rem'],
  { learning: optionalRecord(get<LearningLink>()('/company_remote/do/lms/association/:caid')) },
  inLanguage,
);

/** True if the company still has to sign before it can get tax credits. */
export const needsTaxCreditSignature = async ({ caid }: ClientSelectionItem): Promise<boolean> =>
  (await partners.taxCredits({ caid }))?.accountStatus === needsSignatureStatus;

export const learningAddress = async ({ caid }: ClientSelectionItem): Promise<string | undefined> =>
  (await company.learning({ caid }))?.url;

/** True if the company can switch back to the classic HR pages, which need a desktop screen. */
export async function maySwitchToClassic(of: ClientSelectionItem): Promise<boolean> {
  if (!DeviceProfile.isDesktop || !hasApplication(of, ApplicationConstants.HRO_ADM_APP_CODE))
    return false;
  const names = [
    'CLASSIC_ELIG_TYPE',
    'CLASSIC_TOGGLE',
    'CLASSIC_OFF_ELIG_TYPE',
    'CLASSIC_OVERRIDE_TOGGLE',
  ] as const;
  const [type, on, off, override] = names.map((name) => `HRC_HRO_${name}`) as [
    string,
    string,
    string,
    string,
  ];
  return (
    (await inject(BetaEligibilitySwitchService).isBetaEligibilityTruthyOnClients(
      [of.caid],
      type,
      on,
      off,
      override,
    )) ?? true
  );
}
