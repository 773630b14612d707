import {
  customFieldsRight,
  type FieldData,
  fieldKinds,
  secondSignerTypes,
  signatureFieldNames,
} from '@vandrel/pdf/fields';
import { deburr, kebabCase } from 'es-toolkit';
import type { CustomField } from '../data/records';
import type { Key } from '../texts/en';
import { personalFieldOf } from './personal-fields';
import type { Size } from './sheets';

/** The text colours. Their names are stored in the files of forms, so they can't change. */
export const colours = {
  black: '#222222',
  blue: '#0b57d0',
  gray: '#5f6368',
  green: '#1e7e34',
  orange: '#b45309',
  red: '#b3261e',
  teal: '#0d6266',
} as const;
export type Colour = keyof typeof colours;
export const textSizes = ['8', '10', '12', '14', '18', '24'] as const;
export const longestFieldName = 30;

export type FieldToAdd =
  | { kind: 'text' | 'check' | 'signature' }
  | { kind: 'personal'; id: string }
  | { kind: 'custom'; field: Pick<CustomField, 'entityKey' | 'name'> };

/** In the file's own unit, like all sizes of fields. */
export const minFieldSize = 8;
export const initialSizeOf = (data: FieldData): Size => {
  if (data.type === fieldKinds.button) return { width: 16, height: 16 };
  return { width: 180, height: data.type === fieldKinds.signature ? 48 : 22 };
};

/**
 * Returns the name by which other programs and services know the field: "Text Field 3" becomes
 * "text-field-3".
 */
export const elementIdOf = (name: string): string =>
  kebabCase(deburr(name).replace(/['’]/g, '')).replace(/([a-z])(\d)/g, '$1-$2') || 'field';

/**
 * Returns the name with the next free number. The first field of a name gets no number, unless
 * `isAlwaysNumbered` is true.
 */
function numbered(
  name: string,
  others: readonly FieldData[],
  { isAlwaysNumbered = false } = {},
): string {
  const nameWith = (number: number) =>
    number === 1 && !isAlwaysNumbered
      ? name.slice(0, longestFieldName)
      : `${name.slice(0, longestFieldName - 1 - `${number}`.length)} ${number}`;
  /** Returns 0 for a field with another name. */
  const numberOf = ({ name: other = '' }: FieldData) => {
    const number = Number(/ (\d+)$/.exec(other)?.[1] ?? 1);
    if (nameWith(number) === other) return number;
    // The number at the end belongs to the name itself.
    return nameWith(1) === other ? 1 : 0;
  };
  const largest = Math.max(0, ...others.map(numberOf));
  return nameWith(largest + 1);
}

const defaultStyle = {
  textSize: '12',
  textColorLabel: 'black',
  hexColor: colours.black,
} satisfies FieldData;

/** Returns the data of a new field. `others` are the existing fields. */
export function newFieldData(
  field: FieldToAdd,
  others: readonly FieldData[],
  { hasSecondSigner }: { hasSecondSigner: boolean },
): FieldData {
  const withDefaults = (data: FieldData): FieldData => ({
    elementId: elementIdOf(data.name ?? ''),
    ...defaultStyle,
    ...data,
  });
  switch (field.kind) {
    case 'text':
      return withDefaults({
        type: fieldKinds.text,
        name: numbered('Text Field', others, { isAlwaysNumbered: true }),
        isRequired: 'true',
      });
    case 'check':
      return withDefaults({
        type: fieldKinds.button,
        name: numbered('Checkbox', others, { isAlwaysNumbered: true }),
        isRequired: 'false',
      });
    case 'signature': {
      const isSecond = others.some(({ type }) => type === fieldKinds.signature);
      return {
        type: fieldKinds.signature,
        name: hasSecondSigner ? `Signature ${isSecond ? 2 : 1}` : 'Signature',
        elementId: signatureFieldNames[isSecond ? 1 : 0],
        isRequired: 'true',
        ...(isSecond && { signerType: secondSignerTypes.supervisor }),
      };
    }
    case 'personal': {
      const { id, name, securityGuid } = personalFieldOf(field.id)!;
      return withDefaults({
        type: fieldKinds.text,
        name: numbered(name, others),
        isSmartField: 'true',
        isRequired: 'false',
        smartFieldId: id,
        smartFieldName: name,
        securityGuid,
      });
    }
    case 'custom': {
      const { entityKey, name } = field.field;
      return withDefaults({
        type: fieldKinds.custom,
        name: numbered(name, others),
        isCustomField: 'true',
        isRequired: 'false',
        customFieldId: entityKey,
        customFieldName: name,
        securityGuid: customFieldsRight,
      });
    }
  }
}

const kindNames: Record<string, Key> = {
  [fieldKinds.text]: 'documents.editor.text',
  [fieldKinds.button]: 'documents.editor.check',
  [fieldKinds.signature]: 'documents.editor.signature',
  [fieldKinds.custom]: 'documents.editor.custom',
};
export const kindNameOf = ({ type = '', isSmartField }: FieldData): Key =>
  isSmartField === 'true'
    ? 'documents.editor.personal'
    : (kindNames[type] ?? 'documents.editor.text');
