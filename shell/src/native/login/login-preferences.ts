import { inject } from '@vandrel/framework/injector';
import { PluginManager } from '@vandrel/framework/plugins';
import { Tracker, tracked } from '@vandrel/framework/tracking';
import { isPlainObject } from 'es-toolkit';
import { observable } from 'mobx';
import { type BiometricType, biometricsAnalyticsName } from './fingerprint';

/** What this phone keeps of whoever signs in on it. */
interface LoginPreferences {
  /** The remembered user name. */
  userId: string;
  rememberMe: boolean;
  /** False once somebody has declined to set it up. */
  preferTouchId: boolean;
  touchIdActivated: boolean;
  /** The guid of whoever has set it up: what others type here is never kept behind their finger. */
  touchIdOwner?: string;
  biometricAvailableOnPhone?: boolean;
}

const keptAs = 'vndl.loginPrefs';

const defaults = (rememberMe = false): LoginPreferences => ({ userId: '', rememberMe, preferTouchId: true, touchIdActivated: false });

const track = ({ touchIdActivated }: LoginPreferences) =>
  Tracker.static.setDimension('Touch ID Setting', touchIdActivated ? 'True' : 'False');

function read(): LoginPreferences {
  try {
    const kept = JSON.parse(localStorage.getItem(keptAs) ?? 'null');
    return isPlainObject(kept) ? { ...defaults(), ...kept, userId: `${kept['userId'] ?? ''}` } : defaults();
  } catch {
    return defaults();
  }
}

/** The preferences of the login, which other code reads and changes by the plugin events "helper.…". */
export const loginPreferences = observable({
  current: defaults(),
  load(): LoginPreferences {
    loginPreferences.current = read();
    track(loginPreferences.current);
    return loginPreferences.current;
  },
  change(changed: Partial<LoginPreferences>): void {
    loginPreferences.current = { ...loginPreferences.current, ...changed };
    store(loginPreferences.current);
  },
  reset(rememberMe: boolean): void {
    loginPreferences.current = defaults(rememberMe);
    store(loginPreferences.current);
  },
});

function store(preferences: LoginPreferences) {
  void tracked(() => localStorage.setItem(keptAs, JSON.stringify(preferences)));
  track(loginPreferences.current);
}

/** The user would rather type, until they say otherwise. */
export function declineTouchId(type: BiometricType): void {
  loginPreferences.change({ preferTouchId: false, touchIdActivated: false });
  const name = biometricsAnalyticsName(type);
  Tracker.static.setDimension(`${name} Setup`, `${name} Not Set Up`);
}

interface Payload {
  loginPrefs?: LoginPreferences;
}

export function registerLoginPreferences(): void {
  const give = (preferences: () => LoginPreferences) => (payload: Payload) => {
    payload.loginPrefs = preferences();
  };
  inject(PluginManager).registerPlugin({
    id: 'login-preferences',
    events: {
      'helper.loadLoginPref': give(loginPreferences.load),
      'helper.getLoginPref': give(() => loginPreferences.current),
      'helper.saveLoginPref': ({ loginPrefs }: Payload) => loginPrefs && store(loginPrefs),
    },
  });
}
