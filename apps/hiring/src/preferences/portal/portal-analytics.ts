import { analytics, leaveAnswerDimensions, outcome } from '@vandrel/framework/analytics';
import type { LeaveCause } from '@vandrel/framework/drawer-base';
import { startCase } from 'es-toolkit';
import {
  category,
  definitionId,
  leaveControlText,
  pageNames,
  yesOrNo,
} from '../../analytics/hiring-analytics';
import { portalImageTypes } from '../codes';
import type { JobPortal } from '../records';

const since = '20220329';
const customizing = `${pageNames.preferences}: Customize Job Portal`;
const workflow = { workflow: 'Customize Job Portal' };

const step = (name: string, counter: string) => ({
  action: `Customize Job Portal: ${name}`,
  '05': definitionId(counter, since),
  where: customizing,
  inside: 'Customize Job Portal Drawer',
  ...workflow,
});
const initiate = { ...step('Initiate', '0111'), leadsTo: customizing };

const nameOf = (type: string) =>
  type === portalImageTypes.logo ? 'Company Logo' : 'Company Photo';
const uploadPage = (type: string) => `${customizing}: Upload ${nameOf(type)}`;
const image = (type: string, name: string, counter: string) => ({
  action: `Add Image: ${name}`,
  label: nameOf(type),
  '05': definitionId(counter, since),
  where: uploadPage(type),
  subject: nameOf(type),
  inside: 'Upload Image Drawer',
  ...workflow,
});
const existingImage = (exists: boolean) => ({ option: `Existing Image: ${yesOrNo(exists)}` });
/** Returns the control with which the drawer was closed. */
const closedBy = (cause?: LeaveCause) => {
  const control = leaveControlText(cause);
  return { control, controlText: control === 'Button' ? 'Cancel' : control };
};
const contentsOf = ({ logo, color, photo }: Partial<JobPortal>) => ({
  198: `Logo: ${yesOrNo(!!logo)}, Color: ${yesOrNo(!!color)}, Picture: ${yesOrNo(!!photo)}`,
});
/**
 * What records about questions to the user have in common. With `type`, the question is in the
 * drawer for that image, and otherwise in the drawer with the texts.
 */
const question = (type: string | undefined, name: string, counter: string, text: string) => ({
  ...step(name, counter),
  ...(type && { where: uploadPage(type), inside: 'Upload Image Drawer' }),
  message: text,
});

const fields = {
  companyName: { name: 'Company Name', counter: '0112' },
  description: { name: 'Company Description', counter: '0113' },
  urlName: { name: 'Job Portal URL', counter: '0114' },
  color: { name: 'Hex Color Code', counter: '0115' },
} as const;
export type PortalField = keyof typeof fields;

export const portalAnalytics = analytics(
  { category },
  {
    openFromCard: {
      ...initiate,
      where: pageNames.preferences,
      control: 'Launch Card',
      inside: 'Job Postings Preferences Drawer',
      controlText: 'Customize Job Portal',
      source: 'Preferences',
    },
    openFromTile: {
      ...initiate,
      where: pageNames.dashboard,
      control: 'Tile',
      inside: 'Job Portal Tile',
      controlText: 'Setup Job Portal',
      source: 'Job Portal Tile',
    },
    /** Reports only the length of a description, never its text. */
    edit: (field: PortalField, value: string) => {
      const { name, counter } = fields[field];
      return {
        ...step('Selections', counter),
        label: `Edit ${name}`,
        control: 'Text Field',
        ...(field === 'description' && { 91: `${value.length} Characters in Description` }),
        ...(field === 'color' && { detail: value }),
      };
    },
    removeImage: (type: string) => ({
      ...step('Selections', type === portalImageTypes.logo ? '0121' : '0122'),
      label: `Remove ${nameOf(type)}`,
      control: 'Button',
      subject: nameOf(type),
      controlText: 'Remove',
    }),
    cancel: (cause: LeaveCause | undefined, portal: Partial<JobPortal>) => ({
      ...step('Cancel', '0124'),
      ...closedBy(cause),
      leadsTo: pageNames.dashboard,
      ...contentsOf(portal),
    }),
    /** `changed` has the names of the changed fields. */
    save: (isDone: boolean, portal: Partial<JobPortal>, changed: readonly string[]) => {
      const saved = { outcome: outcome(isDone), control: 'Button', controlText: 'Save' };
      return [
        { ...step('Save', '0125'), ...saved, leadsTo: pageNames.dashboard, ...contentsOf(portal) },
        {
          action: 'Edit Job Posting Preferences: Save',
          '05': definitionId('1924', '20210728'),
          area: category,
          where: `${pageNames.preferences}: Company Job Portal`,
          62: changed.map((name) => startCase(name)).join(', '),
          leadsTo: pageNames.preferences,
          inside: 'Company Job Portal Drawer',
          ...saved,
        },
      ];
    },
    ask: (cause: LeaveCause | undefined, text: string, type?: string) => ({
      ...question(type, 'Dirty Prompt Displayed', '0126', text),
      label: 'Dirty Prompt Displayed',
      controlText: closedBy(cause).controlText,
    }),
    answer: (stays: boolean, text: string, type?: string) => ({
      ...question(type, 'Dirty Prompt Selection', stays ? '0128' : '0127', text),
      ...leaveAnswerDimensions(stays),
    }),
    showWarning: (message: string) => ({
      ...step('Warning Displayed', '0129'),
      label: message,
      message,
    }),
    showError: (message: string) => ({
      ...step('Error Displayed', '0129'),
      label: message,
      message,
    }),

    openImage: (type: string, exists: boolean) => {
      const uploadText = type === portalImageTypes.logo ? 'Upload Logo' : 'Upload Photo';
      return {
        ...image(type, 'Initiate', '0117'),
        where: customizing,
        control: exists ? 'Link' : 'Button',
        leadsTo: uploadPage(type),
        inside: 'Customize Job Portal Drawer',
        controlText: exists ? 'Update' : uploadText,
        ...existingImage(exists),
      };
    },
    cancelImage: (type: string, cause: LeaveCause | undefined, exists: boolean) => ({
      ...image(type, 'Cancel', '0118'),
      ...closedBy(cause),
      leadsTo: cause === 'cancel' ? customizing : pageNames.dashboard,
      ...existingImage(exists),
    }),
    refuseImage: (type: string, title: string, summary: string) => ({
      ...image(type, 'Error Displayed', '0119'),
      label: summary || title,
      message: `${title} ${summary}`.trim(),
    }),
    uploadImage: (
      type: string,
      file: Pick<File, 'type' | 'size'>,
      { isDone, isReplaced }: { isDone: boolean; isReplaced: boolean },
    ) => ({
      ...image(type, 'Upload', '0120'),
      outcome: outcome(isDone),
      control: 'Button',
      fileFormat: file.type.replace('image/', '').toUpperCase(),
      leadsTo: customizing,
      121: `${Math.ceil(file.size / 1024)} KB`,
      controlText: 'Upload',
      ...existingImage(isReplaced),
    }),
  },
);

const tile = {
  label: 'Job Portal',
  area: 'Human Resources',
  where: pageNames.dashboard,
  inside: 'Job Portal Tile',
};

/** Actions in the job portal's tile on the hiring dashboard. */
export const portalTileAnalytics = analytics(
  { category },
  {
    show: (isSetUp: boolean) => ({
      ...tile,
      action: 'Tile Load',
      '05': definitionId('0130', since, 'HRC'),
      outcome: 'Success',
      option: isSetUp ? 'Go to Job Portal' : 'Set Up Job Portal',
    }),
    openPortal: {
      ...tile,
      action: 'Tile Navigation',
      '05': definitionId('0131', since, 'HRC'),
      leadsTo: 'Hiring: Job Portal',
      option: 'Go to Job Portal',
      source: 'Job Portal Tile',
    },
  },
);
