const plan = '/retirement-rem/companies/10071';

export const retirement = {
  start: 'RetirementDashboardApp',
  users: { admin: ['A10071'] },
  // Its compliance names all companies of the plan whose people lack something.
  asksOthers: /\/workers\?missingInfo=true$/,
  changes: {
    async 'an employee'({ mark, random, to, press, fill, open, count, says }) {
      await to('RetirementEmployeeDataApp');
      await press('Add employee');
      await fill('First name', 'Nadia');
      await fill('Last name', mark);
      await fill('Social Security number', `6112${10_000 + random.upTo(89_999)}`);
      await fill('Birth date', '1990-02-03');
      await press('Continue');
      await fill('Hire date', '2026-06-01');
      await press('Continue');
      await open('radio', 'No');
      return {
        send: 'Save',
        done: says('has been added to the plan'),
        held: () => count(mark, `${plan}/workers`),
      };
    },
    async contributions({ random, to, press, fill, open, count, says }) {
      // Nobody is paid on a Sunday, so that the plan has no payroll of these days.
      const sunday = new Date(Date.UTC(2026, 0, 4 + 7 * random.upTo(50)))
        .toISOString()
        .slice(0, 10);
      const held = () => count(sunday, `${plan}/payrolls`);
      if ((await held()) > 0) return;
      await to('PayrollApp');
      await press('Send contributions');
      await fill(/^Check date/, sunday);
      await open('radio', /^Choose who was paid/);
      await press('Continue');
      await press('Deselect all');
      await open('checkbox', 'Dubois, Mathieu');
      await press('Continue');
      await press('Continue');
      return { send: 'Send contributions', done: says(/^Contributions sent/), held };
    },
    async 'approval of the new plan'({ to, press, fill, open, ask, says }) {
      const held = async () =>
        (await ask(`${plan}/elections`)).content.doesPlanHaveAmendment ? 0 : 1;
      if ((await held()) > 0) return;
      await to('RetirementDashboardApp');
      await press('Review draft');
      await fill('Your full name', 'Nora Okafor');
      await open('checkbox', /^I have read the draft/);
      return { send: 'Approve the change', done: says('The change is approved'), held };
    },
  },
};
