import { recordOf } from '@vandrel/framework/answer-content';
import { dataOperationFactory } from '@vandrel/framework/data-operations';
import { inject } from '@vandrel/framework/injector';
import { serviceBase } from '@vandrel/framework/page';
import { Tracker } from '@vandrel/framework/tracking';
import { BetaEligHelperService } from './beta-eligibility';

/** The user's employee record in one company. */
export interface PrimaryWorker {
  demographic?: { preferredFirstName?: string; preferredLastName?: string };
  hasLinksToValidate?: boolean;
  [field: string]: unknown;
}

const addressOf = (path: string) => serviceBase('tovlik.landingaux.remote.url') + path;
const requestDefaults = {
  callType: 'rest',
  retryCount: 2,
  headers: { accept: 'application/json' },
} as const;

export class UserPrimaryWorkerService {
  static readonly registeredName = 'UserPrimaryWorkerService';
  private readonly beta = inject(BetaEligHelperService);

  constructor(
    private readonly read = dataOperationFactory({
      ...requestDefaults,
      method: 'GET',
      url: addressOf('/landingaux-rem/company/:caid/user-primary-worker'),
    }),
    private readonly search = dataOperationFactory({
      ...requestDefaults,
      method: 'POST',
      url: addressOf('/landingaux-rem/company/:caid/user-primary-workers'),
    }),
  ) {}

  async getUserPrimaryWorker(caid: string): Promise<PrimaryWorker> {
    const isEligible = await this.beta.resolvePersonalAccessBetaEligibility().catch((error) => {
      Tracker.errors.log(error);
      return false;
    });
    const headers: Record<string, string> = isEligible
      ? { 'X-vndl-features': 'QUON_PERSONAL_ACCESS_TOGGLE' }
      : {};
    const { data } = await this.read({ caid }, undefined, headers);
    return recordOf<PrimaryWorker>(data) ?? {};
  }

  async searchUserPrimaryWorker(caid: string, userIds: readonly string[]): Promise<any> {
    const { data } = await this.search({ caid }, { userIds });
    return data;
  }
}
