import { record, textsInUserLanguage } from '@vandrel/framework/answers';
import { get, restService } from '@vandrel/framework/rest-service';

/** The beginnings of the reasons why somebody can't be screened. */
export const ineligibleReasonPrefixes = {
  hireDatePassed: 'Hire Date ',
  notSetUp: 'No EFX Config found ',
} as const;

/** The state of an employee's screening for the work opportunity tax credit. */
export interface TaxCreditScreening {
  isCompleted?: boolean;
  ineligibleReason?: string;
  /**
   * The page of the screening service, where the employee is signed in automatically. The address
   * is only valid for a short time, so request a new one each time.
   */
  screeningUrl?: string;
}

/**
 * The screening is a task of new employees (`TAX_CREDIT`). It is completed on the page of the
 * screening service.
 */
export const taxCredit = restService(
  'tovlik.workertasks.remote.url',
  {
    screening: record(
      get<TaxCreditScreening>()(
        '/workertasks-rem/companies/:caid/worker-tasks/:taskId/tax-credit-screening',
      ),
    ),
  },
  textsInUserLanguage,
);
