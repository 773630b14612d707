import type { OneOf } from '@vandrel/core/one-of';

/**
 * The name under which a PDF form field stores the portal's own data. The field's widget has a
 * dictionary with this name, and a text for each key. Never change the name or the keys: stored
 * files contain them.
 */
export const fieldEntryName = 'PortalField';
export const fieldDataKeys = [
  'type',
  'name',
  'elementId',
  'isRequired',
  'isSmartField',
  'isCustomField',
  'smartFieldId',
  'smartFieldName',
  'customFieldId',
  'customFieldName',
  'customFieldType',
  'securityGuid',
  'textSize',
  'textColorLabel',
  'hexColor',
  'helpText',
  'showHelpText',
  'signerType',
  'signerWeid',
] as const;
/** The portal's data of a form field. Boolean values are stored as "true" or "false". */
export type FieldData = Partial<Record<(typeof fieldDataKeys)[number], string>>;

/**
 * The types of form fields. The first three are the names that PDF uses; a custom field is a text
 * field in the PDF.
 */
export const fieldKinds = { text: 'Tx', button: 'Btn', signature: 'Sig', custom: 'Cus' } as const;
export type FieldKind = OneOf<typeof fieldKinds>;

/**
 * The names of the signature fields: the first is for the reader, the second for another person.
 */
export const signatureFieldNames = ['signature-1', 'signature-2'] as const;
/** Who signs second: the supervisor of the reader, or the person with the id `signerWeid`. */
export const secondSignerTypes = {
  supervisor: 'DIRECT_SUPERVISOR',
  person: 'SPECIFIC_SIGNER_2',
} as const;

/** The permission for the custom fields that a company has defined for its employees. */
export const customFieldsRight = 'CUSTOM_FIELDS';
