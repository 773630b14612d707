import { checklistItems } from '../../shared/codes';
import type { ItemContent } from './content';

export const en: Record<(typeof checklistItems)[keyof typeof checklistItems], ItemContent> = {
  [checklistItems.taxIds]: {
    header: 'Confirm your tax ids',
    description: 'Each state knows your company by a number of its own.',
    banner: {
      caption: 'Why this matters',
      description: 'A return under a wrong number counts as not filed, and the state may charge a penalty.',
    },
    instructions: [
      {
        headerText: 'Compare the ids',
        steps: [
          { text: 'Open {{ LINK }}.', links: [{ text: 'your state and local taxes', tab: 'taxes' }], unordered: false },
          {
            text: 'Compare each id with what the state has sent you. You find it in:',
            unordered: false,
            steps: [
              { text: 'the letter with which the state has registered your company', unordered: true, disableSpacing: true },
              { text: 'its latest notice of your rate', unordered: true, disableSpacing: true },
            ],
          },
          { text: 'Enter what is marked as {{ BOLD }}.', boldTextList: ['Tax id missing'], unordered: false },
          { text: 'Come back here and choose {{ BOLD }}.', boldTextList: ['Completed'], unordered: false },
        ],
        notification: {
          caption: 'No id yet?',
          description: 'Register with the state first. It may take some weeks, so don’t wait for the deadline.',
        },
      },
      {
        headerText: 'Your company has changed its name or its form',
        isCollapsible: true,
        steps: [
          {
            text: 'It may need new ids, also a new {{ TOOLTIP }}. Ask the state before you confirm the old ones.',
            tooltips: [{ text: 'EIN', tip: 'Employer identification number: nine digits by which the IRS knows your company.' }],
          },
        ],
      },
    ],
  },
  [checklistItems.workers]: {
    header: 'Check your people’s names and addresses',
    description: 'They go into the quarter’s returns as they stand in your directory.',
    banner: {
      caption: 'Why this matters',
      description: 'Wages that can’t be matched with a person come back to you, sometimes years later.',
    },
    instructions: [
      {
        headerText: 'Go through your directory',
        steps: [
          { text: 'Open {{ LINK }}.', links: [{ text: 'the directory', app: 'COMPANY_DIR_ADM' }], unordered: false },
          { text: 'Check whoever has joined, married or moved since the last quarter:', unordered: false },
          { text: 'The name is that on the {{ BOLD }}.', boldTextList: ['social security card'], unordered: true, disableSpacing: true },
          { text: 'The address is where somebody lives, not a PO box.', unordered: true, disableSpacing: true },
          { text: 'Whoever has left has a last day.', unordered: true },
          { text: 'Have it all corrected by {{ OTL_DEADLINE_DATE }}.' },
        ],
      },
    ],
  },
  [checklistItems.sickPay]: {
    header: 'Report sick pay from others',
    description: 'What an insurance has paid to your people counts as wages.',
    banner: {
      caption: 'Why this matters',
      description: 'Your company owes its share of the taxes on it, though somebody else has paid it out.',
    },
    instructions: [
      {
        headerText: 'Did anybody get sick pay from an insurance?',
        steps: [
          {
            text: 'Look for statements of {{ TOOLTIP }} that you have got this quarter.',
            tooltips: [
              {
                text: 'third-party sick pay',
                tip: 'Paid by an insurance or another agent in place of your company while somebody was ill.',
              },
            ],
          },
          { text: 'If there are none, choose {{ BOLD }}.', boldTextList: ['Doesn’t apply'] },
        ],
        notification: { caption: 'By when?', description: 'What comes after the deadline goes into a corrected return, for a fee.' },
      },
      {
        headerText: 'What we need of each payment',
        isCollapsible: true,
        openByDefault: true,
        steps: [
          { text: 'Who got it', unordered: true, disableSpacing: true },
          { text: 'The amount, and what was withheld from it', unordered: true, disableSpacing: true },
          { text: 'Who has paid it', unordered: true },
          { text: 'Send us the statements by {{ OTL_DEADLINE_DATE }}.' },
        ],
      },
    ],
  },
  [checklistItems.bonuses]: {
    header: 'Report other pay',
    description: 'What your people got beside payroll belongs into the quarter’s returns, too.',
    banner: {
      caption: 'Why this matters',
      description: 'Without it the returns and your people’s W-2 forms don’t match.',
    },
    instructions: [
      {
        headerText: 'Think of all that didn’t go through payroll',
        steps: [
          { text: 'Bonuses and checks that you have written yourself', unordered: true, disableSpacing: true },
          {
            text: 'Gifts, such as {{ TOOLTIP }}',
            tooltips: [{ text: 'gift cards', tip: 'They count as wages, whatever they are worth.' }],
            unordered: true,
            disableSpacing: true,
          },
          { text: 'The private use of a company car', unordered: true },
        ],
      },
      {
        headerText: 'Report it',
        steps: [
          { text: 'Open {{ LINK }}.', links: [{ text: 'payroll', app: 'PAYROLL_HTML' }], unordered: false },
          { text: 'Enter each payment as one that has been paid already.', unordered: false },
          { text: 'Submit it by {{ OTL_DEADLINE_DATE }}.', unordered: false },
        ],
      },
    ],
  },
};
