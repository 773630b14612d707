/**
 * Describes three changes to the retirement plan: adding an employee, sending contributions and
 * approving the changed plan. The last two first ask the service whether their result is already
 * stored, and end before they open a page if it is. All three count through addresses below the
 * same plan.
 */
const plan = '/retirement-rem/companies/10071';

export const retirement = {
  start: 'RetirementDashboardApp',
  users: { admin: ['A10071'] },
  // The compliance page lists all companies of the plan with missing data.
  requestsOfOtherCompanies: /\/workers\?missingInfo=true$/,
  changes: {
    async 'an employee'(visit) {
      const { uniqueName, random } = visit;
      await visit.openApplication('RetirementEmployeeDataApp');
      await visit.pressButton('Add employee');
      await visit.fill('First name', 'Nadia');
      await visit.fill('Last name', uniqueName);
      // Starting at 10,000 keeps the last part at five digits, so the number has nine in all. If
      // 23 is drawn, it ends in 10023.
      await visit.fill('Social Security number', `6112${10_000 + random.upTo(89_999)}`);
      await visit.fill('Birth date', '1990-02-03');
      await visit.pressButton('Continue');
      await visit.fill('Hire date', '2026-06-01');
      await visit.pressButton('Continue');
      await visit.pressElement('radio', 'No');
      return {
        sendButton: 'Save',
        confirmation: visit.textOnPage('has been added to the plan'),
        countStored: () => visit.countInAnswer(uniqueName, `${plan}/workers`),
      };
    },
    async contributions(visit) {
      const { random } = visit;
      // Nobody is paid on a Sunday, so the plan has no payroll for this day yet.
      const sunday = new Date(Date.UTC(2026, 0, 4 + 7 * random.upTo(50)));
      const day = sunday.toISOString().slice(0, 10);
      const countStored = () => visit.countInAnswer(day, `${plan}/payrolls`);
      const countBefore = await countStored();
      // The day has been used before, and a second payroll couldn't be told from the first by its
      // date.
      if (countBefore > 0) return;
      await visit.openApplication('PayrollApp');
      await visit.pressButton('Send contributions');
      await visit.fill(/^Check date/, day);
      await visit.pressElement('radio', /^Choose who was paid/);
      await visit.pressButton('Continue');
      // Everyone is deselected first, so that exactly one person is paid, whatever the page had
      // selected.
      await visit.pressButton('Deselect all');
      await visit.pressElement('checkbox', 'Dubois, Mathieu');
      await visit.pressButton('Continue');
      await visit.pressButton('Continue');
      return {
        sendButton: 'Send contributions',
        confirmation: visit.textOnPage(/^Contributions sent/),
        countStored,
      };
    },
    async 'approval of the new plan'(visit) {
      // There is nothing to count by name, so the state of the plan stands in for a number: 0
      // while the amendment is open, 1 once it's gone.
      const countStored = async () => {
        const { content } = await visit.askService(`${plan}/elections`);
        return content.doesPlanHaveAmendment ? 0 : 1;
      };
      const countBefore = await countStored();
      if (countBefore > 0) return;
      await visit.openApplication('RetirementDashboardApp');
      await visit.pressButton('Review draft');
      await visit.fill('Your full name', 'Nora Okafor');
      await visit.pressElement('checkbox', /^I have read the draft/);
      return {
        sendButton: 'Approve the change',
        confirmation: visit.textOnPage('The change is approved'),
        countStored,
      };
    },
  },
};
