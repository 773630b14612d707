import { analytics } from '@vandrel/framework/analytics';
import { inject } from '@vandrel/framework/injector';
import { fieldKinds } from '@vandrel/pdf/fields';
import { CategoryService } from '../data/categories';
import type { DocumentRecord } from '../data/records';

interface Counted {
  kind: string;
  isRequired: boolean;
}

const has = (fields: readonly Counted[], kind: string) => fields.filter((field) => field.kind === kind).length;
const breakdown = (fields: readonly Counted[]) =>
  [
    `${has(fields, fieldKinds.text)} Text Form Fields`,
    `${has(fields, fieldKinds.signature)} Signature Form Fields`,
    `${fields.filter(({ isRequired }) => isRequired).length} Required Fields`,
    `${has(fields, fieldKinds.button)} Checkbox Fields`,
    `${fields.length} Total Form Fields`,
  ].join(', ');

/** Where somebody makes a form: a new one, or one that is there already. */
export interface Making {
  isNew: boolean;
  fields: readonly Counted[];
}
const making = ({ isNew, fields }: Making) => ({
  action: `${isNew ? 'Create' : 'Edit'} Form Selections`,
  31: 'Company Documents',
  32: placeOf(isNew),
  74: 'PDF',
  93: `${fields.length} Fields`,
  113: 'Document',
});
const placeOf = (isNew: boolean) => `Documents: ${isNew ? 'Create' : 'Edit'} Form`;
const kindNames: Record<string, string> = {
  [fieldKinds.text]: 'Text',
  [fieldKinds.button]: 'Checkbox',
  [fieldKinds.signature]: 'Signature',
  [fieldKinds.custom]: 'Custom Field',
};

const fillOut = 'Documents: Fill Out Form';

/**
 * 31, 32: where; 33: whether it worked; 34: by what control; 74, 75: which kind of file, and its category; 92: where it leads; 93, 127, 154: how
 * large the form is, or which field it is about.
 */
export const formReports = analytics(
  { category: 'Documents', 200: 'Custom Form' },
  {
    picked: (pages: number, extension: string) => ({
      action: 'Create Form Selections',
      label: 'File Uploaded',
      31: 'Company Documents',
      32: placeOf(true),
      74: extension.toUpperCase(),
      113: 'Document',
      127: `${pages} Page Form`,
    }),
    add: (form: Making, kind: string) => ({ ...making(form), label: 'Add Form Field', 127: kindNames[kind] }),
    remove: (form: Making, kind: string) => ({ ...making(form), label: 'Remove Form Field', 127: kindNames[kind] }),
    preview: (form: Making, pages: number) => ({
      ...making(form),
      label: 'Preview Form',
      34: 'Button',
      92: `${placeOf(form.isNew)}: Preview`,
      127: `${pages} Page Form`,
      154: breakdown(form.fields),
      170: 'Preview',
    }),
    back: (form: Making) => ({
      ...making(form),
      label: 'Exit Form Preview',
      32: `${placeOf(form.isNew)}: Preview`,
      34: 'Button',
      154: breakdown(form.fields),
      170: 'Back to the fields',
    }),
    leave: ({ isNew }: Making, document?: DocumentRecord) => ({
      action: `${isNew ? 'Create' : 'Edit'} Form: Cancel`,
      label: document ? inject(CategoryService).nameOf(document.category) : 'Exit Form Creation',
      31: 'Company Documents',
      32: placeOf(isNew),
      34: 'Link',
      80: document?.id,
      92: isNew ? 'Documents' : 'Company Documents',
      113: 'Document',
    }),
    /** For a collector that goes by names: "heap" says so. */
    save: (isNew: boolean, names: readonly string[]) => ({
      action: isNew ? 'Open - Set & Save Drawer: Create Form' : 'Save - Edit Custom Form',
      'Added Fields': names.join(', '),
      heap: true,
    }),
    filled: ({ id, category }: DocumentRecord, fields: readonly Counted[], pages: number, isSuccess: boolean) => {
      const isSigned = has(fields, fieldKinds.signature) > 0;
      const named = inject(CategoryService).nameOf(category);
      return {
        action: 'Fill Out Form: Save',
        label: named,
        31: 'My Documents',
        32: fillOut,
        33: isSuccess ? 'Success' : 'Fail',
        74: isSuccess ? 'PDF' : undefined,
        75: named,
        80: id,
        92: isSuccess ? 'My Documents' : fillOut,
        93: `${fields.length} Fields`,
        113: 'Document',
        127: `${pages} Page Form`,
        147: 'Active Document',
        154: breakdown(fields),
        170: isSigned ? 'Confirm and save' : 'Save',
        172: `Signature Field: ${isSigned ? 'Yes' : 'No'}`,
      };
    },
  },
);
