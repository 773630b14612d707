import { inject } from '@vandrel/framework/injector';
import { PluginManager } from '@vandrel/framework/plugins';
import { Tracker, tracked } from '@vandrel/framework/tracking';
import { isPlainObject } from 'es-toolkit';
import { observable } from 'mobx';
import { type BiometricType, biometricsAnalyticsName } from './fingerprint';

/** The data about users that this phone stores. */
interface LoginPreferences {
  /** The user name, if the user wants it to be remembered. */
  userId: string;
  rememberMe: boolean;
  /** False if the user has declined to sign in by fingerprint or face. */
  preferTouchId: boolean;
  touchIdActivated: boolean;
  /**
   * The id of the user who has set up the fingerprint. Credentials of other users are never stored
   * behind it.
   */
  touchIdOwner?: string;
  biometricAvailableOnPhone?: boolean;
}

const storageKey = 'vndl.loginPrefs';

const defaults = (rememberMe = false): LoginPreferences => ({
  userId: '',
  rememberMe,
  preferTouchId: true,
  touchIdActivated: false,
});

const track = ({ touchIdActivated }: LoginPreferences) =>
  Tracker.static.setDimension('Touch ID Setting', touchIdActivated ? 'True' : 'False');

function read(): LoginPreferences {
  try {
    const storedPreferences = JSON.parse(localStorage.getItem(storageKey) ?? 'null');
    return isPlainObject(storedPreferences)
      ? { ...defaults(), ...storedPreferences, userId: `${storedPreferences['userId'] ?? ''}` }
      : defaults();
  } catch {
    return defaults();
  }
}

/**
 * The preferences for the sign-in. Other code reads and changes them by plugin events, whose names
 * start with "helper.".
 */
export const loginPreferences = observable({
  current: defaults(),
  load(): LoginPreferences {
    loginPreferences.current = read();
    track(loginPreferences.current);
    return loginPreferences.current;
  },
  change(changes: Partial<LoginPreferences>): void {
    loginPreferences.current = { ...loginPreferences.current, ...changes };
    store(loginPreferences.current);
  },
  reset(rememberMe: boolean): void {
    loginPreferences.current = defaults(rememberMe);
    store(loginPreferences.current);
  },
});

function store(preferences: LoginPreferences) {
  void tracked(() => localStorage.setItem(storageKey, JSON.stringify(preferences)));
  track(loginPreferences.current);
}

/** Saves that the user prefers to type the password. */
export function declineTouchId(type: BiometricType): void {
  loginPreferences.change({ preferTouchId: false, touchIdActivated: false });
  const name = biometricsAnalyticsName(type);
  Tracker.static.setDimension(`${name} Setup`, `${name} Not Set Up`);
}

interface Payload {
  loginPrefs?: LoginPreferences;
}

export function registerLoginPreferences(): void {
  const answerWith = (preferences: () => LoginPreferences) => (payload: Payload) => {
    payload.loginPrefs = preferences();
  };
  inject(PluginManager).registerPlugin({
    id: 'login-preferences',
    events: {
      'helper.loadLoginPref': answerWith(loginPreferences.load),
      'helper.getLoginPref': answerWith(() => loginPreferences.current),
      'helper.saveLoginPref': ({ loginPrefs }: Payload) => loginPrefs && store(loginPrefs),
    },
  });
}
