import { CalendarDate } from '@vandrel/framework/calendar-date';
import { typedFigure } from '@vandrel/framework/money';
import type {
  CustomFieldType,
  CustomFieldUpdate,
  DateRecord,
  PersonalCustomField,
} from '../data/records';
import type { Key } from '../texts/en';

const dayText = ({ year, month, date }: DateRecord) => new CalendarDate(year, month, date).day;
const decimalCounts: Partial<Record<CustomFieldType, number>> = {
  'Numeric (0.00)': 2,
  'Numeric (0.0000)': 4,
};
const largest: Partial<Record<CustomFieldType, number>> = {
  'Numeric (0.00)': 999_999_999_999.99,
  'Numeric (0.0000)': 9_999_999_999.9999,
};

/** Cuts off the decimals that the field doesn't allow. */
const withoutExtraDecimals = (value: number | string | undefined, count?: number) => {
  const [whole = '', fraction] = `${value ?? ''}`.split('.');
  return fraction && count !== undefined
    ? `${whole}.${fraction.slice(0, count)}`
    : `${value ?? ''}`;
};

/**
 * Returns the first value of a field as text: the person's own value, or else the default one. For
 * yes/no fields it is "true" or "false".
 */
export function valueIn(field: PersonalCustomField): string {
  switch (field.dataType) {
    case 'Boolean':
      return `${field.currentBooleanValue ?? field.defaultBooleanValue ?? ''}`;
    case 'Date': {
      const day = field.currentDateValue ?? field.defaultDateValue;
      return day ? dayText(day) : '';
    }
    case 'Dropdown': {
      const key = field.currentDropdownEntityKey ?? field.defaultDropdownEntityKey;
      return field.dropDownOptions?.some(({ entityKey }) => entityKey === key) ? key! : '';
    }
    case 'Text':
      return field.currentStringValue || field.defaultStringValue || '';
    default:
      return withoutExtraDecimals(
        field.currentNumericValue ?? field.defaultNumericValue,
        decimalCounts[field.dataType],
      );
  }
}

/**
 * Returns a formatted number for a field without focus. A text that isn't a number stays as it is.
 */
export function shownNumber(dataType: CustomFieldType, value: string): string {
  const [, sign = '', whole = '', fraction = ''] =
    /^(-?)(\d*)\.?(\d*)$/.exec(typedFigure(value) ?? '') ?? [];
  if (!whole && !fraction) return value;
  const grouped = (whole.replace(/^0+(?=\d)/, '') || '0').replace(/\B(?=(\d{3})+$)/g, ',');
  const count = decimalCounts[dataType];
  // Shows all decimals that are sent.
  const decimals =
    count === undefined ? fraction.replace(/0+$/, '') : fraction.padEnd(count, '0').slice(0, count);
  return `${sign}${grouped}${decimals && `.${decimals}`}`;
}

function dateIn(value: string): DateRecord | null {
  const parts = /^(\d{4})-(\d\d)-(\d\d)$/.exec(value) ?? [];
  const [, year = 0, month = 0, date = 0] = parts.map(Number);
  const day = new Date(0);
  day.setUTCFullYear(year, month - 1, date);
  // A day that doesn't exist, such as February 30, becomes another one.
  const exists = month > 0 && day.getUTCMonth() === month - 1 && day.getUTCDate() === date;
  return exists ? { year, month, date } : null;
}

interface ValueFault {
  text: Key;
  /** The largest allowed value, if the value is larger. */
  max?: string;
}

/** Returns what is wrong with a value. */
export function faultOf({ dataType }: PersonalCustomField, value: string): ValueFault | undefined {
  const isChosen = dataType === 'Dropdown' || dataType === 'Boolean';
  if (value.trim() === '')
    return { text: isChosen ? 'documents.values.notChosen' : 'documents.values.missing' };
  if (dataType === 'Date') {
    const day = dateIn(value);
    if (!day) return { text: 'documents.values.date' };
    return day.year < 1800 || day.year > 4712 ? { text: 'documents.values.year' } : undefined;
  }
  if (!dataType.startsWith('Numeric')) return undefined;
  const figure = typedFigure(value);
  if (!figure) return { text: 'documents.values.number' };
  const max = largest[dataType];
  if (max === undefined || Number(figure) <= max) return undefined;
  return {
    text: 'documents.values.most',
    max: max.toLocaleString('en-US', { maximumFractionDigits: 4 }),
  };
}

type Values = Readonly<Record<string, string>>;

/**
 * Returns the changed values. `possible` are the values that the service may have. There can be
 * several after a lost response.
 */
export function updatesIn(
  fields: readonly PersonalCustomField[],
  values: Values,
  possible: readonly Values[],
): CustomFieldUpdate[] {
  return fields.flatMap((field): CustomFieldUpdate[] => {
    const { entityKey, dataType } = field;
    const isNumber = dataType.startsWith('Numeric');
    const sentOf = ({ [entityKey]: value = '' }: Values) =>
      isNumber ? withoutExtraDecimals(typedFigure(value), decimalCounts[dataType]) : value;
    const value = sentOf(values);
    if (possible.every((before) => sentOf(before) === value)) return [];
    if (dataType === 'Boolean') return [{ entityKey, updatedBooleanValue: value === 'true' }];
    if (dataType === 'Date') return [{ entityKey, updatedDateValue: dateIn(value) }];
    if (dataType === 'Dropdown') return [{ entityKey, updatedDropdownEntityKey: value }];
    return [
      isNumber ? { entityKey, updatedNumericValue: value } : { entityKey, updatedTextValue: value },
    ];
  });
}
