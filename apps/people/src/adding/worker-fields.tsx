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
        options={
          form.isKnown
            ? kinds.filter(([kind]) => isCompany(kind) === isCompany(form.addType))
            : kinds
        }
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

const Rows = ({ rows, ...props }: RowsProps) =>
  rows
    .filter(({ requirements }) => requirements[props.form.addType])
    .map((row) => <Row key={row.name} {...row} {...props} />);

function Row({
  name,
  requirements,
  label,
  ofCompany,
  error,
  type,
  pattern,
  inputMode,
  isSecret,
  edit,
  form,
  choices,
}: FieldRow & Omit<RowsProps, 'rows'>) {
  const text = useText<Key>();
  const titles = useId();
  const hint = useId();
  const { addType } = form;
  const { locations = [], jobTitles = [] } = choices;
  const field = {
    ...edit.field(name),
    label: (isCompany(addType) && ofCompany) || label,
    required: requirements[addType] === 'required',
    error,
  };
  if (name === 'pay') {
    const per = addType === newWorkerTypes.employee ? edit.field('per') : undefined;
    // The pay of a person who was paid before can't be entered later, so it is required now.
    return <PayFields pay={edit.field(name)} per={per} required={form.isKnown} />;
  }
  if (name === 'birthDate') return <DayField {...field} max={addDays(today(), -1)} />;
  const listed = { organizationUnitId: unitsAt(choices, form.locationId), locationId: locations }[
    name as string
  ];
  if (listed) {
    const options = listed.map((one) => [one.id, one.name] as const);
    return options.length > 0 && <QelField {...field} empty="people.add.later" options={options} />;
  }
  const isInvited = name === 'email' && addType === newWorkerTypes.employee;
  const input = (
    <QelField {...field}>
      {(control) => (
        <>
          <input
            {...control}
            aria-describedby={
              [control['aria-describedby'], isInvited && hint].filter(Boolean).join(' ') ||
              undefined
            }
            type={type}
            pattern={pattern}
            inputMode={inputMode}
            className={isSecret ? 'people-secret' : undefined}
            maxLength={80}
            list={name === 'jobTitle' ? titles : undefined}
          />
          {name === 'jobTitle' && (
            <datalist id={titles}>
              {jobTitles.map((one) => (
                <option key={one} value={one} />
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
      <p id={hint}>{text('people.add.emailText')}</p>
    </div>
  );
}
