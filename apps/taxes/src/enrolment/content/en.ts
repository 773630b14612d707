import type { InstructionStep } from '../../shared/instructions';
import { newYorkTaxAgencyId } from '../agencies';
import type { AuthorizationContent, NamedAgency } from './content';

const numbered = (text: string, ...boldTextList: string[]): InstructionStep => ({
  text,
  boldTextList,
  unordered: false,
});
const addAgent = ({ agentId }: NamedAgency) =>
  agentId
    ? numbered('Add us by our agent ID, {{ BOLD }}.', agentId)
    : numbered('Add us as the company that pays and files for you.');
const before = [
  'Your username and password for the agency’s site',
  'Your ID number with the agency',
];
const confirm = numbered('Allow access to payments and returns, then save.');

export const en: AuthorizationContent = {
  usual: (agency) => ({
    before,
    steps: [
      numbered('Sign in to the site of {{ BOLD }}.', agency.agencyName),
      numbered('Open {{ BOLD }}. Some sites call it “Manage access”.', 'Third-party access'),
      addAgent(agency),
      confirm,
    ],
    peoSteps: [
      numbered('Ask your PEO whether it pays {{ BOLD }} under its own number.', agency.agencyName),
      numbered('If it doesn’t, have it add us on the agency’s site.'),
      addAgent(agency),
    ],
    help: [
      {
        text: 'Call the agency and ask for third-party access. The phone number is on its letters.',
      },
    ],
  }),
  agencies: {
    [newYorkTaxAgencyId]: (agency) => ({
      before,
      steps: [
        numbered('Sign in to your business account with {{ BOLD }}.', 'New York State Tax'),
        numbered('Open {{ BOLD }} and add a tax professional.', 'Users and access'),
        addAgent(agency),
        confirm,
      ],
      promptTaxSteps: [
        numbered('Sign in to {{ BOLD }}.', 'PrompTax'),
        numbered('Cancel any payments scheduled there. Otherwise, the tax will be paid twice.'),
        numbered(
          'Open your business account, then add a tax professional under {{ BOLD }}.',
          'Users and access',
        ),
        addAgent(agency),
        confirm,
      ],
      notice: {
        caption: 'One authorization for both',
        description: 'It also covers New York City, whose taxes the state collects.',
      },
      help: [
        {
          text: 'The state’s business help line is open on weekdays. The number is in your account, under “Contact us”.',
        },
      ],
    }),
  },
};
