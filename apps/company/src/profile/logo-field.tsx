import type { ClientSelectionItem } from '@vandrel/framework/global-state';
import { QelAvatar } from '@vandrel/framework/kit/avatar';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelPictureEditor } from '@vandrel/framework/kit/picture-editor';
import { useText } from '@vandrel/framework/locale';
import type { Key } from '../texts/en';
import type { ProfileForm } from './profile-form';

type Logo = ProfileForm['logo'];

interface LogoFieldProps {
  company: ClientSelectionItem;
  /** The stored logo. */
  formerLogo: Logo;
  value: Logo;
  onChange(value: Logo): void;
}

export function LogoField({ company, formerLogo, value, onChange }: LogoFieldProps) {
  const text = useText<Key>();
  return (
    <fieldset className="company-profile-logo">
      <legend>{text('company.profile.logo')}</legend>
      <p className="company-profile-hint">{text('company.profile.logoHint')}</p>
      {typeof value === 'string' && (
        <div className="company-profile-present">
          <QelAvatar
            size="large"
            round={false}
            imageId={value}
            initials={company.displayName.charAt(0)}
          />
          {value && (
            <QelButton
              kind="tertiary"
              size="small"
              destructive
              text="company.profile.removeLogo"
              onClick={() => onChange('')}
            />
          )}
          {!value && formerLogo && (
            <QelButton
              kind="tertiary"
              size="small"
              text="company.profile.keepLogo"
              onClick={() => onChange(formerLogo)}
            />
          )}
        </div>
      )}
      <QelPictureEditor
        label="company.profile.logo"
        keepsTransparency
        onChange={(picture) => onChange(picture ?? formerLogo)}
      />
    </fieldset>
  );
}
