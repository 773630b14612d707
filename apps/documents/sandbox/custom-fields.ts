import type { FieldData } from '@vandrel/pdf/fields';
import type { Company } from '@vandrel/sandbox/world';
import type {
  CustomField,
  CustomFields,
  CustomFieldUpdate,
  DateRecord,
  PersonalCustomField,
  PersonalCustomFields,
} from '../src/data/records';
import { dayText } from './personal-values';

type Value = string | number | boolean | DateRecord;
interface Field
  extends Pick<
    CustomField,
    'entityKey' | 'name' | 'dataType' | 'defaultStringValue' | 'defaultBooleanValue'
  > {
  options?: readonly string[];
  /** True if employees fill in this field themselves. The others are filled in for them. */
  isFilledByReader?: boolean;
}

const categories: readonly { entityKey: string; name: string; fields?: readonly Field[] }[] = [
  {
    entityKey: '1',
    name: 'Work clothes',
    fields: [
      {
        entityKey: '101',
        name: 'Shirt size',
        dataType: 'Dropdown',
        options: ['S', 'M', 'L', 'XL'],
        isFilledByReader: true,
      },
      { entityKey: '102', name: 'Shoe size', dataType: 'Numeric', isFilledByReader: true },
      { entityKey: '103', name: 'Allowance for clothes', dataType: 'Numeric (0.00)' },
    ],
  },
  {
    entityKey: '2',
    name: 'At work',
    fields: [
      { entityKey: '104', name: 'Locker', dataType: 'Text', defaultStringValue: 'none yet' },
      { entityKey: '105', name: 'Last first aid course', dataType: 'Date', isFilledByReader: true },
      {
        entityKey: '106',
        name: 'Comes by bicycle',
        dataType: 'Boolean',
        defaultBooleanValue: false,
        isFilledByReader: true,
      },
      { entityKey: '107', name: 'Mileage rate', dataType: 'Numeric (0.0000)' },
      {
        entityKey: '108',
        name: 'What colleagues call you',
        dataType: 'Text',
        isFilledByReader: true,
      },
    ],
  },
  { entityKey: '3', name: 'Nothing in it yet' },
];
const allFields = categories.flatMap(({ fields = [] }) => fields);

const keyOf = ({ entityKey }: Field, option: string) => `${entityKey}-${option}`;
const optionsOf = (field: Field) =>
  field.options?.map((name) => ({ entityKey: keyOf(field, name), name }));

const isDate = (value: unknown): value is DateRecord => {
  const { year, month, date } = (value ?? {}) as Partial<DateRecord>;
  const day = new Date(Date.UTC(2000, (month ?? 0) - 1, date));
  day.setUTCFullYear(year ?? 0);
  return (
    year! >= 1800 && year! <= 4712 && day.getUTCMonth() === month! - 1 && day.getUTCDate() === date
  );
};

/**
 * For each data type, the word that stands for it in member names, and the largest number that it
 * allows.
 */
const kinds: Record<
  Field['dataType'],
  { name: 'Boolean' | 'Date' | 'String' | 'DropdownEntityKey' | 'Numeric'; max?: number }
> = {
  Boolean: { name: 'Boolean' },
  Date: { name: 'Date' },
  Text: { name: 'String' },
  Dropdown: { name: 'DropdownEntityKey' },
  Numeric: { name: 'Numeric' },
  'Numeric (0.00)': { name: 'Numeric', max: 999_999_999_999.99 },
  'Numeric (0.0000)': { name: 'Numeric', max: 9_999_999_999.9999 },
};

/** Returns the value of an update, or undefined if it isn't valid for the field. */
function valueIn(field: Field, update: CustomFieldUpdate): Value | undefined {
  const {
    updatedBooleanValue,
    updatedDateValue,
    updatedDropdownEntityKey,
    updatedNumericValue,
    updatedTextValue,
  } = update;
  const { name, max = Number.MAX_SAFE_INTEGER } = kinds[field.dataType];
  if (name === 'Boolean')
    return typeof updatedBooleanValue === 'boolean' ? updatedBooleanValue : undefined;
  if (name === 'Date') return isDate(updatedDateValue) ? updatedDateValue : undefined;
  if (name === 'DropdownEntityKey')
    return optionsOf(field)?.find(({ entityKey }) => entityKey === updatedDropdownEntityKey)
      ?.entityKey;
  if (name === 'String') return updatedTextValue?.trim() || undefined;
  if (updatedNumericValue === '' || updatedNumericValue === undefined) return undefined;
  const number = Number(updatedNumericValue);
  return Math.abs(number) <= max ? number : undefined;
}

/** Returns the custom fields of a form that its reader has to fill in. */
export function readerFieldsIn(fields: readonly FieldData[]): readonly Field[] {
  const ids = new Set(fields.map(({ customFieldId }) => customFieldId));
  return allFields.filter(
    ({ entityKey, isFilledByReader }) => isFilledByReader && ids.has(entityKey),
  );
}

export class CustomFieldBook {
  private readonly values = new Map<string, Map<string, Value>>();

  constructor(private readonly company: Company) {}

  get customFields(): CustomFields {
    if (this.company.isNew) return { categories: [] };
    const record = ({
      options,
      isFilledByReader: _isFilledByReader,
      ...field
    }: Field): CustomField => ({
      ...field,
      ...(options && { dropDownValues: [...options] }),
    });
    return {
      categories: categories.map(({ fields, ...category }) => ({
        ...category,
        customFields: fields?.map(record),
      })),
    };
  }

  valuesOf(weid: string, asked: readonly Field[]): PersonalCustomFields {
    const record = ({
      options: _options,
      isFilledByReader: _isTheirs,
      ...field
    }: Field): PersonalCustomField => ({
      ...field,
      dropDownOptions: optionsOf(allFields.find(({ entityKey }) => entityKey === field.entityKey)!),
      [`current${kinds[field.dataType].name}${field.dataType === 'Dropdown' ? '' : 'Value'}`]:
        this.values.get(weid)?.get(field.entityKey),
    });
    const found = categories.map(({ fields = [], ...category }) => ({
      ...category,
      customFields: fields.filter((field) => asked.includes(field)).map(record),
    }));
    return { categories: found.filter(({ customFields }) => customFields.length > 0) };
  }

  /** Saves all updates or none. Returns the name of the first field whose value isn't valid. */
  save(
    weid: string,
    asked: readonly Field[],
    updates: readonly CustomFieldUpdate[],
  ): string | undefined {
    const values = new Map(this.values.get(weid));
    for (const update of updates) {
      const field = asked.find(({ entityKey }) => entityKey === update.entityKey);
      const value = field && valueIn(field, update);
      if (value === undefined) return field?.name ?? update.entityKey;
      values.set(field!.entityKey, value);
    }
    this.values.set(weid, values);
    return undefined;
  }

  /** Returns the value as a form shows it. */
  textOf(weid: string, id: string): string | undefined {
    const field = allFields.find(({ entityKey }) => entityKey === id);
    const value =
      this.values.get(weid)?.get(id) ?? field?.defaultBooleanValue ?? field?.defaultStringValue;
    if (!field || value === undefined) return undefined;
    if (typeof value === 'boolean') return value ? 'Yes' : 'No';
    if (typeof value === 'object') {
      const year = `${value.year}`.padStart(4, '0');
      const month = `${value.month}`.padStart(2, '0');
      const date = `${value.date}`.padStart(2, '0');
      return dayText(`${year}-${month}-${date}`);
    }
    if (typeof value === 'number') {
      const digits = /0\.(0+)/.exec(field.dataType)?.[1]?.length;
      // If the field has no fixed number of decimals, all entered ones are shown, such as a half
      // shoe size.
      return value.toLocaleString('en-US', {
        minimumFractionDigits: digits,
        maximumFractionDigits: digits ?? 20,
      });
    }
    return optionsOf(field)?.find(({ entityKey }) => entityKey === value)?.name ?? value;
  }
}
