import type { OneOf } from '@vandrel/core/one-of';
import { checklistItems } from '../../shared/codes';
import type { ItemContent } from './content';

export const en: Record<OneOf<typeof checklistItems>, ItemContent> = {
  [checklistItems.taxIds]: {
    header: 'Confirm your tax IDs',
    description: 'Each state gives your company its own ID number.',
    banner: {
      caption: 'Why this matters',
      description:
        'A return filed under the wrong number doesn’t count, and the state may charge a penalty.',
    },
    instructions: [
      {
        headerText: 'Compare the IDs',
        steps: [
          {
            text: 'Open {{ LINK }}.',
            links: [{ text: 'your state and local taxes', tab: 'taxes' }],
            unordered: false,
          },
          {
            text: 'Compare each ID with what the state sent you. You’ll find it in:',
            unordered: false,
            steps: [
              {
                text: 'the letter that confirmed your registration',
                unordered: true,
                disableSpacing: true,
              },
              { text: 'the latest notice of your tax rate', unordered: true, disableSpacing: true },
            ],
          },
          {
            text: 'Enter any ID marked {{ BOLD }}.',
            boldTextList: ['Tax ID missing'],
            unordered: false,
          },
          {
            text: 'Come back here and choose {{ BOLD }}.',
            boldTextList: ['Completed'],
            unordered: false,
          },
        ],
        notification: {
          caption: 'No ID yet?',
          description:
            'Register with the state first. It can take a few weeks, so don’t wait for the deadline.',
        },
      },
      {
        headerText: 'If your company changed its name or legal form',
        isCollapsible: true,
        steps: [
          {
            text: 'It may need new IDs, including a new {{ TOOLTIP }}. Ask the state before you confirm the old ones.',
            tooltips: [
              {
                text: 'EIN',
                tip: 'Employer identification number: the nine-digit number the IRS gave your company.',
              },
            ],
          },
        ],
      },
    ],
  },
  [checklistItems.workers]: {
    header: 'Check employee names and addresses',
    description: 'The quarter’s returns use the names and addresses in your directory.',
    banner: {
      caption: 'Why this matters',
      description:
        'If wages can’t be matched to a person, the agency will contact you, sometimes years later.',
    },
    instructions: [
      {
        headerText: 'Review your directory',
        steps: [
          {
            text: 'Open {{ LINK }}.',
            links: [{ text: 'the directory', app: 'COMPANY_DIR_ADM' }],
            unordered: false,
          },
          {
            text: 'Check everyone who joined, married or moved since last quarter:',
            unordered: false,
          },
          {
            text: 'The name matches the {{ BOLD }}.',
            boldTextList: ['Social Security card'],
            unordered: true,
            disableSpacing: true,
          },
          {
            text: 'The address is a home address, not a PO box.',
            unordered: true,
            disableSpacing: true,
          },
          { text: 'Everyone who left has a last day.', unordered: true },
        ],
      },
    ],
  },
  [checklistItems.sickPay]: {
    header: 'Report third-party sick pay',
    description: 'Sick pay from an insurance company counts as wages.',
    banner: {
      caption: 'Why this matters',
      description:
        'Your company owes its share of the taxes, even though someone else made the payment.',
    },
    instructions: [
      {
        headerText: 'Did an insurance company pay sick pay?',
        steps: [
          {
            text: 'Look for any {{ TOOLTIP }} statements you received this quarter.',
            tooltips: [
              {
                text: 'third-party sick pay',
                tip: 'Paid to a sick employee by an insurance company or another agent instead of your company.',
              },
            ],
          },
          { text: 'If there are none, choose {{ BOLD }}.', boldTextList: ['Doesn’t apply'] },
        ],
        notification: {
          caption: 'When is it due?',
          description: 'Anything we get after the deadline requires a corrected return, for a fee.',
        },
      },
      {
        headerText: 'What we need for each payment',
        isCollapsible: true,
        openByDefault: true,
        steps: [
          { text: 'Who received it', unordered: true, disableSpacing: true },
          { text: 'The amount, and what was withheld', unordered: true, disableSpacing: true },
          { text: 'Who paid it', unordered: true },
          { text: 'Send us the statements by {{ OTL_DEADLINE_DATE }}.' },
        ],
      },
    ],
  },
  [checklistItems.bonuses]: {
    header: 'Report other pay',
    description: 'Pay outside of payroll belongs in the quarter’s returns too.',
    banner: {
      caption: 'Why this matters',
      description: 'Without it, your returns and your employees’ W-2s won’t match.',
    },
    instructions: [
      {
        headerText: 'Look for pay outside of payroll',
        steps: [
          { text: 'Bonuses and checks you wrote yourself', unordered: true, disableSpacing: true },
          {
            text: 'Gifts, such as {{ TOOLTIP }}',
            tooltips: [{ text: 'gift cards', tip: 'They count as wages, whatever their value.' }],
            unordered: true,
            disableSpacing: true,
          },
          { text: 'Personal use of a company car', unordered: true },
        ],
      },
      {
        headerText: 'Report it',
        steps: [
          {
            text: 'Open {{ LINK }}.',
            links: [{ text: 'payroll', app: 'PAYROLL_HTML' }],
            unordered: false,
          },
          {
            text: 'For each payment, open the employee’s check and choose {{ BOLD }}, then {{ BOLD }}.',
            boldTextList: ['Add check', 'Manual check'],
            unordered: false,
          },
          {
            text: 'Use a payroll with a check date in this quarter. If there’s none left, contact us.',
            unordered: false,
          },
          { text: 'Submit it by {{ OTL_DEADLINE_DATE }}.', unordered: false },
        ],
      },
    ],
  },
};
