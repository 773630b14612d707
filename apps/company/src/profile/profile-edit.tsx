import { IndustryPicker } from '@vandrel/company/industry-picker';
import { companyProfile } from '@vandrel/company/profile';
import { useController } from '@vandrel/framework/controller';
import { EditForm } from '@vandrel/framework/edit-form';
import type { ClientSelectionItem } from '@vandrel/framework/global-state';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelCard } from '@vandrel/framework/kit/card';
import { EditFields } from '@vandrel/framework/kit/edit-fields';
import { QelField } from '@vandrel/framework/kit/field';
import { useText } from '@vandrel/framework/locale';
import { pick } from 'es-toolkit';
import type { Key } from '../texts/en';
import { EditPage } from './edit-page';
import { LogoField } from './logo-field';
import { areSeasonsAvailable, LegalFacts } from './profile-contents';
import { ProfileEditor } from './profile-editor';
import type { ProfileForm } from './profile-form';
import { SeasonFields } from './season-fields';

async function open(company: ClientSelectionItem) {
  const editor = new ProfileEditor(company);
  const [start, legalAddress] = await Promise.all([
    editor.read(),
    companyProfile.legalAddress({ caid: company.caid }),
  ]);
  return { company, editor, start, legalAddress };
}
type Opened = Awaited<ReturnType<typeof open>>;

export const CompanyProfileEdit = () => (
  <EditPage title="company.profile.editTitle" autoId="CompanyProfileEditApp" load={open}>
    {(opened, leave) => <ProfileFields {...opened} leave={leave} />}
  </EditPage>
);

function ProfileFields({
  company,
  editor,
  start,
  legalAddress,
  leave,
}: Opened & { leave(): void }) {
  const edit = useController(
    () =>
      new EditForm<ProfileForm>({
        start,
        loadCurrent: editor.read,
        async save(form) {
          await editor.save(form);
          leave();
        },
        toast: 'company.profile.saved',
        about: company.displayName,
      }),
  );
  return (
    <>
      <LegalFacts profile={editor.storedProfile} legalAddress={legalAddress} isOpen isEditing />
      <EditFields
        edit={edit}
        save="qel.core.label.save"
        actions={<QelButton kind="tertiary" text="qel.core.label.cancel" onClick={leave} />}
        className="company-profile"
      >
        {({ industry }) => (
          <>
            <QelCard header="company.profile.shown">
              <div className="company-profile-fields">
                <LogoField {...edit.field('logo')} company={company} formerLogo={start.logo} />
                <DisplayNameField {...edit.field('displayName')} formerName={start.displayName} />
              </div>
            </QelCard>
            <QelCard header="company.profile.business">
              <div className="company-profile-fields">
                <IndustryPicker
                  company={company}
                  label="company.profile.industry"
                  value={industry}
                  onChange={(next) =>
                    edit.change({
                      industry: pick(next, ['classificationCode', 'industryClassType', 'name']),
                    })
                  }
                />
                {areSeasonsAvailable() && <SeasonFields {...edit.field('season')} />}
              </div>
            </QelCard>
          </>
        )}
      </EditFields>
    </>
  );
}

const longestName = 80;

interface DisplayNameFieldProps {
  name: string;
  value: string;
  onChange(value: string): void;
  /**
   * The stored name. It stays valid even if it has characters that new names can't have. If there
   * is one, the field is required.
   */
  formerName: string;
}

function DisplayNameField({ formerName, ...field }: DisplayNameFieldProps) {
  const text = useText<Key>();
  const { value } = field;
  const missing = formerName ? 'company.profile.nameMissing' : 'company.profile.nameBlank';
  return (
    <div>
      <QelField
        {...field}
        label="company.profile.displayName"
        required={formerName !== ''}
        error={value.trim() ? 'company.profile.nameWrong' : missing}
      >
        {(control) => (
          <input
            {...control}
            maxLength={longestName}
            pattern={
              value === formerName ? undefined : '[A-Za-z0-9 &\\-]*[A-Za-z0-9&\\-][A-Za-z0-9 &\\-]*'
            }
            autoComplete="organization"
          />
        )}
      </QelField>
      <p className="company-profile-hint">
        {text('company.profile.nameHint')}{' '}
        {text('company.profile.nameLength', value.length, longestName)}
      </p>
    </div>
  );
}
