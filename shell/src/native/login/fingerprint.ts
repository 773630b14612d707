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

/** What the phone recognises people by. */
export type BiometricType = 'TOUCH' | 'FACE' | 'NONE';

const key = 'vndl.login';
/** Between user name and password in the keychain: nobody can type it. */
const separator = '\u0000';
/** In milliseconds. */
const typeLimit = 5000;

export const isAndroid = () => /android/i.test(nativeBridge()?.platform ?? navigator.userAgent);

export const biometricsAnalyticsName = (type: BiometricType) => (type === 'FACE' ? 'Face ID' : 'Touch ID');
/** For people: on Android the same goes by another name. */
export function biometricsNameText(type: BiometricType): string {
  const touch = isAndroid() ? 'login.phone.fingerprint' : 'login.phone.touch';
  return textOf(type === 'FACE' ? 'login.phone.face' : touch);
}

const fire = <P>(event: string, payload: P): Promise<P> => inject(PluginManager).firePluginEvent(event, payload, true);

export async function biometricType(): Promise<BiometricType> {
  const asked = fire('touchId.biometricType', { type: 'NONE' as BiometricType });
  const { type } = await withTimeout(asked, typeLimit).catch(() => ({ type: 'NONE' as const }));
  if (type === 'FACE') Tracker.static.setDimension('Face ID Eligibility', 'Face ID Eligible');
  else Tracker.static.setDimension('Touch ID Eligibility', `Touch ID ${type === 'TOUCH' ? '' : 'Not '}Eligible`);
  return type;
}

/** The phone's keychain, which hands the user's credentials back to their finger or face only. */
export const keychain = {
  /** Nothing when the user would rather type. */
  async read(message: string): Promise<Credentials | undefined> {
    const asked: { key: string; message: string; cancelled?: boolean; value?: unknown } = { key, message };
    const { cancelled, value } = await fire('touchId.verify', asked).catch(() => ({ cancelled: true, value: undefined }));
    if (cancelled || typeof value !== 'string') return undefined;
    const end = value.indexOf(separator);
    if (end >= 0) return { username: value.slice(0, end), password: value.slice(end + 1) };
    // Another release of the app has kept it: they are asked to type.
    await keychain.clear();
    return undefined;
  },
  /** A phone may have dropped them, as with each new finger. */
  async isEmpty(): Promise<boolean> {
    const { exists } = await fire('keychain.hasKey', { key, exists: true }).catch(() => ({ exists: true }));
    return !exists;
  },
  async save({ username, password }: Credentials): Promise<boolean> {
    const payload: { key: string; value: string; success?: boolean } = { key, value: username + separator + password };
    const { success } = await fire('keychain.save', payload).catch(() => ({ success: false }));
    return success === true;
  },
  clear: () => fire('keychain.delete', { key }).catch(() => undefined),
};

/** In a dialog of the phone's own. Rejects where it has none. */
export async function showDialog(title: string, message: string, buttonName = 'OK', callback: () => void = () => undefined) {
  await fire('show-native-dialog', { title, message, buttonName, callback });
}
