import '../person/person.css';
import './adding.css';
import { AddressFields } from '@vandrel/company/address-fields';
import { addDays, today } from '@vandrel/core/day';
import type { EditDrawer } from '@vandrel/framework/edit-drawer';
import { DayField } from '@vandrel/framework/kit/day-field';
import { QelCheck, QelField, QelRadios } from '@vandrel/framework/kit/field';
import { useText } from '@vandrel/framework/locale';
import { type AddingChoices, type NewWorkerType, newWorkerTypes } from '@vandrel/people/adding';
import { observer } from 'mobx-react-lite';
import { useId } from 'react';
import type { Key } from '../texts/en';
import { PayFields } from './pay-fields';
import { type FieldRow, personRows, unitsAt, type WorkerForm, workRows } from './worker-form';

const isCompany = (addType: NewWorkerType) => addType === newWorkerTypes.companyContractor;
const kinds = Object.values(newWorkerTypes).map(
  (one) => [one, `people.add.kind.${one}` satisfies Key] as const,
);
/** Returns only the kinds for companies, or only those for people. */
const kindsLike = (addType: NewWorkerType) =>
  kinds.filter(([kind]) => isCompany(kind) === isCompany(addType));

interface WorkerFieldsProps {
  edit: EditDrawer<WorkerForm>;
  choices: AddingChoices;
}

/**
 * The fields for a new person. Place them within an element with the class `people-adding`. For a
 * returning worker, they only ask about the job.
 */
export const WorkerFields = observer(function WorkerFields({ edit, choices }: WorkerFieldsProps) {
  const text = useText<Key>();
  const form = edit.value!;
  return (
    <>
      <QelRadios
        {...edit.field('addType')}
        label="people.add.kind"
        options={form.isKnown ? kindsLike(form.addType) : kinds}
        onChange={(addType) => {
          const isOfSameKind = isCompany(addType) === isCompany(form.addType);
          edit.change({
            addType,
            ...(!isOfSameKind && { taxId: form.otherTaxId, otherTaxId: form.taxId }),
          });
        }}
      />
      {!form.isKnown && (
        <>
          <Rows rows={personRows} edit={edit} form={form} choices={choices} />
          <Address edit={edit} form={form} />
        </>
      )}
      <section className="people-fields">
        <h3>{text('people.add.work')}</h3>
        <Rows rows={workRows} edit={edit} form={form} choices={choices} />
      </section>
    </>
  );
});

interface PartProps {
  edit: WorkerFieldsProps['edit'];
  form: WorkerForm;
}

function Address({ edit, form: { addType, address, hasAddress } }: PartProps) {
  const label: Key = isCompany(addType) ? 'people.add.hasAddress.company' : 'people.add.hasAddress';
  return (
    <>
      <QelCheck {...edit.field('hasAddress')} label={label} />
      {hasAddress && (
        <AddressFields
          namePrefix="address."
          value={address}
          onFieldsChange={(fields) => edit.change({ address: { ...address, ...fields } })}
        />
      )}
    </>
  );
}

interface RowsProps extends PartProps {
  rows: readonly FieldRow[];
  choices: AddingChoices;
}

/** Returns the ids for `aria-describedby`, or `undefined` if there are none. */
const describedBy = (...ids: (string | false | undefined)[]) =>
  ids.filter(Boolean).join(' ') || undefined;

const Rows = ({ rows, ...props }: RowsProps) =>
  rows
    .filter(({ requirements }) => requirements[props.form.addType])
    .map((row) => <Row key={row.name} row={row} {...props} />);

function Row({ row, edit, form, choices }: Omit<RowsProps, 'rows'> & { row: FieldRow }) {
  const { name, requirements, label, companyLabel, error, type, pattern, inputMode, isSecret } =
    row;
  const text = useText<Key>();
  const jobTitlesId = useId();
  const hintId = useId();
  const { addType } = form;
  const field = {
    ...edit.field(name),
    label: (isCompany(addType) && companyLabel) || label,
    required: requirements[addType] === 'required',
    error,
  };
  if (name === 'pay') {
    const per = addType === newWorkerTypes.employee ? edit.field('per') : undefined;
    // The pay of a person who was paid before can't be entered later, so it is required now.
    return <PayFields pay={edit.field(name)} per={per} required={form.isKnown} />;
  }
  if (name === 'birthDate') return <DayField {...field} max={addDays(today(), -1)} />;
  if (name === 'locationId' || name === 'organizationUnitId') {
    const { locations = [] } = choices;
    const places = name === 'locationId' ? locations : unitsAt(choices, form.locationId);
    const options = places.map((place) => [place.id, place.name] as const);
    return options.length > 0 && <QelField {...field} empty="people.add.later" options={options} />;
  }
  const isInvited = name === 'email' && addType === newWorkerTypes.employee;
  const input = (
    <QelField {...field}>
      {(control) => (
        <>
          <input
            {...control}
            aria-describedby={describedBy(control['aria-describedby'], isInvited && hintId)}
            type={type}
            pattern={pattern}
            inputMode={inputMode}
            className={isSecret ? 'people-secret' : undefined}
            maxLength={80}
            list={name === 'jobTitle' ? jobTitlesId : undefined}
          />
          {name === 'jobTitle' && (
            <datalist id={jobTitlesId}>
              {choices.jobTitles?.map((jobTitle) => (
                <option key={jobTitle} value={jobTitle} />
              ))}
            </datalist>
          )}
        </>
      )}
    </QelField>
  );
  if (!isInvited) return input;
  return (
    <div>
      {input}
      <p id={hintId}>{text('people.add.emailText')}</p>
    </div>
  );
}
