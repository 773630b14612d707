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

interface FieldToCount {
  kind: string;
  isRequired: boolean;
}

const countOf = (fields: readonly FieldToCount[], kind: string) =>
  fields.filter((field) => field.kind === kind).length;
const fieldCountsText = (fields: readonly FieldToCount[]) =>
  [
    `${countOf(fields, fieldKinds.text)} Text Form Fields`,
    `${countOf(fields, fieldKinds.signature)} Signature Form Fields`,
    `${fields.filter(({ isRequired }) => isRequired).length} Required Fields`,
    `${countOf(fields, fieldKinds.button)} Checkbox Fields`,
    `${fields.length} Total Form Fields`,
  ].join(', ');

/** The form that the user creates or edits. */
export interface FormToTrack {
  isNew: boolean;
  fields: readonly FieldToCount[];
  /** The extension of the original file. */
  extension: string;
}
const editorDimensions = ({ isNew, fields, extension }: FormToTrack) => ({
  action: `${isNew ? 'Create' : 'Edit'} Form Selections`,
  area: 'Company Documents',
  where: placeOf(isNew),
  fileFormat: extension.toUpperCase(),
  shown: `${fields.length} Fields`,
  113: 'Document',
});
const fieldCountDimensions = (fields: readonly FieldToCount[]) => ({
  shown: `${fields.length} Fields`,
  summary: fieldCountsText(fields),
  option: `Signature Field: ${countOf(fields, fieldKinds.signature) > 0 ? 'Yes' : 'No'}`,
});
const createPlace = 'Documents: Create Form';
const placeOf = (isNew: boolean) => (isNew ? createPlace : 'Documents: Edit Form');
const kindNames: Record<string, string> = {
  [fieldKinds.text]: 'Text',
  [fieldKinds.button]: 'Checkbox',
  [fieldKinds.signature]: 'Signature',
  [fieldKinds.custom]: 'Custom Field',
};

const fillOutPlace = 'Documents: Fill Out Form';
const leaveControlOf = (isCancelled: boolean) => (isCancelled ? 'Cancel' : 'Unknown');

/** Without `form`, the user fills in a form. With it, they create or edit one. */
const verbOf = (form?: FormToTrack) =>
  form ? `${form.isNew ? 'Create' : 'Edit'} Form` : 'Fill Out Form';
const placeDimensions = (form?: FormToTrack) => ({
  area: form ? 'Company Documents' : 'My Documents',
  where: form ? placeOf(form.isNew) : fillOutPlace,
});
const viewerDimensions = (form?: FormToTrack) => ({
  ...placeDimensions(form),
  action: `${verbOf(form)} Selections`,
  fileFormat: form ? form.extension.toUpperCase() : 'PDF',
  113: 'Document',
});
const failureDimensions = (form?: FormToTrack) => ({
  ...placeDimensions(form),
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
      where: createPlace,
      fileFormat: extension.toUpperCase(),
      113: 'Document',
      detail: `${pages} Page Form`,
    }),
    add: (form: FormToTrack, kind: string) => ({
      ...editorDimensions(form),
      label: 'Add Form Field',
      detail: kindNames[kind],
    }),
    locate: (form: FormToTrack, kind: string) => ({
      ...editorDimensions(form),
      label: 'Locate Form Field',
      control: 'Target',
      detail: kindNames[kind],
    }),
    turn: (page: number, former: number, pages: number, form?: FormToTrack) => ({
      ...viewerDimensions(form),
      label: page > former ? 'Next Page' : 'Previous Page',
      detail: `Page ${page} of ${pages}`,
    }),
    zoom: (zoom: number, former: number, form?: FormToTrack) => ({
      ...viewerDimensions(form),
      label: zoom > former ? 'Zoom In' : 'Zoom Out',
      detail: `${zoom}%`,
    }),
    /** Sent when the list of all fields is opened or closed. */
    fold: (form: FormToTrack, isOpen: boolean) => ({
      ...editorDimensions(form),
      label: isOpen ? 'Expand' : 'Collapse',
    }),
    /** Sent when a picked file can't become a form, with the message that the user gets. */
    refused: (title: string, text: string) => ({
      action: 'Create Form: Error Displayed',
      label: title,
      area: 'Company Documents',
      where: createPlace,
      message: `${title} ${text}`,
      113: 'Document',
    }),
    remove: (form: FormToTrack, kind: string) => ({
      ...editorDimensions(form),
      label: 'Remove Form Field',
      detail: kindNames[kind],
    }),
    preview: (form: FormToTrack, pages: number) => ({
      ...editorDimensions(form),
      label: 'Preview Form',
      control: 'Button',
      leadsTo: `${placeOf(form.isNew)}: Preview`,
      detail: `${pages} Page Form`,
      summary: fieldCountsText(form.fields),
      controlText: 'Preview',
    }),
    back: (form: FormToTrack) => ({
      ...editorDimensions(form),
      label: 'Exit Form Preview',
      where: `${placeOf(form.isNew)}: Preview`,
      control: 'Button',
      summary: fieldCountsText(form.fields),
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
      ...placeDimensions(),
      action: 'Fill Out Form: Cancel',
      label: inject(CategoryService).nameOf(category),
      control: isCancelled ? 'Button' : 'Unknown',
      fileFormat: 'PDF',
      subject: inject(CategoryService).nameOf(category),
      leadsTo: isCancelled ? 'Documents' : 'Unknown',
      113: 'Document',
      status: 'Active Document',
      controlText: leaveControlOf(isCancelled),
    }),
    asked: (form: FormToTrack | undefined, isCancelled: boolean) => ({
      ...placeDimensions(form),
      ...unsavedPromptDimensions,
      action: `${verbOf(form)}: Dirty Prompt Displayed`,
      controlText: form ? 'Breadcrumb' : leaveControlOf(isCancelled),
    }),
    answered: (stays: boolean, form?: FormToTrack) => ({
      ...placeDimensions(form),
      ...unsavedAnswerDimensions(stays),
      action: `${verbOf(form)}: Dirty Prompt Selection`,
    }),
    failed: (form?: FormToTrack) => ({
      ...failureDimensions(form),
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
    save: (fields: readonly FieldData[], { isNew }: { isNew: boolean }) => ({
      action: isNew ? 'Open - Set & Save Drawer: Create Form' : 'Save - Edit Custom Form',
      'Added Fields': fields.flatMap(({ name }) => name ?? []).join(', '),
      heap: true,
    }),
    filled: (
      { id, category }: DocumentRecord,
      fields: readonly FieldToCount[],
      { pageCount, isSuccess }: { pageCount: number; isSuccess: boolean },
    ) => {
      const categoryName = inject(CategoryService).nameOf(category);
      return {
        action: 'Fill Out Form: Save',
        label: categoryName,
        area: 'My Documents',
        where: fillOutPlace,
        outcome: outcome(isSuccess),
        fileFormat: isSuccess ? 'PDF' : undefined,
        subject: categoryName,
        80: id,
        leadsTo: isSuccess ? 'My Documents' : fillOutPlace,
        ...fieldCountDimensions(fields),
        113: 'Document',
        detail: `${pageCount} Page Form`,
        status: 'Active Document',
        controlText: countOf(fields, fieldKinds.signature) > 0 ? 'Confirm and save' : 'Save',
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
      const categoryName = inject(CategoryService).nameOf(category);
      const methods = notification && overridesOf(notification);
      const { everyoneGroupId, groupIds, weids } = sharing;
      const groupCount = everyoneGroupId ? 1 : groupIds.length;
      const chosen: (false | undefined | { label: string; [dimension: string]: unknown })[] = [
        category !== (before.category ?? '') && { label: `Assign Category: ${categoryName}` },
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
        ...editorDimensions(form),
        where: drawerOf(form),
        subject: categoryName ?? 'None',
        shown: undefined,
        inside: 'Set & Save Drawer',
        ...one,
      }));
    },
    saved: (form: FormToTrack, { category, caids }: Distribution) => ({
      ...editorDimensions(form),
      ...fieldCountDimensions(form.fields),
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
      ...failureDimensions(form),
      where: drawerOf(form),
      ...(uploadFault(error) === 'infected' && {
        label: 'Virus Found',
        message: 'The form has a virus.',
      }),
    }),
  },
);
