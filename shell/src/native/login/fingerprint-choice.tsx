import { inject } from '@vandrel/framework/injector';
import { LocaleService, useText } from '@vandrel/framework/locale';
import { observed } from '@vandrel/framework/observed';
import { userInfo } from '@vandrel/framework/user';
import { observer } from 'mobx-react-lite';
import { type BiometricType, biometricsNameText, biometricType, keychain } from './fingerprint';
import { declineTouchId, loginPreferences } from './login-preferences';
import type { PhoneLoginKey } from './texts/en';
import { phoneLoginTexts } from './texts/texts';

/** Returns undefined if the phone has no fingerprint or face recognition. */
export async function fetchFingerprintChoice(): Promise<FingerprintChoice | undefined> {
  const [type] = await Promise.all([
    biometricType(),
    inject(LocaleService).ready([phoneLoginTexts]),
  ]);
  return type === 'NONE' ? undefined : new FingerprintChoice(type);
}

/** The setting in the user's preferences for signing in by fingerprint or face. */
class FingerprintChoice {
  isOn: boolean;
  private readonly preferences = loginPreferences.load();

  constructor(readonly type: BiometricType) {
    this.isOn = this.preferences.preferTouchId;
    observed(this);
  }

  get isSetUp() {
    return this.preferences.touchIdActivated;
  }
  /** True if another user has set this up on the phone. Their setting is kept. */
  get isUsedBySomebodyElse() {
    return this.isSetUp && this.preferences.touchIdOwner !== userInfo().guid;
  }

  choose(isOn: boolean) {
    this.isOn = isOn;
  }

  /**
   * Saves the setting. When it is switched on, the setup happens at the next sign-in, because it
   * needs the password.
   */
  async save(): Promise<void> {
    if (this.isOn === this.preferences.preferTouchId) return;
    if (this.isOn) return loginPreferences.change({ preferTouchId: true });
    declineTouchId(this.type);
    await keychain.clear();
  }
}

export const FingerprintField = observer(function FingerprintField({
  choice,
}: {
  choice: FingerprintChoice;
}) {
  const text = useText<PhoneLoginKey>();
  const name = biometricsNameText(choice.type);
  if (choice.isUsedBySomebodyElse) return <p>{text('login.phone.choiceTaken', name)}</p>;
  return (
    <div className="settings-choice">
      <label>
        <input
          type="checkbox"
          checked={choice.isOn}
          onChange={({ target }) => choice.choose(target.checked)}
        />
        {text('login.phone.setup', name)}
      </label>
      <p role="status">{choice.isOn && !choice.isSetUp && text('login.phone.choiceLater', name)}</p>
    </div>
  );
});
