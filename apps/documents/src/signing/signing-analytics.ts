import { analytics } from '@vandrel/framework/analytics';
import type { FormLanguage, TemplateType } from '@vandrel/people/forms';

interface Opened {
  currentTemplateType: TemplateType;
  modalTitle: string;
  appLocation?: string;
}

const languages: Record<FormLanguage, string> = { en: 'English', es: 'Spanish' };
const references: Record<TemplateType, { cancel: string; sign: string }> = {
  W4: { cancel: 'DOC:0562:20200217', sign: 'DOC:0563:20200217' },
  DD: { cancel: 'DOC:0552:20200204', sign: 'DOC:0553:20200204' },
};
const workflows: Record<TemplateType, string> = {
  W4: 'E-Sign Tax Form',
  DD: 'E-Sign Direct Deposit Form',
};

const openerOf = ({ appLocation = 'Onboarding' }: Opened) => appLocation;
const viewerOf = (opened: Opened) => `${openerOf(opened)}: Document Viewer`;
const about = (opened: Opened) => ({ where: viewerOf(opened), detail: opened.modalTitle });

/** Events about tax and bank forms. `eventId` is the number of the event in the firm's own list. */
export const generatedFormAnalytics = analytics(
  { category: 'Documents', area: 'People: Tasks' },
  {
    cancel: (opened: Opened) => ({
      ...about(opened),
      action: 'Preview Document: Cancel',
      label: 'Cancel',
      eventId: references[opened.currentTemplateType].cancel,
      control: 'Button',
      leadsTo: openerOf(opened),
      controlText: 'Cancel',
      workflow: workflows[opened.currentTemplateType],
    }),
    sign: (opened: Opened) => ({
      ...about(opened),
      action: 'Sign Document: Initiate',
      eventId: references[opened.currentTemplateType].sign,
      control: 'Button',
      52: 'Needs Signature',
      leadsTo: `${viewerOf(opened)}: Signature Window`,
      controlText: 'Sign Document',
      workflow: workflows[opened.currentTemplateType],
    }),
    language: (opened: Opened, shown: FormLanguage, wanted: FormLanguage) => ({
      ...about(opened),
      action: 'Preview Document: Translate',
      label: `From ${languages[shown]} to ${languages[wanted]}`,
      eventId: 'DOC:0585:20200217',
      control: 'Hyperlink',
      message: `See form in ${languages[wanted]}`,
      controlText: languages[wanted],
    }),
  },
);

/**
 * Events about the documents of a new employee. `heap` sends them to a second analytics tool, which
 * uses names instead of numbers.
 */
export const taskAnalytics = analytics(
  { category: 'Documents' },
  {
    done: (documents: number) => ({
      action: 'Save - Onboarding Documents',
      'Total Documents': documents,
      heap: true,
    }),
  },
);
