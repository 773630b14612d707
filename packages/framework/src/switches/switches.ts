import { inject } from '../injector/injector';
import { pageVariables } from '../page/page';
import { UserInfoHelper, userInfo } from '../user/user';

const isOn = (value: unknown) => String(value) === 'true';

/** Asked at each use, also before sign-in. A switch is on when its entry, turned into text, is "true". */
export class FeatureSwitchService {
  static readonly registeredName = 'FeatureSwitchService';
  isActive(name: string): boolean {
    const switches = pageVariables.featureSwitches;
    return Object.hasOwn(switches, name) && isOn(switches[name]);
  }
  async getFeatureSwitches(): Promise<Record<string, boolean>> {
    return Object.fromEntries(Object.entries(pageVariables.featureSwitches).map(([name, value]) => [name, isOn(value)]));
  }
}

export const isSwitchedOn = (name: string): boolean => inject(FeatureSwitchService).isActive(name);

/**
 * Who takes part in a beta. With the override switch on: everyone who does not carry the override type. Else, with the
 * type's switch on: who carries the type. With both off: nothing for clients, false for the user.
 */
export class BetaEligibilitySwitchService {
  static readonly registeredName = 'BetaEligibilitySwitchService';

  async isBetaEligibilityTruthyOnClients(
    caids: readonly string[],
    type: string,
    typeSwitch: string,
    overrideType = '',
    overrideSwitch = '',
  ) {
    const clients = UserInfoHelper.helper.getKnownClients().filter((client) => caids.includes(client.caid));
    const carriers = clients.map((client) => client.getClientPlatformGroup().betaTypes ?? []);
    return this.judge(carriers, type, typeSwitch, overrideType, overrideSwitch);
  }

  async isBetaEligibilityTruthyOnUser(type: string, typeSwitch: string, overrideType = '', overrideSwitch = '') {
    const carried = userInfo().betaTypes ?? [];
    return this.judge([carried], type, typeSwitch, overrideType, overrideSwitch) ?? false;
  }

  private judge(carriers: readonly string[][], type: string, typeSwitch: string, overrideType: string, overrideSwitch: string) {
    if (isSwitchedOn(overrideSwitch)) return carriers.every((types) => !types.includes(overrideType));
    if (isSwitchedOn(typeSwitch)) return carriers.some((types) => types.includes(type));
    return undefined;
  }
}
