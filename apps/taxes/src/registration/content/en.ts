import type { InstructionStep } from '../../shared/instructions';
import type { RegistrationContent } from './content';

const numbered = (text: string, more?: Partial<InstructionStep>): InstructionStep => ({
  text,
  unordered: false,
  ...more,
});

const company = {
  header: 'About your company',
  infoList: [
    'Its legal name, address and EIN',
    'Its legal form, such as a corporation',
    'The owners’ names and Social Security numbers',
  ],
};
const people = (state: string) => ({
  header: 'About your employees there',
  infoList: [
    `The date you first pay someone in ${state}`,
    'How many employees you have there, and their expected wages for a quarter',
  ],
});
const enterIt = numbered('Come back here, and enter the number.');

const newYork = {
  infoLists: [company, people('New York')],
  steps: [
    numbered('Open {{ LINK }}, then sign in or create an account.', {
      links: [{ text: 'New York Business Express', address: 'https://www.businessexpress.ny.gov' }],
    }),
    numbered(
      'Find {{ BOLD }} and fill out Form NYS-100. It registers you with both state agencies.',
      {
        boldTextList: ['Employer Registration'],
      },
    ),
    numbered('Wait for the letters from the agencies.'),
    enterIt,
  ],
};

export const en: RegistrationContent = {
  agencies: {
    'OH-TAX': {
      registration: {
        infoLists: [company, people('Ohio')],
        steps: [
          numbered('Open the {{ LINK }}, then sign in or create an account.', {
            links: [{ text: 'Ohio Business Gateway', address: 'https://gateway.ohio.gov' }],
          }),
          numbered('Register for {{ BOLD }}.', { boldTextList: ['Employer Withholding'] }),
          enterIt,
        ],
      },
      lookUp: [
        {
          header: 'Check your mail from the agency',
          steps: [numbered('Its letters and notices show the number above your company’s name.')],
        },
        {
          header: 'Or look online',
          steps: [
            numbered('Sign in to the {{ LINK }}.', {
              links: [{ text: 'Ohio Business Gateway', address: 'https://gateway.ohio.gov' }],
            }),
            numbered('Open {{ BOLD }} to see your accounts.', {
              boldTextList: ['Employer Withholding'],
            }),
          ],
        },
      ],
    },
    'OH-UI': {
      registration: {
        infoLists: [company, people('Ohio')],
        steps: [
          numbered('Open {{ LINK }}, and choose to register as an employer.', {
            links: [{ text: 'The SOURCE', address: 'https://thesource.jfs.ohio.gov' }],
          }),
          numbered('Answer the questions about your company and its people.'),
          enterIt,
        ],
      },
    },
    'NY-TAX': { registration: newYork },
    'NY-UI': {
      registration: newYork,
      lookUp: [
        {
          header: 'First find your withholding number',
          steps: [numbered('It’s on your wage and withholding return, Form NYS-45.')],
        },
        {
          header: 'Then ask for your employer registration number',
          steps: [
            numbered('Open the {{ LINK }}.', {
              links: [
                { text: 'Department of Labor’s page for employers', address: 'https://dol.ny.gov' },
              ],
            }),
            numbered(
              'Ask for your employer registration number. They’ll look it up by your withholding number.',
            ),
          ],
        },
      ],
      isLookedUpTwice: true,
    },
  },
  register: ({ agencyName, numberName, stateName, isGivenAtOnce }) => ({
    infoLists: [company, people(stateName)],
    steps: [
      numbered(`Open the website of ${agencyName} and look for employer registration.`),
      numbered(`Apply for your ${numberName}.`),
      ...(isGivenAtOnce ? [] : [numbered('Wait until the agency sends it.')]),
      enterIt,
    ],
  }),
  lookUp: ({ agencyName, numberName }) => [
    {
      header: `Where to find your ${numberName}`,
      steps: [
        { text: `In letters and notices from ${agencyName}`, unordered: true },
        { text: 'On a tax return that you have filed there', unordered: true },
        { text: 'In your account on its website', unordered: true },
      ],
    },
  ],
  middesk: (address) => [
    numbered('Open {{ LINK }} and create an account.', { links: [{ text: 'Middesk', address }] }),
    numbered(
      'Enter the states where you have employees, and answer the questions about your company.',
    ),
    numbered('Middesk registers you, and sends you the number.'),
  ],
};
