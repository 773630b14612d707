const client = '/onboarding-rem/copl/onboarding-clients/A10170';
/** So that the company and its people are open. */
const doneBefore = [
  ...['FIRST_STEPS_V2', 'GENERAL_INFORMATION', 'LEGAL_INFORMATION', 'BANK_ACCOUNT'],
  ...['PEOPLE_FIRST_STEPS', 'PAY_SCHEDULE', 'PAYROLL_FIRST_STEPS', 'TAX_FIRST_STEPS'],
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
    // One opens the next.
    for (const { companyTaskId } of doneBefore.map((name) =>
      tasks.find((task) => task.name === name),
    ))
      await owner.patch(`${client}/company-tasks`, { data: [{ companyTaskId, patches }] });
  },
  changes: {
    async 'an administrator'({ mark, to, press, fill, choose, count, says }) {
      const address = `${mark}@example.com`.toLowerCase();
      await to('CsoInviteAdminApp');
      await press('Invite administrator');
      await fill('First name', 'Wilma');
      await fill('Last name', mark);
      await fill('Email address', address);
      await choose('Role', 'HR administrator');
      // Each letter is an invitation.
      return {
        send: 'Invite',
        done: says(`Wilma ${mark}`),
        held: () => count(address, '/sandbox/outbox'),
      };
    },
    async 'its name'({ mark, to, open, press, choose, fill, count, says }) {
      await to('CsoCompanyApp');
      await open('button', /Your company$/);
      await press(/^Industry: /);
      await open('treeitem', 'Other services');
      await choose('Company type', 'Partnership');
      await fill('Display name', mark);
      return {
        send: 'Continue',
        done: says('Mail goes to the legal address'),
        held: () => count(mark, '/company-rem/A10170/clientdemographics'),
      };
    },
    async 'a contractor'({ mark, random, to, press, open, fill, count, says }) {
      await to('CsoPartyApp');
      await open('button', /Your people$/);
      await press('Add');
      await open('menuitem', 'Individual contractor (1099)');
      await fill('Legal first name', 'Ida');
      await fill('Legal last name', mark);
      // Without both, a question comes first.
      await fill('Social Security number', `61120${1000 + random.upTo(9000)}`);
      await fill('Email', `${mark}@example.com`);
      await fill('Job title', 'Cook');
      const everybody = {
        caids: ['A10170'],
        filters: { workersFilter: { employmentStatuses: ['ACTIVE', 'PENDING_EMPLOYMENT'] } },
      };
      return {
        send: 'Add',
        done: says(`${mark}, Ida`),
        held: () => count(mark, '/party-rem/people/search', everybody),
      };
    },
  },
};
