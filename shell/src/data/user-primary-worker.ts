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

const at = (address: string) => serviceBase('tovlik.landingaux.remote.url') + address;
const common = {
  callType: 'rest',
  retryCount: 2,
  headers: { accept: 'application/json' },
} as const;

export class UserPrimaryWorkerService {
  static readonly registeredName = 'UserPrimaryWorkerService';
  private readonly beta = inject(BetaEligHelperService);

  constructor(
    private readonly read = dataOperationFactory({
      ...common,
      method: 'GET',
      url: at('/landingaux-rem/company/:caid/user-primary-worker'),
    }),
    private readonly search = dataOperationFactory({
      ...common,
      method: 'POST',
      url: at('/landingaux-rem/company/:caid/user-primary-workers'),
    }),
  ) {}

  async getUserPrimaryWorker(caid: string): Promise<PrimaryWorker> {
    const takesPart = await this.beta.resolvePersonalAccessBetaEligibility().catch((error) => {
      Tracker.errors.log(error);
      return false;
    });
    const { data } = await this.read(
      { caid },
      undefined,
      takesPart ? { 'X-vndl-features': 'QUON_PERSONAL_ACCESS_TOGGLE' } : {},
    );
    return recordOf<PrimaryWorker>(data) ?? {};
  }

  async searchUserPrimaryWorker(caid: string, userIds: readonly string[]): Promise<any> {
    const { data } = await this.search({ caid }, { userIds });
    return data;
  }
}
