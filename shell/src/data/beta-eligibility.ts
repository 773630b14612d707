import { inject } from '@vandrel/framework/injector';
import { BetaEligibilitySwitchService } from '@vandrel/framework/switches';

export class BetaEligHelperService {
  static readonly registeredName = 'BetaEligHelperService';
  private readonly switches = inject(BetaEligibilitySwitchService);

  resolvePersonalAccessBetaEligibility(): Promise<boolean> {
    return this.switches.isBetaEligibilityTruthyOnUser(
      'QUON_PERSONAL_ACCESS_BETA_ELIG_TYPE',
      'QUON_PERSONAL_ACCESS_TOGGLE',
      'QUON_PERSONAL_ACCESS_OVR_BETA_ELIG_TYPE',
      'QUON_PERSONAL_ACCESS_OVERRIDE_TOGGLE',
    );
  }
}
