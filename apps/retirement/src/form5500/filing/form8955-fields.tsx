import { useController } from '@vandrel/framework/controller';
import { EditFields } from '@vandrel/framework/kit/edit-fields';
import { Fact, Facts } from '@vandrel/framework/kit/facts';
import { useText } from '@vandrel/framework/locale';
import { observer } from 'mobx-react-lite';
import { formatDigits } from '../../shared/digits-input';
import { slashedDayText } from '../../shared/typed-cell';
import { type Filing, type Form8955, type Form8955Field, filingExtensions } from '../records';
import { type Form8955Values, fieldApplies, fieldsForm, valuesOf } from './form8955';
import {
  type CellPlace,
  GridRadioGroup,
  GridTextInput,
  type RadioCellProps,
  type TextCellProps,
} from './form8955-cells';
import type { Key } from './texts/en';

type FieldSettings = CellPlace &
  Partial<Pick<RadioCellProps, 'options' | 'rowLayout'>> &
  Partial<TextCellProps>;

/** For questions that are answered with "Y" or an empty value. */
const yesOrNone: RadioCellProps['options'] = [
  ['Y', 'form8955.yes'],
  ['', 'form8955.no'],
];
const employerNumber = { shape: '##-#######', error: 'form8955.wrong.ein' } as const;
const phone = { shape: '(###) ###-####', type: 'tel', error: 'form8955.wrong.phone' } as const;
const requiredField = { required: true, error: 'form8955.wrong.missing' } as const;

interface FormPart {
  title: Key;
  fields: Partial<Record<Form8955Field, FieldSettings>>;
}

/** The parts of the form. Their fields are in a grid with four columns. */
const parts: readonly FormPart[] = [
  {
    title: 'form8955.part.year',
    fields: {
      planYearBegin: { row: 1, column: 1, span: 2, type: 'date', ...requiredField },
      planYearEnd: { row: 1, column: 3, span: 2, type: 'date', ...requiredField },
      isAmended: { row: 2, column: 1, span: 2, options: yesOrNone, rowLayout: true },
      extension: {
        row: 2,
        column: 3,
        span: 2,
        options: filingExtensions.map((one) => [one, `form8955.extension.${one}`]),
      },
      specialExtension: { row: 3, column: 1, span: 4, ...requiredField },
    },
  },
  {
    title: 'form8955.part.plan',
    fields: {
      planName: { row: 1, column: 1, span: 3, ...requiredField },
      planNumber: {
        row: 1,
        column: 4,
        span: 1,
        shape: '###',
        required: true,
        error: 'form8955.wrong.planNumber',
      },
    },
  },
  {
    title: 'form8955.part.sponsor',
    fields: {
      sponsorName: { row: 1, column: 1, span: 2, ...requiredField },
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
  },
  {
    title: 'form8955.part.administrator',
    fields: {
      isAdministratorSponsor: { row: 1, column: 1, span: 4, options: yesOrNone, rowLayout: true },
      administratorName: { row: 2, column: 1, span: 2, ...requiredField },
      administratorEin: { row: 2, column: 3, span: 1, ...employerNumber },
      administratorPhone: { row: 2, column: 4, span: 1, ...phone },
    },
  },
  {
    title: 'form8955.part.notices',
    fields: {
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
  },
];

interface FieldsProps {
  filing: Filing;
  record: Form8955;
}

export const Form8955Fields = observer(function Form8955Fields({ filing, record }: FieldsProps) {
  const text = useText<Key>();
  const edit = useController(() => fieldsForm(filing, record));
  const cell = ({ name, settings }: NamedField) => {
    const { options, rowLayout, ...cellSettings } = settings;
    const { shape } = settings;
    const { value, onChange } = edit.field(name);
    const cellProps = { ...cellSettings, name, label: `form8955.field.${name}` as const, value };
    if (options)
      return (
        <GridRadioGroup
          key={name}
          {...cellProps}
          options={options}
          rowLayout={rowLayout}
          onChange={onChange}
        />
      );
    // Employer numbers are saved with their hyphen, and other numbers without any formatting.
    const isOnlyDigits = shape !== undefined && shape !== employerNumber.shape;
    const change = (typed: string) => onChange(isOnlyDigits ? typed.replace(/\D/g, '') : typed);
    return <GridTextInput key={name} {...cellProps} onChange={change} />;
  };
  return (
    <EditFields edit={edit} className="ssa-form" save="qel.core.label.save">
      {(values) =>
        parts.map(({ title, fields }) => (
          <fieldset key={title}>
            <legend>{text(title)}</legend>
            <div className="ssa-grid">{fieldsIn(fields, values).map(cell)}</div>
          </fieldset>
        ))
      }
    </EditFields>
  );
});

interface NamedField {
  name: Form8955Field;
  settings: FieldSettings;
}

/** Returns the fields of a part that apply. */
function fieldsIn(fields: FormPart['fields'], values: Form8955Values): NamedField[] {
  const entries = Object.entries(fields) as [Form8955Field, FieldSettings][];
  return entries
    .filter(([name]) => fieldApplies(name, values))
    .map(([name, settings]) => ({ name, settings }));
}

/** Shows the fields as text, for users who can't edit them. */
export function Form8955Facts({ record }: Pick<FieldsProps, 'record'>) {
  const text = useText<Key>();
  const values = valuesOf(record);
  const valueText = ({ name, settings: { options, shape, type } }: NamedField) => {
    const value = values[name];
    const [, optionLabel] = options?.find(([option]) => option === value) ?? [];
    if (optionLabel) return text(optionLabel);
    if (type === 'date' && value) return slashedDayText(value);
    return shape ? formatDigits(value, shape) : value;
  };
  return parts.map(({ title, fields }) => {
    const answered = fieldsIn(fields, values).filter((field) => valueText(field));
    return (
      answered.length > 0 && (
        <section key={title} className="ssa-facts">
          <h3>{text(title)}</h3>
          <Facts>
            {answered.map((field) => (
              <Fact key={field.name} label={`form8955.field.${field.name}` satisfies Key}>
                {valueText(field)}
              </Fact>
            ))}
          </Facts>
        </section>
      )
    );
  });
}
