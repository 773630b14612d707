import type { InstructionStep } from '../../shared/instructions';
import { newYorkTaxes } from '../agencies';
import type { AuthorizationContent, Named } from './content';

const numbered = (text: string, ...boldTextList: string[]): InstructionStep => ({ text, boldTextList, unordered: false });
const addAgent = ({ agentId }: Named) =>
  agentId ? numbered('Add us by our agent ID, {{ BOLD }}.', agentId) : numbered('Add us as the one who pays and files for you.');
const before = ['Your user name and password for the agency’s site', 'Your number with the agency'];
const confirm = numbered('Give access to payments and returns, and save.');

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
      numbered('Ask your employer organization whether it pays {{ BOLD }} under its own number.', agency.agencyName),
      numbered('If it doesn’t, have it add us on the agency’s site.'),
      addAgent(agency),
    ],
    help: [{ text: 'The phone number of the agency stands on each letter from it. Ask for third-party access.' }],
  }),
  agencies: {
    [newYorkTaxes]: (agency) => ({
      before,
      steps: [
        numbered('Sign in to your business account with {{ BOLD }}.', 'New York State Tax'),
        numbered('Open {{ BOLD }} and add a tax professional.', 'Users and access'),
        addAgent(agency),
        confirm,
      ],
      promptTaxSteps: [
        numbered('Sign in to {{ BOLD }}.', 'PrompTax'),
        numbered('End the payments that are planned there, or the tax would be paid twice.'),
        numbered('Open your business account, and under {{ BOLD }} add a tax professional.', 'Users and access'),
        addAgent(agency),
        confirm,
      ],
      notice: { caption: 'One authorization for both', description: 'It also holds for New York City, whose taxes the state collects.' },
      help: [{ text: 'The state’s help for businesses answers on workdays. Its number stands in your account, under “Contact us”.' }],
    }),
  },
};
