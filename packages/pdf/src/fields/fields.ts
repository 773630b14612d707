import type { OneOf } from '@vandrel/core/one-of';

/**
 * How a form's own fields are kept in its file. The widget of each holds a dictionary under this name, with a text for each key.
 * Both stand in stored files: they never change again.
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
/** A flag is "true" or "false". */
export type FieldData = Partial<Record<(typeof fieldDataKeys)[number], string>>;

/** The first three as PDF names them. A custom field is a text field. */
export const fieldKinds = { text: 'Tx', button: 'Btn', signature: 'Sig', custom: 'Cus' } as const;
export type FieldKind = OneOf<typeof fieldKinds>;

/** What the fields are called in which the reader signs, and then somebody else. */
export const signatureFieldNames = ['signature-1', 'signature-2'] as const;
/** Who that is: their supervisor, or the person of `signerWeid`. */
export const secondSignerTypes = { supervisor: 'DIRECT_SUPERVISOR', person: 'SPECIFIC_SIGNER_2' } as const;

/** Guards what a company keeps of its people in fields of its own. */
export const customFieldsRight = 'CUSTOM_FIELDS';
