import { recordOf } from '@vandrel/framework/answer-content';
import { dataOperationFactory } from '@vandrel/framework/data-operations';
import { DataError, onError, RestOperationError } from '@vandrel/framework/errors';
import { serviceBase } from '@vandrel/framework/page';
import { availabilityAddress } from '../start/early-requests';

interface UnavailableApps {
  unavailableApps: unknown[];
}

/** Loads the list of applications that are down for maintenance. */
export class AppAvailabilityService {
  static readonly registeredName = 'AppAvailabilityService';
  /** Testers can add applications to the list with this URL parameter. */
  private readonly overrideApps =
    new URLSearchParams(location.search).get('overrideApps') ?? undefined;

  constructor(
    private readonly check = dataOperationFactory({
      callType: 'rest',
      method: 'GET',
      url: serviceBase('tovlik.landing.remote.url') + availabilityAddress,
      headers: { Accept: 'application/json' },
    }),
  ) {}

  async getUnavailableApps(): Promise<unknown[]> {
    const { data } = await this.check(
      this.overrideApps ? { overrideApps: this.overrideApps } : {},
    ).catch(
      onError(RestOperationError, (cause) => {
        throw new DataError('AppAvailabilityService.getUnavailableApps() failed.', { cause });
      }),
    );
    const answer = recordOf<Partial<UnavailableApps>>(data);
    if (!answer) throw new DataError('The list of unavailable applications could not be read.');
    return [answer.unavailableApps ?? []].flat();
  }
}
