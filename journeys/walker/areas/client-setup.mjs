const client = '/onboarding-rem/copl/onboarding-clients/A10170';
/**
 * These tasks are already done when the walk begins, so that the user can change the company and its
 * people. Each task opens the next one.
 */
const completedTasks = [
  'FIRST_STEPS_V2',
  'GENERAL_INFORMATION',
  'LEGAL_INFORMATION',
  'BANK_ACCOUNT',
  'PEOPLE_FIRST_STEPS',
  'PAY_SCHEDULE',
  'PAYROLL_FIRST_STEPS',
  'TAX_FIRST_STEPS',
];

export const clientSetup = {
  start: 'CsoDashHomeApp',
  users: { owner: ['A10170'] },
  async prepare({ services }) {
    const { content } = await services.ask('owner', `${client}/progress`);
    const tasks = content.templates.flatMap(({ activities }) =>
      activities.flatMap((activity) => activity.tasks),
    );
    const owner = await services.outside('owner');
    const patches = [{ op: 'replace', path: '/status', value: 'COMPLETED' }];
    for (const name of completedTasks) {
      const { companyTaskId } = tasks.find((task) => task.name === name);
      await owner.patch(`${client}/company-tasks`, { data: [{ companyTaskId, patches }] });
    }
  },
  changes: {
    async 'an administrator'(visit) {
      const { uniqueName } = visit;
      const address = `${uniqueName}@example.com`.toLowerCase();
      await visit.openApplication('CsoInviteAdminApp');
      await visit.pressButton('Invite administrator');
      await visit.fill('First name', 'Wilma');
      await visit.fill('Last name', uniqueName);
      await visit.fill('Email address', address);
      await visit.choose('Role', 'HR administrator');
      // Each message to this address is an invitation.
      return {
        sendButton: 'Invite',
        confirmation: visit.textOnPage(`Wilma ${uniqueName}`),
        countStored: () => visit.countInAnswer(address, '/sandbox/outbox'),
      };
    },
    async 'the company name'(visit) {
      const { uniqueName } = visit;
      await visit.openApplication('CsoCompanyApp');
      await visit.pressElement('button', /Your company$/);
      await visit.pressButton(/^Industry: /);
      await visit.pressElement('treeitem', 'Other services');
      await visit.choose('Company type', 'Partnership');
      await visit.fill('Display name', uniqueName);
      return {
        sendButton: 'Continue',
        confirmation: visit.textOnPage('Mail goes to the legal address'),
        countStored: () =>
          visit.countInAnswer(uniqueName, '/company-rem/A10170/clientdemographics'),
      };
    },
    async 'a contractor'(visit) {
      const { uniqueName, random } = visit;
      await visit.openApplication('CsoPartyApp');
      await visit.pressElement('button', /Your people$/);
      await visit.pressButton('Add');
      await visit.pressElement('menuitem', 'Individual contractor (1099)');
      await visit.fill('Legal first name', 'Ida');
      await visit.fill('Legal last name', uniqueName);
      // Without these two, the page first asks whether they are left out on purpose.
      await visit.fill('Social Security number', `61120${1000 + random.upTo(9000)}`);
      await visit.fill('Email', `${uniqueName}@example.com`);
      await visit.fill('Job title', 'Cook');
      const everybody = {
        caids: ['A10170'],
        filters: { workersFilter: { employmentStatuses: ['ACTIVE', 'PENDING_EMPLOYMENT'] } },
      };
      return {
        sendButton: 'Add',
        confirmation: visit.textOnPage(`${uniqueName}, Ida`),
        countStored: () =>
          visit.countInAnswer(uniqueName, '/party-rem/people/search', { data: everybody }),
      };
    },
  },
};
