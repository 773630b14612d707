import './adding.css';
import { AddressFields } from '@vandrel/company/address-fields';
import { useController } from '@vandrel/framework/controller';
import { QelAlert } from '@vandrel/framework/kit/alert';
import { EditFrame } from '@vandrel/framework/kit/edit-frame';
import { QelCheck, QelField, QelRadios } from '@vandrel/framework/kit/field';
import { QelFigureField } from '@vandrel/framework/kit/figure-field';
import { useText } from '@vandrel/framework/locale';
import { type AddingChoices, type AddType, addTypes } from '@vandrel/people/adding';
import { nameOf } from '@vandrel/people/person';
import { observer } from 'mobx-react-lite';
import { useId } from 'react';
import { Refused } from '../person/refused';
import type { Key } from '../texts/en';
import { AddingController } from './adding-controller';
import { amountIn, type FieldRow, personRows, type WorkerForm, workRows } from './worker-form';

/** Its number is another one than a person’s. */
const isCompany = (addType: AddType) => addType === addTypes.companyContractor;
const kinds = Object.values(addTypes).map((one) => [one, `people.add.kind.${one}` satisfies Key] as const);

/** Adds an employee or a contractor to the people of a company, also one who was hired out of an application. */
export const AddWorkerDrawer = observer(function AddWorkerDrawer() {
  const text = useText<Key>();
  const controller = useController(() => new AddingController());
  const { edit, choices } = controller;
  const { value, context } = edit;
  const isClosed = value !== undefined && !choices;
  return (
    <EditFrame
      edit={edit}
      title={text('people.add.open')}
      subtitle={value && controller.company.displayName}
      save={isClosed ? null : ('people.add.save' satisfies Key)}
    >
      {(form) =>
        choices ? (
          <div className="people-adding">
            {context?.worker?.applicationId && <QelAlert status="INFORMATION" text="people.add.hired" args={[nameOf(context.worker)]} />}
            <QelRadios
              {...edit.field('addType')}
              label="people.add.kind"
              options={kinds}
              onChange={(addType) => {
                const isOfSameKind = isCompany(addType) === isCompany(form.addType);
                edit.change({ addType, ...(!isOfSameKind && { taxId: '' }) });
              }}
            />
            <Rows rows={personRows} controller={controller} form={form} choices={choices} />
            <Address controller={controller} form={form} />
            <section>
              <h3>{text('people.add.work')}</h3>
              <Rows rows={workRows} controller={controller} form={form} choices={choices} />
            </section>
          </div>
        ) : (
          <Refused refusal="closed" />
        )
      }
    </EditFrame>
  );
});

interface PartProps {
  controller: AddingController;
  form: WorkerForm;
}

function Address({ controller: { edit }, form: { addType, address, hasAddress } }: PartProps) {
  const label: Key = isCompany(addType) ? 'people.add.hasAddress.company' : 'people.add.hasAddress';
  return (
    <>
      <QelCheck {...edit.field('hasAddress')} label={label} />
      {hasAddress && (
        <AddressFields prefix="address." value={address} onChange={(fields) => edit.change({ address: { ...address, ...fields } })} />
      )}
    </>
  );
}

interface RowsProps extends PartProps {
  rows: readonly FieldRow[];
  choices: AddingChoices;
}

const Rows = ({ rows, ...props }: RowsProps) =>
  rows.filter(({ of }) => of[props.form.addType]).map((row) => <Row key={row.name} {...row} {...props} />);

function Row({
  name,
  of,
  label,
  ofCompany,
  error,
  type,
  pattern,
  isSecret,
  controller,
  form,
  choices,
}: FieldRow & Omit<RowsProps, 'rows'>) {
  const { edit } = controller;
  const titles = useId();
  const { addType } = form;
  const field = {
    ...edit.field(name),
    label: (isCompany(addType) && ofCompany) || label,
    required: of[addType] === 'required',
    error,
  };
  if (name === 'pay')
    return (
      <>
        <QelFigureField {...field} read={amountIn} />
        {addType === addTypes.employee && (
          <QelField
            {...edit.field('per')}
            onChange={(per) => edit.field('per').onChange(per as WorkerForm['per'])}
            label="people.add.per"
            options={[
              ['HOUR', 'people.add.per.HOUR'],
              ['YEAR', 'people.add.per.YEAR'],
            ]}
          />
        )}
      </>
    );
  const { units = [], locations = [], jobTitles = [] } = choices;
  const listed = { organizationUnitId: units, locationId: locations }[name as string];
  if (listed) {
    const options = listed.map((one) => [one.id, one.name] as const);
    return options.length > 0 && <QelField {...field} empty="people.add.later" options={options} />;
  }
  return (
    <QelField {...field}>
      {(control) => (
        <>
          <input
            {...control}
            type={type}
            pattern={pattern}
            className={isSecret ? 'people-secret' : undefined}
            autoComplete="off"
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
}
