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
const uploading = (type: string) => `${customizing}: Upload ${nameOf(type)}`;
const image = (type: string, name: string, counter: string) => ({
  action: `Add Image: ${name}`,
  label: nameOf(type),
  '05': definitionId(counter, since),
  where: uploading(type),
  subject: nameOf(type),
  inside: 'Upload Image Drawer',
  ...workflow,
});
const existing = (isThere: boolean) => ({ option: `Existing Image: ${yesOrNo(isThere)}` });
/** Returns the control with which the drawer was closed. */
const closed = (cause?: LeaveCause) => {
  const control = leaveControlText(cause);
  return { control, controlText: control === 'Button' ? 'Cancel' : control };
};
const has = ({ logo, color, photo }: Partial<JobPortal>) => ({
  198: `Logo: ${yesOrNo(!!logo)}, Color: ${yesOrNo(!!color)}, Picture: ${yesOrNo(!!photo)}`,
});
/**
 * What records about questions to the user have in common. With `type`, the question is in the
 * drawer for that image, and otherwise in the drawer with the texts.
 */
const question = (type: string | undefined, name: string, counter: string, said: string) => ({
  ...step(name, counter),
  ...(type && { where: uploading(type), inside: 'Upload Image Drawer' }),
  message: said,
});

const edits = {
  companyName: ['Company Name', '0112'],
  description: ['Company Description', '0113'],
  urlName: ['Job Portal URL', '0114'],
  color: ['Hex Color Code', '0115'],
} as const;
export type PortalField = keyof typeof edits;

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
      const [name, counter] = edits[field];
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
      ...closed(cause),
      leadsTo: pageNames.dashboard,
      ...has(portal),
    }),
    /** `changed` has the names of the changed fields. */
    save: (isDone: boolean, portal: Partial<JobPortal>, changed: readonly string[]) => {
      const saved = { outcome: outcome(isDone), control: 'Button', controlText: 'Save' };
      return [
        { ...step('Save', '0125'), ...saved, leadsTo: pageNames.dashboard, ...has(portal) },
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
    ask: (cause: LeaveCause | undefined, said: string, type?: string) => ({
      ...question(type, 'Dirty Prompt Displayed', '0126', said),
      label: 'Dirty Prompt Displayed',
      controlText: closed(cause).controlText,
    }),
    answer: (stays: boolean, said: string, type?: string) => ({
      ...question(type, 'Dirty Prompt Selection', stays ? '0128' : '0127', said),
      ...leaveAnswerDimensions(stays),
    }),
    tell: (said: string, isError: boolean) => ({
      ...step(isError ? 'Error Displayed' : 'Warning Displayed', '0129'),
      label: said,
      message: said,
    }),

    openImage: (type: string, isThere: boolean) => ({
      ...image(type, 'Initiate', '0117'),
      where: customizing,
      control: isThere ? 'Link' : 'Button',
      leadsTo: uploading(type),
      inside: 'Customize Job Portal Drawer',
      controlText: isThere
        ? 'Update'
        : type === portalImageTypes.logo
          ? 'Upload Logo'
          : 'Upload Photo',
      ...existing(isThere),
    }),
    cancelImage: (type: string, cause: LeaveCause | undefined, isThere: boolean) => ({
      ...image(type, 'Cancel', '0118'),
      ...closed(cause),
      leadsTo: cause === 'cancel' ? customizing : pageNames.dashboard,
      ...existing(isThere),
    }),
    refuseImage: (type: string, title: string, summary: string) => ({
      ...image(type, 'Error Displayed', '0119'),
      label: summary || title,
      message: `${title} ${summary}`.trim(),
    }),
    uploadImage: (
      type: string,
      isDone: boolean,
      file: Pick<File, 'type' | 'size'>,
      isThere: boolean,
    ) => ({
      ...image(type, 'Upload', '0120'),
      outcome: outcome(isDone),
      control: 'Button',
      fileFormat: file.type.replace('image/', '').toUpperCase(),
      leadsTo: customizing,
      121: `${Math.ceil(file.size / 1024)} KB`,
      controlText: 'Upload',
      ...existing(isThere),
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
