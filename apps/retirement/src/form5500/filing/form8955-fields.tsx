import { useController } from '@vandrel/framework/controller';
import { EditFields } from '@vandrel/framework/kit/edit-fields';
import { Fact, Facts } from '@vandrel/framework/kit/facts';
import { useText } from '@vandrel/framework/locale';
import { observer } from 'mobx-react-lite';
import { formatDigits } from '../../shared/digits-input';
import { slashedDayText } from '../../shared/typed-cell';
import { type Filing, type Form8955, type Form8955Field, filingExtensions } from '../records';
import { fieldsForm, isAsked, valuesOf } from './form8955';
import {
  type CellPlace,
  GridRadioGroup,
  GridTextInput,
  type RadioCellProps,
  type TextCellProps,
} from './form8955-cells';
import type { Key } from './texts/en';

type Described = CellPlace &
  Partial<Pick<RadioCellProps, 'options' | 'rowLayout'>> &
  Partial<TextCellProps>;

/** For questions that are answered with "Y" or an empty value. */
const yesOrNone: RadioCellProps['options'] = [
  ['Y', 'form8955.yes'],
  ['', 'form8955.no'],
];
const employerNumber = { shape: '##-#######', error: 'form8955.wrong.ein' } as const;
const phone = { shape: '(###) ###-####', type: 'tel', error: 'form8955.wrong.phone' } as const;
const needed = { required: true, error: 'form8955.wrong.missing' } as const;

/** The parts of the form. Their fields are in a grid with four columns. */
const parts: readonly (readonly [title: Key, fields: Partial<Record<Form8955Field, Described>>])[] =
  [
    [
      'form8955.part.year',
      {
        planYearBegin: { row: 1, column: 1, span: 2, type: 'date', ...needed },
        planYearEnd: { row: 1, column: 3, span: 2, type: 'date', ...needed },
        isAmended: { row: 2, column: 1, span: 2, options: yesOrNone, rowLayout: true },
        extension: {
          row: 2,
          column: 3,
          span: 2,
          options: filingExtensions.map((one) => [one, `form8955.extension.${one}`]),
        },
        specialExtension: { row: 3, column: 1, span: 4, ...needed },
      },
    ],
    [
      'form8955.part.plan',
      {
        planName: { row: 1, column: 1, span: 3, ...needed },
        planNumber: {
          row: 1,
          column: 4,
          span: 1,
          shape: '###',
          required: true,
          error: 'form8955.wrong.planNumber',
        },
      },
    ],
    [
      'form8955.part.sponsor',
      {
        sponsorName: { row: 1, column: 1, span: 2, ...needed },
        sponsorEin: { row: 1, column: 3, span: 1, required: true, ...employerNumber },
        sponsorPhone: { row: 1, column: 4, span: 1, ...phone },
        sponsorStreet: { row: 2, column: 1, span: 4 },
        sponsorCity: { row: 3, column: 1, span: 2 },
        sponsorState: {
          row: 3,
          column: 3,
          span: 1,
          pattern: '[A-Z]{2}',
          maxLength: 2,
          error: 'form8955.wrong.state',
        },
        sponsorZip: {
          row: 3,
          column: 4,
          span: 1,
          pattern: '\\d{5}(-?\\d{4})?',
          maxLength: 10,
          error: 'form8955.wrong.zip',
        },
      },
    ],
    [
      'form8955.part.administrator',
      {
        isAdministratorSponsor: { row: 1, column: 1, span: 4, options: yesOrNone, rowLayout: true },
        administratorName: { row: 2, column: 1, span: 2, ...needed },
        administratorEin: { row: 2, column: 3, span: 1, ...employerNumber },
        administratorPhone: { row: 2, column: 4, span: 1, ...phone },
      },
    ],
    [
      'form8955.part.notices',
      {
        noticesSent: {
          row: 1,
          column: 1,
          span: 4,
          rowLayout: true,
          options: [
            ['Y', 'form8955.yes'],
            ['N', 'form8955.no'],
          ],
        },
      },
    ],
  ];

interface FieldsProps {
  filing: Filing;
  record: Form8955;
}

export const Form8955Fields = observer(function Form8955Fields({ filing, record }: FieldsProps) {
  const text = useText<Key>();
  const edit = useController(() => fieldsForm(filing, record));
  const cell = ([name, { options, rowLayout, ...described }]: [Form8955Field, Described]) => {
    const { shape } = described;
    const { value, onChange } = edit.field(name);
    const given = { ...described, name, label: `form8955.field.${name}` as const, value };
    if (options)
      return (
        <GridRadioGroup
          key={name}
          {...given}
          options={options}
          rowLayout={rowLayout}
          onChange={onChange}
        />
      );
    const change = (typed: string) =>
      onChange(shape && shape !== employerNumber.shape ? typed.replace(/\D/g, '') : typed);
    return <GridTextInput key={name} {...given} onChange={change} />;
  };
  return (
    <EditFields edit={edit} className="ssa-form" save="qel.core.label.save">
      {(values) =>
        parts.map(([title, fields]) => (
          <fieldset key={title}>
            <legend>{text(title)}</legend>
            <div className="ssa-grid">{fieldsIn(fields, values).map(cell)}</div>
          </fieldset>
        ))
      }
    </EditFields>
  );
});

const fieldsIn = (
  fields: Partial<Record<Form8955Field, Described>>,
  values: ReturnType<typeof valuesOf>,
) =>
  (Object.entries(fields) as [Form8955Field, Described][]).filter(([name]) =>
    isAsked(name, values),
  );

/** Shows the fields as text, for users who can't edit them. */
export function Form8955Facts({ record }: Pick<FieldsProps, 'record'>) {
  const text = useText<Key>();
  const values = valuesOf(record);
  const written = ([name, { options, shape, type }]: [Form8955Field, Described]) => {
    const value = values[name];
    const option = options?.find(([one]) => one === value);
    if (option) return text(option[1]);
    if (type === 'date' && value) return slashedDayText(value);
    return shape ? formatDigits(value, shape) : value;
  };
  return parts.map(([title, fields]) => {
    const known = fieldsIn(fields, values).filter((field) => written(field));
    return (
      known.length > 0 && (
        <section key={title} className="ssa-facts">
          <h3>{text(title)}</h3>
          <Facts>
            {known.map((field) => (
              <Fact key={field[0]} label={`form8955.field.${field[0]}` satisfies Key}>
                {written(field)}
              </Fact>
            ))}
          </Facts>
        </section>
      )
    );
  });
}
