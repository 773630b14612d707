import { activities, securityRoles, templates } from './codes';
import type { SetupId } from './open';
import type { Key } from './texts/en';

export interface SetupActivity {
  name: string;
  title: Key;
  text: Key;
  icon: string;
}
/** An area of the set-up with an application of its own. */
export interface Setup {
  /** Of its progress. */
  template: string;
  title: Key;
  icon: string;
  /** Of the client’s users, whoever has one of these is asked to do it. */
  roles: readonly string[];
  /** In the order in which they are listed. Those that a company doesn't have are left out. */
  activities: readonly SetupActivity[];
}

const companyActivities: readonly SetupActivity[] = [
  { name: activities.firstSteps, title: 'setup.firstSteps', text: 'setup.firstSteps.text', icon: 'quon-i-document-doclistpen-01' },
  { name: activities.information, title: 'setup.information', text: 'setup.information.text', icon: 'quon-i-building-office-01' },
  { name: activities.bankAccount, title: 'setup.bankAccount', text: 'setup.bankAccount.text', icon: 'quon-i-building-bank-01' },
  { name: activities.mainContact, title: 'setup.mainContact', text: 'setup.mainContact.text', icon: 'quon-i-people-people-01' },
];

const companyRoles = [securityRoles.superAdministrator, securityRoles.companyAdministrator];

/** Another one is a row here, its id in `setupIds`, and a row for each of its tasks in `tasks.ts`. */
export const setups = {
  CsoCompanyApp: {
    template: templates.company,
    title: 'setup.company',
    icon: 'quon-i-building-office-01',
    roles: companyRoles,
    activities: companyActivities,
  },
  CsoFullServiceCompanyApp: {
    template: templates.fullServiceCompany,
    title: 'setup.company',
    icon: 'quon-i-building-office-01',
    roles: companyRoles,
    activities: companyActivities,
  },
} as const satisfies Record<SetupId, Setup>;
