import { inLanguage, record } from '@vandrel/framework/answers';
import { get, restService } from '@vandrel/framework/rest-service';

/** Why somebody can’t be screened: what the reason begins with. */
export const ineligibleReasonPrefixes = { hireDatePassed: 'Hire Date ', notSetUp: 'No EFX Config found ' } as const;

/** How it stands with a worker’s screening for the work opportunity tax credit. */
export interface TaxCreditScreening {
  isCompleted?: boolean;
  ineligibleReason?: string;
  /** The screening service’s page, which signs the worker in there. It is for a short time: ask again before it is opened again. */
  screeningUrl?: string;
}

/** The screening is a new worker’s task (`TAX_CREDIT`), which is completed there. */
export const taxCredit = restService(
  'tovlik.workertasks.remote.url',
  { screening: record(get<TaxCreditScreening>()('/workertasks-rem/companies/:caid/worker-tasks/:taskId/tax-credit-screening')) },
  inLanguage,
);
