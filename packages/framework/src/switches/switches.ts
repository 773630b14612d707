import { inject } from '../injector/injector';
import { pageVariables } from '../page/page';
import { UserInfoHelper, userInfo } from '../user/user';

const isOn = (value: unknown) => String(value) === 'true';

/**
 * Returns whether features are switched on. The values are read at each call, and are also
 * available before the sign-in. Both `true` and "true" mean on.
 */
export class FeatureSwitchService {
  static readonly registeredName = 'FeatureSwitchService';
  isActive(name: string): boolean {
    const switches = pageVariables.featureSwitches;
    return Object.hasOwn(switches, name) && isOn(switches[name]);
  }
  async getFeatureSwitches(): Promise<Record<string, boolean>> {
    return Object.fromEntries(
      Object.entries(pageVariables.featureSwitches).map(([name, value]) => [name, isOn(value)]),
    );
  }
}

export const isSwitchedOn = (name: string): boolean => inject(FeatureSwitchService).isActive(name);

/**
 * Returns whether clients or the user take part in a beta test. If the override switch is on,
 * everyone takes part who doesn't have the override type. If only the switch of the type is on,
 * those with the type take part. If both are off, the result is undefined for clients and false for
 * the user.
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
    const clients = UserInfoHelper.helper
      .getKnownClients()
      .filter((client) => caids.includes(client.caid));
    const carriers = clients.map((client) => client.getClientPlatformGroup().betaTypes ?? []);
    return this.judge(carriers, type, typeSwitch, overrideType, overrideSwitch);
  }

  async isBetaEligibilityTruthyOnUser(
    type: string,
    typeSwitch: string,
    overrideType = '',
    overrideSwitch = '',
  ) {
    const carried = userInfo().betaTypes ?? [];
    return this.judge([carried], type, typeSwitch, overrideType, overrideSwitch) ?? false;
  }

  private judge(
    carriers: readonly string[][],
    type: string,
    typeSwitch: string,
    overrideType: string,
    overrideSwitch: string,
  ) {
    if (isSwitchedOn(overrideSwitch))
      return carriers.every((types) => !types.includes(overrideType));
    if (isSwitchedOn(typeSwitch)) return carriers.some((types) => types.includes(type));
    return undefined;
  }
}
