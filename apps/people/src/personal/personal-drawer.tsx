import '../person/person.css';
import { AddressFields } from '@vandrel/company/address-fields';
import { type Day, today } from '@vandrel/core/day';
import { phonePattern } from '@vandrel/core/phone';
import { useController } from '@vandrel/framework/controller';
import { EditDrawer } from '@vandrel/framework/edit-drawer';
import { logAndSwallow, objection } from '@vandrel/framework/errors';
import { QelButton } from '@vandrel/framework/kit/button';
import { useDates } from '@vandrel/framework/kit/dates';
import { EditDrawerFrame } from '@vandrel/framework/kit/edit-drawer-frame';
import { QelField } from '@vandrel/framework/kit/field';
import { useText } from '@vandrel/framework/locale';
import type { Rights } from '@vandrel/framework/rights';
import type { PersonKey } from '@vandrel/people/person';
import type { SavedPersonal } from '@vandrel/people/records';
import { isEmptyObject } from 'es-toolkit';
import { observer } from 'mobx-react-lite';
import type { ReactNode } from 'react';
import {
  peopleService,
  personAddressParams,
  refreshOnFailure,
  tellNames,
  tellPersonChange,
} from '../data/people-service';
import type { RecordRight } from '../person/rights';
import { taxIdPattern } from '../person/tax-id-pattern';
import type { Key } from '../texts/en';
import { comingAddress, comingName } from './changes';
import {
  changeIn,
  formOf,
  formOn,
  hasTwoAddresses,
  otherTaxId,
  type PersonalForm,
  recordOnEnteredDay,
  withEffectiveDate,
} from './personal-form';
import { type PersonalRecord, recordFrom } from './personal-record';
import { personalAsSeen } from './seen';
import { isCompanyTaxIdType } from './text-or-dots';

/** The parts of a record that are edited separately. */
export type RecordPart = 'personal' | 'address' | 'contact';
export interface PersonalDrawerContext {
  person: PersonKey;
  /**
   * The person's name, which a phone shows nowhere else while the drawer is open. Missing if the
   * user edits their own record.
   */
  name?: string;
  record: PersonalRecord;
  rights: Rights<RecordRight>;
  part: RecordPart;
}

/** Loads the saved record, because some services don't return it after a save. */
async function loadSavedPersonal(person: PersonKey): Promise<SavedPersonal> {
  const [personal, changeRequest] = await Promise.all([
    peopleService.personal(personAddressParams(person)),
    peopleService.pendingChange(personAddressParams(person)),
  ]);
  return { personal, changeRequest };
}

function personalDrawer() {
  /** The record as the service returned it before this save. */
  let currentRecord: PersonalRecord;
  const edit: EditDrawer<PersonalForm, PersonalDrawerContext> = new EditDrawer({
    open: ({ record }: PersonalDrawerContext) => formOn(record),
    async loadCurrent({ person, record, rights }) {
      // If the response of an earlier save was lost, that change may now wait for approval.
      const mayWait = record.changeRequest !== undefined || edit.knownRecord.isInDoubt;
      const request = mayWait
        ? await peopleService.pendingChange(personAddressParams(person))
        : undefined;
      if (record.changeRequest && !request?.mayReplace) {
        tellPersonChange(person);
        throw objection('people.approval.settled');
      }
      const ownRequest = request?.mayReplace ? request : undefined;
      const personal = await peopleService.personal(personAddressParams(person));
      currentRecord = recordFrom(personalAsSeen(personal, rights), {
        today: today(),
        changeRequest: ownRequest,
      });
      const { effectiveDate, taxId } = edit.value!;
      return {
        ...formOn(currentRecord, effectiveDate),
        taxId: otherTaxId(taxId, record, currentRecord),
      };
    },
    async save(form, { person, record }): Promise<Key | undefined> {
      const change = changeIn(form, currentRecord);
      // True if nothing is left to change, because an earlier save arrived although its response
      // was lost.
      const isAlreadySaved = isEmptyObject(change);
      const savedChange = isAlreadySaved ? changeIn(form, record) : change;
      if (isEmptyObject(savedChange)) {
        if (form.effectiveDate !== record.today) throw objection('people.edit.sameThen');
        return undefined;
      }
      const saving = () =>
        refreshOnFailure(person, peopleService.savePersonal(personAddressParams(person), change));
      const answer = isAlreadySaved ? undefined : await saving();
      const savedPersonal =
        answer ??
        (await loadSavedPersonal(person).catch(logAndSwallow('It is saved all the same.')));
      if (!savedPersonal) {
        // The saved record can't be loaded here. The page loads it again and shows whether the
        // change is pending.
        tellPersonChange(person);
        return undefined;
      }
      tellNames(person, savedPersonal);
      if (savedPersonal.changeRequest) return 'people.edit.waiting';
      if (currentRecord.changeRequest) return 'people.approval.canceled';
      // If the change takes effect on another day, the record of today looks unchanged, so the
      // message names the day.
      const isForOtherDay =
        savedChange.effectiveDate !== undefined && savedChange.effectiveDate !== today();
      return isForOtherDay ? 'people.edit.savedForDay' : 'people.edit.saved';
    },
    toast: (saved?: Key) => saved,
  });
  return edit;
}

/** Cancels a pending change by requesting the current values instead. */
function cancelRequest(
  edit: EditDrawer<PersonalForm, PersonalDrawerContext>,
  { changeRequest, ...record }: PersonalRecord,
): Promise<void> {
  const { effectiveDate = today(), wished = {} } = changeRequest!;
  const currentTaxId = record.selectedPersonal.worker?.taxIdentification?.id ?? '';
  const taxId = wished.taxId ? currentTaxId : '';
  edit.change({ ...formOn(record, effectiveDate), effectiveDate, taxId });
  return edit.save();
}

interface FieldsProps {
  edit: EditDrawer<PersonalForm, PersonalDrawerContext>;
  context: PersonalDrawerContext;
}

const autoId = 'vandrel.peopleWeb.personalView.edit';

interface EffectiveDateFieldProps extends FieldsProps {
  label: Key;
  comingChangeIn: typeof comingName;
}

/**
 * The field for the day on which the change takes effect. A note below it names the next planned
 * change.
 */
function EffectiveDateField({
  edit,
  context: { record },
  label,
  comingChangeIn,
}: EffectiveDateFieldProps) {
  const text = useText<Key>();
  const dates = useDates();
  const coming = comingChangeIn(recordOnEnteredDay(record, edit.value!.effectiveDate));
  const choose = (day: Day) => {
    edit.knownRecord.latest = formOn(record, day);
    edit.change(withEffectiveDate(day, edit.value!, record));
  };
  return (
    <div>
      <QelField
        {...edit.field('effectiveDate')}
        type="date"
        label={label}
        required
        error="people.names.fromMissing"
        onChange={choose}
      />
      {coming?.text && (
        <p className="people-note">
          {text('people.personal.comingAddress', dates.day(coming.day), coming.text)}
        </p>
      )}
    </div>
  );
}

function PersonalFields({ edit, context }: FieldsProps) {
  const text = useText<Key>();
  const { record, rights } = context;
  const { worker, user } = record.selectedPersonal;
  const taxId = worker?.taxIdentification ?? user?.taxIdentification;
  const isCompany = worker?.isCompanyContractor === true;
  const storedForm = formOf(record);
  return (
    <>
      {isCompany ? (
        <QelField
          {...edit.field('companyName')}
          label="people.personal.companyName"
          required
          error="people.names.missing"
        />
      ) : (
        <>
          <QelField
            {...edit.field('firstName')}
            label="people.names.legalFirst"
            required={storedForm.firstName !== ''}
            error="people.names.missing"
            autoId={`${autoId}.firstNameControl.legalFirstName`}
          >
            {(control) => (
              <input {...control} data-testid={`${autoId}.firstNameControl.legalFirstNameInput`} />
            )}
          </QelField>
          <QelField
            {...edit.field('lastName')}
            label="people.names.legalLast"
            // Some people have only one name.
            required={storedForm.lastName !== ''}
            error="people.names.missing"
            autoId={`${autoId}.lastNameControl.legalLastName`}
          >
            {(control) => (
              <input {...control} data-testid={`${autoId}.lastNameControl.legalLastNameInput`} />
            )}
          </QelField>
        </>
      )}
      <EffectiveDateField
        edit={edit}
        context={context}
        label="people.names.from"
        comingChangeIn={comingName}
      />
      {rights.taxId.isEnabled && (
        <div>
          <QelField
            {...edit.field('taxId')}
            label={
              isCompany || isCompanyTaxIdType(taxId?.type)
                ? 'people.personal.federalId'
                : 'people.personal.ssn'
            }
            required={Boolean(record.changeRequest?.wished?.taxId)}
            error="people.add.taxIdWrong"
          >
            {(control) => (
              <input
                {...control}
                pattern={taxIdPattern}
                inputMode="numeric"
                className="people-secret"
                data-secret
                maxLength={20}
              />
            )}
          </QelField>
          {taxId?.id && <p>{text('people.edit.taxIdStays', taxId.id.slice(-4))}</p>}
        </div>
      )}
      {rights.birthDate.isEnabled && !rights.birthDate.isMasked && !isCompany && (
        <QelField
          {...edit.field('birthDate')}
          type="date"
          label="people.personal.birthday"
          required={storedForm.birthDate !== ''}
          error="people.edit.birthDateMissing"
        />
      )}
      {!isCompany && (
        <>
          <QelField
            {...edit.field('preferredFirstName')}
            label="people.personal.preferredFirstName"
          />
          <QelField
            {...edit.field('preferredLastName')}
            label="people.personal.preferredLastName"
          />
          <QelField {...edit.field('pronoun')} label="people.personal.pronouns" />
        </>
      )}
    </>
  );
}

function ContactFields({ edit }: FieldsProps) {
  return (
    <>
      <QelField
        {...edit.field('personalEmail')}
        type="email"
        label="people.contact.personalEmail"
        error="people.add.emailWrong"
      />
      <QelField
        {...edit.field('workEmail')}
        type="email"
        label="people.contact.workEmail"
        error="people.add.emailWrong"
      />
      <QelField
        {...edit.field('mobilePhone')}
        label="people.contact.mobilePhone"
        error="people.add.phoneWrong"
      >
        {(control) => <input {...control} type="tel" pattern={phonePattern} />}
      </QelField>
    </>
  );
}

function AddressesFields({ edit, context }: FieldsProps) {
  const text = useText<Key>();
  const form = edit.value!;
  const record = recordOnEnteredDay(context.record, form.effectiveDate);
  const storedForm = formOf(record);
  const hasTwo = hasTwoAddresses(record);
  const addressNames = hasTwo ? (['address', 'deliveryAddress'] as const) : (['address'] as const);
  return (
    <>
      <EffectiveDateField
        edit={edit}
        context={context}
        label="people.edit.addressFrom"
        comingChangeIn={comingAddress}
      />
      {addressNames.map((name) => (
        <section key={name} className="people-fields">
          {hasTwo && (
            <h3>
              {text(
                name === 'address'
                  ? 'people.personal.residentialAddress'
                  : 'people.personal.deliveryAddress',
              )}
            </h3>
          )}
          <AddressFields
            namePrefix={`${name}.`}
            value={form[name]}
            storedAddress={storedForm[name]}
            onFieldsChange={(fields) => edit.change({ [name]: { ...form[name], ...fields } })}
          />
        </section>
      ))}
    </>
  );
}

const parts: Record<RecordPart, { title: Key; Fields(props: FieldsProps): ReactNode }> = {
  personal: { title: 'people.edit.personal', Fields: observer(PersonalFields) },
  address: { title: 'people.edit.address', Fields: observer(AddressesFields) },
  contact: { title: 'people.edit.contact', Fields: observer(ContactFields) },
};

export const PersonalDrawer = observer(function PersonalDrawer() {
  const edit = useController(personalDrawer);
  const { part = 'personal', record, name } = edit.context ?? {};
  const { title, Fields } = parts[part];
  return (
    <EditDrawerFrame
      edit={edit}
      title={title}
      subtitle={record?.changeRequest ? 'people.approval.replaced' : name}
      actions={
        record?.changeRequest && (
          <QelButton
            kind="tertiary"
            destructive
            text="people.approval.cancel"
            onClick={() => void cancelRequest(edit, record)}
          />
        )
      }
    >
      {() => <Fields edit={edit} context={edit.context!} />}
    </EditDrawerFrame>
  );
});
