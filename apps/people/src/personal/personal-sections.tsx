import { isDay } from '@vandrel/core/day';
import { QelAvatar } from '@vandrel/framework/kit/avatar';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelCard } from '@vandrel/framework/kit/card';
import { useDates } from '@vandrel/framework/kit/dates';
import { Fact, Facts } from '@vandrel/framework/kit/facts';
import { useText } from '@vandrel/framework/locale';
import { ethnicOrigins, genderIdentities } from '@vandrel/people/codes';
import { initialsOf } from '@vandrel/people/person';
import { createContext, type ReactNode, useContext } from 'react';
import { contactsIn, EmailLink, PhoneLink } from '../person/contacts';
import { noValueText } from '../person/no-value-text';
import type { Key } from '../texts/en';
import {
  changesIn,
  comingAddress,
  demographicOf,
  formatLegalName,
  personAddressTexts,
} from './changes';
import type { KnownPersonal } from './personal-controller';
import type { RecordPart } from './personal-drawer';
import type { PersonalRecord } from './personal-record';
import { ageText, birthdayText, isCompanyTaxIdType, TextOrDots, taxIdText } from './text-or-dots';

export interface PersonalSectionsData extends Omit<KnownPersonal, 'record'> {
  record: PersonalRecord;
  isAdminMode: boolean;
  /** Missing if the record can't be edited, or not at the moment. */
  edit?(part: RecordPart): void;
}
export const PersonalSectionsContext = createContext<PersonalSectionsData | undefined>(undefined);
const usePersonalSectionsData = () => useContext(PersonalSectionsContext)!;

const autoId = 'vandrel.peopleWeb.personalView.readonly';

function EditButton({ part, text = 'people.edit' }: { part: RecordPart; text?: Key }) {
  const { edit } = usePersonalSectionsData();
  return edit && <QelButton kind="tertiary" size="small" text={text} onClick={() => edit(part)} />;
}

function Row({ id, label, children }: { id: string; label: Key; children: ReactNode }) {
  return (
    <Fact label={label}>
      <span data-testid={`${autoId}.${id}`}>{children || noValueText}</span>
    </Fact>
  );
}

export function ChangesSection() {
  const text = useText<Key>();
  const changes = changesIn(usePersonalSectionsData().record);
  const none = text('people.personal.none');
  if (changes.length === 0)
    return <p className="people-note">{text('people.history.unchanged')}</p>;
  return (
    <Facts className="people-changes">
      {changes.map(({ id, label, current, previous }) => (
        <Fact key={id} label={label}>
          <span data-testid={`${autoId}.${id}.current`}>{current || none}</span>
          <span className="sr-only"> {text('people.history.before')} </span>
          <del data-testid={`${autoId}.${id}.previous`}>{previous || none}</del>
        </Fact>
      ))}
    </Facts>
  );
}

/** Some services send words, others a letter. */
const sexes: Readonly<Record<string, 'F' | 'M' | undefined>> = {
  F: 'F',
  FEMALE: 'F',
  M: 'M',
  MALE: 'M',
};

export function PersonalSection() {
  const text = useText<Key>();
  const { record, optionalFields, isAdminMode } = usePersonalSectionsData();
  const { selectedPersonal } = record;
  const { worker, user } = selectedPersonal;
  const demographic = demographicOf(selectedPersonal);
  const isCompany = worker?.isCompanyContractor === true;
  const isEmployee = !isCompany && !worker?.isEmployeeContractor;
  const { preferredFirstName, preferredLastName, pronoun } = demographic ?? {};
  const dateOfBirth = demographic?.dateOfBirth;
  const taxId = worker?.taxIdentification ?? user?.taxIdentification;
  // The age can't be calculated if the service hides the year, or the whole date.
  const canShowAge =
    !isCompany && (dateOfBirth === undefined || (dateOfBirth && isDay(dateOfBirth)));
  const sex = sexes[worker?.demographic?.gender?.toUpperCase() ?? ''];
  const hasOptional = (name: 'preferredName' | 'pronoun', value?: string) =>
    worker && !isCompany && (optionalFields[name] || value?.trim() || isAdminMode);
  const codeNameOf = <C extends string>(
    codes: readonly C[],
    kind: 'gender' | 'origin',
    code?: string | null,
  ) => (codes.includes(code as C) ? text(`people.${kind}.${code}` as Key) : code);

  return (
    <QelCard
      header={
        <span data-testid="vandrel.peopleWeb.personalView.quon-header">
          {text(isCompany ? 'people.personal.contractor' : 'people.personal.title')}
        </span>
      }
      headerActions={<EditButton part="personal" />}
    >
      <Facts>
        {isCompany ? (
          <Row id="personalSection.name" label="people.personal.companyName">
            {worker.companyName}
          </Row>
        ) : (
          <Row id="personalSection.legalName" label="people.personal.legalName">
            {formatLegalName(demographic)}
          </Row>
        )}
        {hasOptional('preferredName', preferredFirstName) && (
          <Row id="personalSection.preferredFirstName" label="people.personal.preferredFirstName">
            {preferredFirstName}
          </Row>
        )}
        {hasOptional('preferredName', preferredLastName) && (
          <Row id="personalSection.preferredLastName" label="people.personal.preferredLastName">
            {preferredLastName}
          </Row>
        )}
        <Row
          id="personalSection.taxpayerId"
          label={
            isCompanyTaxIdType(taxId?.type) ? 'people.personal.federalId' : 'people.personal.ssn'
          }
        >
          <TextOrDots text={taxId && taxIdText(taxId)} />
        </Row>
        {!isCompany && (
          <Row id="personalSection.birthDate" label="people.personal.birthday">
            <TextOrDots text={dateOfBirth && birthdayText(dateOfBirth)} />
          </Row>
        )}
        {canShowAge && (
          <Row id="personalSection.age" label="people.personal.age">
            {ageText(dateOfBirth)}
          </Row>
        )}
        {worker && !isCompany && (
          <Row id="personalSection.sex" label="people.personal.sex">
            {sex ? text(`people.sex.${sex}`) : worker.demographic?.gender}
          </Row>
        )}
        {worker && !isCompany && optionalFields.nonBinaryGender && (
          <Row id="personalSection.genderIdentity" label="people.personal.genderIdentity">
            <TextOrDots
              text={codeNameOf(genderIdentities, 'gender', worker.demographic?.nonBinaryGender)}
            />
          </Row>
        )}
        {hasOptional('pronoun', pronoun) && (
          <Row id="personalSection.pronouns" label="people.personal.pronouns">
            {pronoun}
          </Row>
        )}
        {worker && (
          <>
            <Row
              id={`personalSection.${isEmployee ? 'employmentId' : 'contractorId'}`}
              label={isEmployee ? 'people.personal.employeeId' : 'people.personal.contractorId'}
            >
              {worker.employeeId}
            </Row>
            <Row id="personalSection.clockId" label="people.personal.clockId">
              {worker.clockId}
            </Row>
          </>
        )}
        {worker && !isCompany && (
          <Row id="personalSection.ethnicOrigin" label="people.personal.ethnicOrigin">
            {codeNameOf(ethnicOrigins, 'origin', worker.ethnicity)}
          </Row>
        )}
      </Facts>
    </QelCard>
  );
}

export function AddressSection() {
  const text = useText<Key>();
  const { record, isAdminMode, edit } = usePersonalSectionsData();
  const { delivery, residential, isOnlyOne } = personAddressTexts(record.selectedPersonal);
  const dates = useDates();
  const coming = comingAddress(record);
  const mustAskAdministrator = !isAdminMode && !edit && !record.changeRequest;
  return (
    <QelCard
      header="people.personal.addresses"
      description={mustAskAdministrator ? text('people.personal.addresses.own') : undefined}
      headerActions={<EditButton part="address" text="people.edit.address" />}
      className="people-addresses"
    >
      <Facts>
        {isOnlyOne ? (
          <Row id="addressSection.Address" label="people.personal.address">
            {delivery || residential}
          </Row>
        ) : (
          <>
            <Row id="addressSection.deliveryAddress" label="people.personal.deliveryAddress">
              {delivery}
            </Row>
            <Row id="addressSection.residentialAddress" label="people.personal.residentialAddress">
              {residential}
            </Row>
          </>
        )}
      </Facts>
      {coming?.text && (
        <p className="people-note">
          {text('people.personal.comingAddress', dates.day(coming.day), coming.text)}
        </p>
      )}
    </QelCard>
  );
}

export function ContactSection() {
  const text = useText<Key>();
  const { record, edit } = usePersonalSectionsData();
  const { worker, user } = record.selectedPersonal;
  const contactGroups = contactsIn(worker?.communication, user?.communication);
  if (contactGroups.length === 0 && !edit) return null;
  return (
    <QelCard
      header="people.personal.contact"
      headerActions={<EditButton part="contact" text="people.edit.contact" />}
    >
      {contactGroups.length === 0 && (
        <p className="people-note">{text('people.personal.noContact')}</p>
      )}
      <Facts>
        {contactGroups.map(({ type, contacts }) => (
          <Row key={type} id={`contactSection.${type}`} label={`people.contact.${type}`}>
            {contacts.map(({ phone, email }) => (
              <span key={phone ?? email} className="people-contact">
                {email ? <EmailLink email={email} /> : phone && <PhoneLink phone={phone} />}
              </span>
            ))}
          </Row>
        ))}
      </Facts>
    </QelCard>
  );
}

export function AvatarSection({ onUpdate }: { onUpdate?: () => void }) {
  const text = useText<Key>();
  const { selectedPersonal } = usePersonalSectionsData().record;
  const { worker } = selectedPersonal;
  if (worker?.isCompanyContractor) return null;
  return (
    <div className="people-avatar" data-testid="vandrel.peopleWeb.personalAvatar.layoutGrid">
      <QelAvatar
        imageId={worker?.photoId}
        initials={initialsOf(demographicOf(selectedPersonal) ?? {})}
        color={2}
        autoId="vandrel.peopleWeb.personalAvatar.avatar"
      />
      <span>{text('people.personal.picture')}</span>
      {onUpdate && (
        <QelButton
          kind="tertiary"
          size="small"
          text="people.personal.updatePicture"
          autoId="vandrel.peopleWeb.personalAvatar.updateButton"
          onClick={onUpdate}
        />
      )}
    </div>
  );
}
