import { isStaff } from '@vandrel/framework/runtime-config';
import {
  activities,
  firmsActivities,
  fullServiceActivities,
  payrollActivities,
  peopleActivities,
  type RightName,
  securityRoles,
  signingActivities,
  taxActivities,
  templates,
} from './codes';
import type { SetupId } from './open';
import type { Key } from './texts/en';

export interface SetupActivity {
  name: string;
  title: Key;
  text: Key;
  icon: string;
  /** Needed to see and to change it. Left out, whoever has a part in the area may do both. */
  right?: RightName;
}
/** An area of the set-up with an application of its own. */
export interface Setup {
  /** Of its progress. */
  template: string;
  title: Key;
  /** What stands above its activities; "{0}" is the company. */
  list: Key;
  icon: string;
  /** The firm’s staff do it. Clients see where it stands. */
  isFirms?: true;
  /** Of the client’s users, whoever has one of these is asked to do it. */
  roles: readonly string[];
  /** For tests and automation: of the application, its page, and what that shows. */
  autoIds?: readonly [application: string, page: string, content: string];
  /** In the order in which they are listed. Those that a company doesn't have are left out. */
  activities: readonly SetupActivity[];
}

/** Several areas have the same ones, under names of their own. */
const firstSteps = { title: 'setup.firstSteps', text: 'setup.firstSteps.text', icon: 'quon-i-document-doclistpen-01' } as const;
const paySchedule = { title: 'setup.paySchedule', text: 'setup.paySchedule.text', icon: 'quon-i-time-calendar-01' } as const;
const workers = { title: 'setup.workers', text: 'setup.workers.text', icon: 'quon-i-people-people-01' } as const;
const federalFiling = { title: 'setup.federalFiling', text: 'setup.federalFiling.text', icon: 'quon-i-building-bank-01' } as const;
const history = { title: 'setup.history', text: 'setup.history.text', icon: 'quon-i-money-piggybank-01' } as const;
const signDocuments = { title: 'setup.signDocuments', text: 'setup.signDocuments.text', icon: 'quon-i-document-signature-01' } as const;
const stateTaxes = { title: 'setup.stateTaxes', text: 'setup.stateTaxes.text', icon: 'quon-i-location-locationpin-01' } as const;

const companyActivities: readonly SetupActivity[] = [
  { name: activities.firstSteps, ...firstSteps },
  {
    name: activities.information,
    title: 'setup.information',
    text: 'setup.information.text',
    icon: 'quon-i-building-office-01',
    right: 'company',
  },
  {
    name: activities.bankAccount,
    title: 'setup.bankAccount',
    text: 'setup.bankAccount.text',
    icon: 'quon-i-building-bank-01',
    right: 'bankAccount',
  },
  {
    name: activities.mainContact,
    title: 'setup.mainContact',
    text: 'setup.mainContact.text',
    icon: 'quon-i-people-people-01',
    right: 'company',
  },
];

const companyRoles = [securityRoles.superAdministrator, securityRoles.companyAdministrator];
const payrollRoles = [securityRoles.superAdministrator, securityRoles.payrollAdministrator];

/** The firm’s own area is built like that of payroll. */
const payrollIds = ['vandrel.cso.payroll', 'vandrel.cso.payroll.csoPayroll', 'vandrel.cso.payroll.navigation.div'] as const;

/** Another one is a row here, its id in `setupIds`, and a row for each of its tasks in `tasks.ts`. */
export const setups = {
  CsoCompanyApp: {
    template: templates.company,
    title: 'setup.company',
    list: 'setup.company.list',
    icon: 'quon-i-building-office-01',
    roles: companyRoles,
    activities: companyActivities,
  },
  CsoFullServiceCompanyApp: {
    template: templates.fullServiceCompany,
    title: 'setup.company',
    list: 'setup.company.list',
    icon: 'quon-i-building-office-01',
    roles: companyRoles,
    activities: [
      ...companyActivities,
      { name: fullServiceActivities.paySchedule, ...paySchedule },
      { name: fullServiceActivities.history, ...history },
    ],
  },
  CsoPartyApp: {
    template: templates.people,
    title: 'setup.people',
    list: 'setup.people.list',
    icon: 'quon-i-people-people-01',
    roles: [securityRoles.superAdministrator, securityRoles.hrAdministrator],
    autoIds: ['vandrel.cso.party', 'vandrel.cso.csoParty', 'vandrel.cso.party.navigation.div'],
    activities: [
      { name: peopleActivities.firstSteps, ...firstSteps },
      { name: peopleActivities.paySchedule, ...paySchedule },
      { name: peopleActivities.workers, ...workers },
      { name: peopleActivities.stateTaxes, ...stateTaxes },
    ],
  },
  CsoPayrollApp: {
    template: templates.payroll,
    title: 'setup.payroll',
    list: 'setup.payroll.list',
    icon: 'quon-i-money-coins-01',
    roles: payrollRoles,
    autoIds: payrollIds,
    activities: [
      { name: payrollActivities.firstSteps, ...firstSteps },
      { name: payrollActivities.paySchedule, ...paySchedule, right: 'payroll' },
      { name: payrollActivities.workers, ...workers, right: 'payroll' },
      { name: payrollActivities.history, ...history, right: 'payroll' },
      { name: payrollActivities.federalFiling, ...federalFiling, right: 'payroll' },
      { name: payrollActivities.stateTaxes, ...stateTaxes, right: 'payroll' },
    ],
  },
  CsoTaxesApp: {
    template: templates.taxes,
    title: 'setup.taxes',
    list: 'setup.taxes.list',
    icon: 'quon-i-building-bank-01',
    roles: payrollRoles,
    activities: [
      { name: taxActivities.firstSteps, ...firstSteps },
      { name: taxActivities.federalFiling, ...federalFiling },
      { name: taxActivities.options, title: 'setup.taxOptions', text: 'setup.taxOptions.text', icon: 'quon-i-document-doclistpen-01' },
      { name: taxActivities.documents, ...signDocuments },
    ],
  },
  CsoVdxSetupApp: {
    template: templates.vandrel,
    title: 'setup.firms',
    list: 'setup.firms.list',
    icon: 'quon-i-document-doclistpen-01',
    isFirms: true,
    roles: companyRoles,
    autoIds: payrollIds,
    activities: [
      { name: firmsActivities.paySchedule, ...paySchedule },
      { name: firmsActivities.review, title: 'setup.review', text: 'setup.review.text', icon: 'quon-i-building-office-01' },
    ],
  },
  CsoDocumentSigningApp: {
    template: templates.signing,
    title: 'setup.signing',
    list: 'setup.signing.list',
    icon: 'quon-i-document-signature-01',
    roles: companyRoles,
    activities: [
      { name: signingActivities.documents, ...signDocuments },
      { name: signingActivities.submit, title: 'setup.wrapUp', text: 'setup.wrapUp.text', icon: 'quon-i-document-doclistpen-01' },
    ],
  },
} as const satisfies Record<SetupId, Setup>;

/** By the names of activities. */
export const titleOf = (activity: string): Key | undefined =>
  (Object.values(setups) as Setup[]).flatMap(({ activities: all }) => all).find(({ name }) => name === activity)?.title;

/** Only the firm’s staff do it, and this is none of them. */
export const isFirmsOnly = ({ isFirms }: Setup): boolean => Boolean(isFirms) && !isStaff();
