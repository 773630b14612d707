import { analytics, outcome } from '@vandrel/framework/analytics';
import { inject } from '@vandrel/framework/injector';
import { translator } from '@vandrel/framework/locale';
import { uploadFault } from '@vandrel/framework/upload';
import { type FieldData, fieldKinds } from '@vandrel/pdf/fields';
import { compact } from 'es-toolkit';
import { unsavedAnswerDimensions, unsavedPromptDimensions } from '../analytics';
import { CategoryService } from '../data/category-service';
import type { DocumentRecord } from '../data/records';
import type { Distribution } from '../sharing/distribution';
import { notificationMethods, overridesOf } from '../sharing/notification';

const textOf = translator();

const makingTime = 'Documents: Customize and Save Form';

interface Counted {
  kind: string;
  isRequired: boolean;
}

const has = (fields: readonly Counted[], kind: string) =>
  fields.filter((field) => field.kind === kind).length;
const breakdown = (fields: readonly Counted[]) =>
  [
    `${has(fields, fieldKinds.text)} Text Form Fields`,
    `${has(fields, fieldKinds.signature)} Signature Form Fields`,
    `${fields.filter(({ isRequired }) => isRequired).length} Required Fields`,
    `${has(fields, fieldKinds.button)} Checkbox Fields`,
    `${fields.length} Total Form Fields`,
  ].join(', ');

/** The form that the user creates or edits. */
export interface FormToTrack {
  isNew: boolean;
  fields: readonly Counted[];
  /** The extension of the original file. */
  extension: string;
}
const making = ({ isNew, fields, extension }: FormToTrack) => ({
  action: `${isNew ? 'Create' : 'Edit'} Form Selections`,
  area: 'Company Documents',
  where: placeOf(isNew),
  fileFormat: extension.toUpperCase(),
  shown: `${fields.length} Fields`,
  113: 'Document',
});
const saying = (fields: readonly Counted[]) => ({
  shown: `${fields.length} Fields`,
  summary: breakdown(fields),
  option: `Signature Field: ${has(fields, fieldKinds.signature) > 0 ? 'Yes' : 'No'}`,
});
const placeOf = (isNew: boolean) => `Documents: ${isNew ? 'Create' : 'Edit'} Form`;
const kindNames: Record<string, string> = {
  [fieldKinds.text]: 'Text',
  [fieldKinds.button]: 'Checkbox',
  [fieldKinds.signature]: 'Signature',
  [fieldKinds.custom]: 'Custom Field',
};

const fillOut = 'Documents: Fill Out Form';

/** Without `form`, the user fills in a form. With it, they create or edit one. */
const verbOf = (form?: FormToTrack) =>
  form ? `${form.isNew ? 'Create' : 'Edit'} Form` : 'Fill Out Form';
const placeFor = (form?: FormToTrack) => ({
  area: form ? 'Company Documents' : 'My Documents',
  where: form ? placeOf(form.isNew) : fillOut,
});
const looking = (form?: FormToTrack) => ({
  ...placeFor(form),
  action: `${verbOf(form)} Selections`,
  fileFormat: form ? form.extension.toUpperCase() : 'PDF',
  113: 'Document',
});
const notSaved = (form?: FormToTrack) => ({
  ...placeFor(form),
  action: `${verbOf(form)}: Error Displayed`,
  label: 'Form Not Saved',
  message: 'The form could not be saved.',
});

/**
 * Events of users who create, edit or fill in a form. Dimensions 127 and 154 hold the size of the
 * form, or the field or page that an event is about.
 */
export const formAnalytics = analytics(
  { category: 'Documents', workflow: 'Custom Form' },
  {
    picked: (pages: number, extension: string) => ({
      action: 'Create Form Selections',
      label: 'File Uploaded',
      area: 'Company Documents',
      where: placeOf(true),
      fileFormat: extension.toUpperCase(),
      113: 'Document',
      detail: `${pages} Page Form`,
    }),
    add: (form: FormToTrack, kind: string) => ({
      ...making(form),
      label: 'Add Form Field',
      detail: kindNames[kind],
    }),
    locate: (form: FormToTrack, kind: string) => ({
      ...making(form),
      label: 'Locate Form Field',
      control: 'Target',
      detail: kindNames[kind],
    }),
    turn: (page: number, former: number, pages: number, form?: FormToTrack) => ({
      ...looking(form),
      label: page > former ? 'Next Page' : 'Previous Page',
      detail: `Page ${page} of ${pages}`,
    }),
    zoom: (zoom: number, former: number, form?: FormToTrack) => ({
      ...looking(form),
      label: zoom > former ? 'Zoom In' : 'Zoom Out',
      detail: `${zoom}%`,
    }),
    /** Sent when the list of all fields is opened or closed. */
    fold: (form: FormToTrack, isOpen: boolean) => ({
      ...making(form),
      label: isOpen ? 'Expand' : 'Collapse',
    }),
    /** Sent when a picked file can't become a form, with the message that the user gets. */
    refused: (title: string, text: string) => ({
      action: 'Create Form: Error Displayed',
      label: title,
      area: 'Company Documents',
      where: placeOf(true),
      message: `${title} ${text}`,
      113: 'Document',
    }),
    remove: (form: FormToTrack, kind: string) => ({
      ...making(form),
      label: 'Remove Form Field',
      detail: kindNames[kind],
    }),
    preview: (form: FormToTrack, pages: number) => ({
      ...making(form),
      label: 'Preview Form',
      control: 'Button',
      leadsTo: `${placeOf(form.isNew)}: Preview`,
      detail: `${pages} Page Form`,
      summary: breakdown(form.fields),
      controlText: 'Preview',
    }),
    back: (form: FormToTrack) => ({
      ...making(form),
      label: 'Exit Form Preview',
      where: `${placeOf(form.isNew)}: Preview`,
      control: 'Button',
      summary: breakdown(form.fields),
      controlText: 'Back to the fields',
    }),
    leave: ({ isNew }: FormToTrack, document?: DocumentRecord) => ({
      action: `${isNew ? 'Create' : 'Edit'} Form: Cancel`,
      label: document ? inject(CategoryService).nameOf(document.category) : 'Exit Form Creation',
      area: 'Company Documents',
      where: placeOf(isNew),
      control: 'Link',
      80: document?.id,
      leadsTo: isNew ? 'Documents' : 'Company Documents',
      113: 'Document',
    }),
    leaveFilling: ({ category }: DocumentRecord, isCancelled: boolean) => ({
      ...placeFor(),
      action: 'Fill Out Form: Cancel',
      label: inject(CategoryService).nameOf(category),
      control: isCancelled ? 'Button' : 'Unknown',
      fileFormat: 'PDF',
      subject: inject(CategoryService).nameOf(category),
      leadsTo: isCancelled ? 'Documents' : 'Unknown',
      113: 'Document',
      status: 'Active Document',
      controlText: isCancelled ? 'Cancel' : 'Unknown',
    }),
    asked: (form: FormToTrack | undefined, isCancelled: boolean) => ({
      ...placeFor(form),
      ...unsavedPromptDimensions,
      action: `${verbOf(form)}: Dirty Prompt Displayed`,
      controlText: form ? 'Breadcrumb' : isCancelled ? 'Cancel' : 'Unknown',
    }),
    answered: (stays: boolean, form?: FormToTrack) => ({
      ...placeFor(form),
      ...unsavedAnswerDimensions(stays),
      action: `${verbOf(form)}: Dirty Prompt Selection`,
    }),
    failed: (form?: FormToTrack) => ({
      ...notSaved(form),
      113: 'Document',
      source: form ? undefined : 'From Save Button',
    }),
    /** Measures how long it takes to create a form, until the user saves or cancels. */
    begin: { start: makingTime, category: 'Critical Transaction' },
    end: (button: 'Save' | 'Cancel') => ({
      stop: makingTime,
      category: 'Critical Transaction',
      outcome: button,
    }),
    /** `heap` sends the event to a second analytics tool, which uses names instead of numbers. */
    save: (isNew: boolean, fields: readonly FieldData[]) => ({
      action: isNew ? 'Open - Set & Save Drawer: Create Form' : 'Save - Edit Custom Form',
      'Added Fields': fields.flatMap(({ name }) => name ?? []).join(', '),
      heap: true,
    }),
    filled: (
      { id, category }: DocumentRecord,
      fields: readonly Counted[],
      pages: number,
      isSuccess: boolean,
    ) => {
      const named = inject(CategoryService).nameOf(category);
      return {
        action: 'Fill Out Form: Save',
        label: named,
        area: 'My Documents',
        where: fillOut,
        outcome: outcome(isSuccess),
        fileFormat: isSuccess ? 'PDF' : undefined,
        subject: named,
        80: id,
        leadsTo: isSuccess ? 'My Documents' : fillOut,
        ...saying(fields),
        113: 'Document',
        detail: `${pages} Page Form`,
        status: 'Active Document',
        controlText: has(fields, fieldKinds.signature) > 0 ? 'Confirm and save' : 'Save',
      };
    },
  },
);

const drawerOf = (form: FormToTrack) => `${placeOf(form.isNew)}: Set & Save Drawer`;

/**
 * Events about publishing a form. Dimensions 98 and 199 describe the notification methods, 140 and
 * 153 the companies.
 */
export const publishingAnalytics = analytics(
  { category: 'Documents', area: 'Company Documents', 113: 'Document', workflow: 'Custom Form' },
  {
    choices: (
      form: FormToTrack,
      before: Partial<Pick<Distribution, 'category' | 'start' | 'end'>>,
      now: Distribution,
    ) => {
      const { category, daysUntilDue, start, end, caids, sharing, notification } = now;
      const named = inject(CategoryService).nameOf(category);
      const methods = notification && overridesOf(notification);
      const { everyoneGroupId, groupIds, weids } = sharing;
      const groupCount = everyoneGroupId ? 1 : groupIds.length;
      const chosen: (false | undefined | { label: string; [dimension: string]: unknown })[] = [
        category !== (before.category ?? '') && { label: `Assign Category: ${named}` },
        Boolean(daysUntilDue) && { label: 'Add Due Date for Signature' },
        start !== before.start && { label: 'Add Start Date' },
        end !== before.end && { label: 'Add End Date' },
        caids.length > 1 && {
          label: everyoneGroupId ? 'Share With Everyone' : 'Share With No One',
        },
        caids.length === 1 &&
          groupCount > 0 && { label: 'Share With Groups', value: `${groupCount} Groups` },
        caids.length === 1 &&
          weids.length > 0 && {
            label: 'Share With Individuals',
            value: `${weids.length} Individuals`,
          },
        notification &&
          !notification.isOverridden && { label: 'Notify Workers Based on Their Preferences' },
        notification?.isOverridden && {
          label: 'Notify Workers Based on Administrator Preferences',
          chosen: methods!.length,
          98: `${methods!.length} Notification Methods`,
          total: `${notificationMethods.length} Notification Methods`,
          selection: methods!
            .map((method) => textOf(`documents.notification.${method}`))
            .join(', '),
        },
      ];
      return compact(chosen).map((one) => ({
        ...making(form),
        where: drawerOf(form),
        subject: named ?? 'None',
        shown: undefined,
        inside: 'Set & Save Drawer',
        ...one,
      }));
    },
    saved: (form: FormToTrack, { category, caids }: Distribution) => ({
      ...making(form),
      ...saying(form.fields),
      action: `${verbOf(form)} Save`,
      label: inject(CategoryService).nameOf(category),
      where: drawerOf(form),
      outcome: 'Success',
      subject: inject(CategoryService).nameOf(category),
      leadsTo: 'Company Documents',
      140: caids.join(', '),
      153: caids.length,
    }),
    failed: (form: FormToTrack, error: unknown) => ({
      ...notSaved(form),
      where: drawerOf(form),
      ...(uploadFault(error) === 'infected' && {
        label: 'Virus Found',
        message: 'The form has a virus.',
      }),
    }),
  },
);
