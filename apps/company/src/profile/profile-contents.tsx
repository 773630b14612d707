import { addressText } from '@vandrel/company/address';
import type { Demographics, LegalAddress } from '@vandrel/company/profile';
import { TaxId } from '@vandrel/company/tax-id';
import { autoIdProps } from '@vandrel/framework/auto-id';
import { QelAlert } from '@vandrel/framework/kit/alert';
import { QelAvatar } from '@vandrel/framework/kit/avatar';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelCard } from '@vandrel/framework/kit/card';
import { Facts } from '@vandrel/framework/kit/facts';
import { useText } from '@vandrel/framework/locale';
import { isSwitchedOn } from '@vandrel/framework/switches';
import { formats } from '@vandrel/quon/formats';
import type { Key } from '../texts/en';
import { ProfileFact } from './profile-fact';
import { formOf, seasonText } from './profile-form';

/** True if users can edit the industry and the season. */
export const areSeasonsAvailable = () => isSwitchedOn('CLIENT_AI_SEA_TOGGLE');

const idPrefix = 'vandrel.company.profile';
const industry = `${idPrefix}.industryCodeAndName`;
const seasonal = `${idPrefix}.seasonalBusiness`;

export interface ProfileContentsProps {
  caid: string;
  profile: Demographics;
  legalAddress?: LegalAddress;
  /** True if the whole tax number is visible. */
  isOpen?: boolean;
  /** Missing if the user can't edit the profile. */
  onOpen?(): void;
}

export function ProfileTabContentsReadOnly({
  caid,
  profile,
  legalAddress,
  isOpen,
  onOpen,
}: ProfileContentsProps) {
  const text = useText<Key>();
  const {
    companyName,
    classificationTag,
    logoId,
    marketSegment,
    industryType,
    industryCode,
    industryName,
  } = profile;
  const { season } = formOf(profile);
  return (
    <div
      className="company-profile-cards"
      {...autoIdProps(`${idPrefix}.companyProfileTabContentsReadOnly`)}
    >
      <header className="zrt-container company-profile-head">
        {companyName && (
          <>
            <QelAvatar
              size="large"
              round={false}
              imageId={logoId}
              avatarKey={caid}
              initials={companyName.charAt(0).toUpperCase()}
              autoId={`${idPrefix}.companyLogo`}
            />
            <div {...autoIdProps(`${idPrefix}.legalName`)}>
              <small>{text('company.profile.legalName')}</small>
              <strong {...autoIdProps(`${idPrefix}.legalName.name`)}>{companyName}</strong>
              {classificationTag && (
                <span
                  className="company-profile-tag"
                  {...autoIdProps(`${idPrefix}.legalName.classificationTag.${classificationTag}`)}
                >
                  {classificationTag}
                </span>
              )}
            </div>
          </>
        )}
        {onOpen && <QelButton text="company.profile.edit" onClick={onOpen} />}
      </header>
      <LegalFacts profile={profile} legalAddress={legalAddress} isOpen={isOpen} />
      <div>
        {areSeasonsAvailable() && (
          <QelCard header="company.profile.business">
            <Facts>
              <ProfileFact label="company.profile.industry" labelId={`${industry}.label`}>
                {(industryType || industryCode) && (
                  <div {...autoIdProps(`${industry}.value`)}>
                    {industryType && (
                      <div {...autoIdProps(`${industry}.industryType`)}>{industryType}</div>
                    )}
                    <span {...autoIdProps(`${industry}.industryCode`)}>
                      {[industryCode, industryName].filter(Boolean).join(' - ')}
                    </span>
                  </div>
                )}
              </ProfileFact>
              <ProfileFact label="company.profile.seasonal" labelId={`${seasonal}.label`}>
                <span {...autoIdProps(`${seasonal}.value.${text('company.profile.yes')}`)}>
                  {text(season.isSeasonal ? 'company.profile.yes' : 'company.profile.no')}
                </span>
                {season.isSeasonal && (
                  <div {...autoIdProps(`${seasonal}.value.date`)}>{seasonText(season)}</div>
                )}
              </ProfileFact>
            </Facts>
          </QelCard>
        )}
        <QelCard header="company.profile.market">
          <Facts>
            <ProfileFact label="company.profile.segment">{marketSegment}</ProfileFact>
          </Facts>
        </QelCard>
      </div>
    </div>
  );
}

interface LegalFactsProps
  extends Pick<ProfileContentsProps, 'profile' | 'legalAddress' | 'isOpen'> {
  /** True if the display name is being edited on the same page. */
  isEditing?: boolean;
}

/** Shows the company's legal data. Only the firm can change it. */
export function LegalFacts({ profile, legalAddress, isOpen, isEditing }: LegalFactsProps) {
  const {
    companyName,
    dbaNames = [],
    taxpayerIdNumber,
    displayName,
    phoneNumber,
    phoneExt,
  } = profile;
  const phone = phoneNumber && formats.phone.display(phoneNumber);
  return (
    <QelCard header="company.profile.legal">
      {isEditing && (
        <QelAlert
          status="INFORMATION"
          header="company.profile.legalClosed"
          text="company.profile.legalClosedText"
        />
      )}
      <Facts>
        {isEditing && <ProfileFact label="company.profile.legalName">{companyName}</ProfileFact>}
        <ProfileFact label="company.profile.dba">{dbaNames.join(', ')}</ProfileFact>
        <ProfileFact label="company.profile.taxId">
          {taxpayerIdNumber && (
            <TaxId
              {...profile}
              showsAllDigits={isOpen}
              lastDigitsText="company.profile.taxIdEnds"
            />
          )}
        </ProfileFact>
        {!isEditing && <ProfileFact label="company.profile.displayName">{displayName}</ProfileFact>}
        <ProfileFact label="company.profile.phone">
          {phone && (phoneExt ? `${phone} x${phoneExt}` : phone)}
        </ProfileFact>
        <ProfileFact label="company.profile.address">
          {legalAddress?.clientPostalAddress && addressText(legalAddress.clientPostalAddress)}
        </ProfileFact>
      </Facts>
    </QelCard>
  );
}
