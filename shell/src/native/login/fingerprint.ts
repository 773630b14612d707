import { withTimeout } from '@vandrel/framework/errors';
import { inject } from '@vandrel/framework/injector';
import { translator } from '@vandrel/framework/locale';
import { nativeBridge } from '@vandrel/framework/native-bridge';
import { PluginManager } from '@vandrel/framework/plugins';
import { Tracker } from '@vandrel/framework/tracking';
import type { PhoneLoginKey } from './texts/en';

const textOf = translator<PhoneLoginKey>();

export interface Credentials {
  username: string;
  password: string;
}

export type BiometricType = 'TOUCH' | 'FACE' | 'NONE';

const key = 'vndl.login';
/** Separates the user name and the password in the keychain. Users can't type this character. */
const separator = '\u0000';
/** The time limit for the phone's answer, in milliseconds. */
const typeTimeout = 5000;

export const isAndroid = () => /android/i.test(nativeBridge()?.platform ?? navigator.userAgent);

export const biometricsAnalyticsName = (type: BiometricType) =>
  type === 'FACE' ? 'Face ID' : 'Touch ID';
/** Returns the name of the recognition for texts. On Android, it has another name. */
export function biometricsNameText(type: BiometricType): string {
  const touchNameKey = isAndroid() ? 'login.phone.fingerprint' : 'login.phone.touch';
  return textOf(type === 'FACE' ? 'login.phone.face' : touchNameKey);
}

const fire = <P>(event: string, payload: P): Promise<P> =>
  inject(PluginManager).firePluginEvent(event, payload, { quiet: true });

export async function biometricType(): Promise<BiometricType> {
  const answer = fire('touchId.biometricType', { type: 'NONE' as BiometricType });
  const { type } = await withTimeout(answer, typeTimeout).catch(() => ({ type: 'NONE' as const }));
  if (type === 'FACE') {
    Tracker.static.setDimension('Face ID Eligibility', 'Face ID Eligible');
  } else {
    const eligibility = type === 'TOUCH' ? 'Touch ID Eligible' : 'Touch ID Not Eligible';
    Tracker.static.setDimension('Touch ID Eligibility', eligibility);
  }
  return type;
}

/**
 * Stores the user's credentials on the phone. They can only be read with the user's fingerprint or
 * face.
 */
export const keychain = {
  /** Returns undefined if the user cancels. */
  async read(message: string): Promise<Credentials | undefined> {
    const payload: { key: string; message: string; cancelled?: boolean; value?: unknown } = {
      key,
      message,
    };
    const { cancelled, value } = await fire('touchId.verify', payload).catch(() => ({
      cancelled: true,
      value: undefined,
    }));
    if (cancelled || typeof value !== 'string') return undefined;
    const usernameEnd = value.indexOf(separator);
    if (usernameEnd >= 0) {
      return { username: value.slice(0, usernameEnd), password: value.slice(usernameEnd + 1) };
    }
    // The data was stored by another release of the app and can't be read, so the user must type
    // the credentials.
    await keychain.clear();
    return undefined;
  },
  /** Phones can delete the stored credentials, for example when a new fingerprint is added. */
  async isEmpty(): Promise<boolean> {
    const { exists } = await fire('keychain.hasKey', { key, exists: true }).catch(() => ({
      exists: true,
    }));
    return !exists;
  },
  async save({ username, password }: Credentials): Promise<boolean> {
    const payload: { key: string; value: string; success?: boolean } = {
      key,
      value: username + separator + password,
    };
    const { success } = await fire('keychain.save', payload).catch(() => ({ success: false }));
    return success === true;
  },
  clear: () => fire('keychain.delete', { key }).catch(() => undefined),
};

/** Shows a native dialog of the phone. Rejects if the phone doesn't support it. */
export async function showDialog(
  title: string,
  message: string,
  buttonName = 'OK',
  callback: () => void = () => undefined,
) {
  await fire('show-native-dialog', { title, message, buttonName, callback });
}
