import { isStaff } from '@vandrel/framework/runtime-config';
import {
  companyActivityNames,
  firmActivityNames,
  fullServiceActivityNames,
  payrollActivityNames,
  peopleActivityNames,
  type RightName,
  securityRoles,
  signingActivityNames,
  taxActivityNames,
  templateNames,
} from './codes';
import type { SetupAppId } from './open';
import type { Key } from './texts/en';

export interface SetupActivity {
  name: string;
  title: Key;
  text: Key;
  icon: string;
  /**
   * The right that the user needs to see and change the activity. If it is missing, everyone who
   * works on the area can do both.
   */
  right?: RightName;
}
export interface SetupArea {
  /** The name of the area in the set-up's progress. */
  templateName: string;
  title: Key;
  /** The heading of the activity list. "{0}" is replaced with the company's name. */
  listTitle: Key;
  icon: string;
  /** True if only the firm's staff do the activities. Clients can see the progress. */
  isDoneByStaff?: true;
  /** The client's users with one of these roles are asked to work on the area. */
  roles: readonly string[];
  /** The ids for tests and automation. */
  autoIds?: { application: string; page: string; content: string };
  /** In the order of the list. Activities that a company doesn't have are left out. */
  activities: readonly SetupActivity[];
}

// Several areas have these activities, each under its own name.
const firstSteps = {
  title: 'setup.firstSteps',
  text: 'setup.firstSteps.text',
  icon: 'quon-i-document-doclistpen-01',
} as const;
const paySchedule = {
  title: 'setup.paySchedule',
  text: 'setup.paySchedule.text',
  icon: 'quon-i-time-calendar-01',
} as const;
const workers = {
  title: 'setup.workers',
  text: 'setup.workers.text',
  icon: 'quon-i-people-people-01',
} as const;
const federalFiling = {
  title: 'setup.federalFiling',
  text: 'setup.federalFiling.text',
  icon: 'quon-i-building-bank-01',
} as const;
const history = {
  title: 'setup.history',
  text: 'setup.history.text',
  icon: 'quon-i-money-piggybank-01',
} as const;
const signDocuments = {
  title: 'setup.signDocuments',
  text: 'setup.signDocuments.text',
  icon: 'quon-i-document-signature-01',
} as const;
const stateTaxes = {
  title: 'setup.stateTaxes',
  text: 'setup.stateTaxes.text',
  icon: 'quon-i-location-locationpin-01',
} as const;

const companyActivities: readonly SetupActivity[] = [
  { name: companyActivityNames.firstSteps, ...firstSteps },
  {
    name: companyActivityNames.information,
    title: 'setup.information',
    text: 'setup.information.text',
    icon: 'quon-i-building-office-01',
    right: 'company',
  },
  {
    name: companyActivityNames.bankAccount,
    title: 'setup.bankAccount',
    text: 'setup.bankAccount.text',
    icon: 'quon-i-building-bank-01',
    right: 'bankAccount',
  },
  {
    name: companyActivityNames.mainContact,
    title: 'setup.mainContact',
    text: 'setup.mainContact.text',
    icon: 'quon-i-people-people-01',
    right: 'company',
  },
];

const companyRoles = [securityRoles.superAdministrator, securityRoles.companyAdministrator];
const payrollRoles = [securityRoles.superAdministrator, securityRoles.payrollAdministrator];

/** The firm's own area uses the same ids as the payroll area. */
const payrollIds = {
  application: 'vandrel.cso.payroll',
  page: 'vandrel.cso.payroll.csoPayroll',
  content: 'vandrel.cso.payroll.navigation.div',
};

/**
 * To add an area, add a row here, its id in `setupAppIds`, and a row for each of its tasks in
 * `tasks.ts`.
 */
export const setupAreas = {
  CsoCompanyApp: {
    templateName: templateNames.company,
    title: 'setup.company',
    listTitle: 'setup.company.list',
    icon: 'quon-i-building-office-01',
    roles: companyRoles,
    activities: companyActivities,
  },
  CsoFullServiceCompanyApp: {
    templateName: templateNames.fullServiceCompany,
    title: 'setup.company',
    listTitle: 'setup.company.list',
    icon: 'quon-i-building-office-01',
    roles: companyRoles,
    activities: [
      ...companyActivities,
      { name: fullServiceActivityNames.paySchedule, ...paySchedule },
      { name: fullServiceActivityNames.history, ...history },
    ],
  },
  CsoPartyApp: {
    templateName: templateNames.people,
    title: 'setup.people',
    listTitle: 'setup.people.list',
    icon: 'quon-i-people-people-01',
    roles: [securityRoles.superAdministrator, securityRoles.hrAdministrator],
    autoIds: {
      application: 'vandrel.cso.party',
      page: 'vandrel.cso.csoParty',
      content: 'vandrel.cso.party.navigation.div',
    },
    activities: [
      { name: peopleActivityNames.firstSteps, ...firstSteps },
      { name: peopleActivityNames.paySchedule, ...paySchedule },
      { name: peopleActivityNames.workers, ...workers },
      { name: peopleActivityNames.stateTaxes, ...stateTaxes },
    ],
  },
  CsoPayrollApp: {
    templateName: templateNames.payroll,
    title: 'setup.payroll',
    listTitle: 'setup.payroll.list',
    icon: 'quon-i-money-coins-01',
    roles: payrollRoles,
    autoIds: payrollIds,
    activities: [
      { name: payrollActivityNames.firstSteps, ...firstSteps },
      { name: payrollActivityNames.paySchedule, ...paySchedule, right: 'payroll' },
      { name: payrollActivityNames.workers, ...workers, right: 'payroll' },
      { name: payrollActivityNames.history, ...history, right: 'payroll' },
      { name: payrollActivityNames.federalFiling, ...federalFiling, right: 'payroll' },
      { name: payrollActivityNames.stateTaxes, ...stateTaxes, right: 'payroll' },
    ],
  },
  CsoTaxesApp: {
    templateName: templateNames.taxes,
    title: 'setup.taxes',
    listTitle: 'setup.taxes.list',
    icon: 'quon-i-building-bank-01',
    roles: payrollRoles,
    activities: [
      { name: taxActivityNames.firstSteps, ...firstSteps },
      { name: taxActivityNames.federalFiling, ...federalFiling },
      {
        name: taxActivityNames.options,
        title: 'setup.taxOptions',
        text: 'setup.taxOptions.text',
        icon: 'quon-i-document-doclistpen-01',
      },
      { name: taxActivityNames.documents, ...signDocuments },
    ],
  },
  CsoVdxSetupApp: {
    templateName: templateNames.vandrel,
    title: 'setup.firms',
    listTitle: 'setup.firms.list',
    icon: 'quon-i-document-doclistpen-01',
    isDoneByStaff: true,
    roles: companyRoles,
    autoIds: payrollIds,
    activities: [
      { name: firmActivityNames.paySchedule, ...paySchedule },
      {
        name: firmActivityNames.review,
        title: 'setup.review',
        text: 'setup.review.text',
        icon: 'quon-i-building-office-01',
      },
    ],
  },
  CsoDocumentSigningApp: {
    templateName: templateNames.signing,
    title: 'setup.signing',
    listTitle: 'setup.signing.list',
    icon: 'quon-i-document-signature-01',
    roles: companyRoles,
    activities: [
      { name: signingActivityNames.documents, ...signDocuments },
      {
        name: signingActivityNames.submit,
        title: 'setup.wrapUp',
        text: 'setup.wrapUp.text',
        icon: 'quon-i-document-doclistpen-01',
      },
    ],
  },
} as const satisfies Record<SetupAppId, SetupArea>;

export function activityTitleOf(activityName: string): Key | undefined {
  const areas: SetupArea[] = Object.values(setupAreas);
  const activities = areas.flatMap((area) => area.activities);
  return activities.find(({ name }) => name === activityName)?.title;
}

export const isLockedForUser = ({ isDoneByStaff }: SetupArea): boolean =>
  Boolean(isDoneByStaff) && !isStaff();
