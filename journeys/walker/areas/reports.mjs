/**
 * Describes two changes to reports: creating a set, and running the report on payroll cost. Both
 * use the company of the visit in the address where they count, since not all users here work for
 * the same company. Each returns the last button, the confirmation and a count by unique name.
 */
const cost = 'Payroll cost by department';

export const reports = {
  start: 'ReportingApp',
  users: { admin: ['A10071', 'A10088'], bookkeeper: ['A10071'], group: ['A10120'] },
  changes: {
    async 'a set'(visit) {
      const { company, uniqueName } = visit;
      await visit.openApplication('ReportingApp');
      await visit.pressButton('Create set');
      await visit.fill('Set name', uniqueName);
      const countStored = () =>
        visit.countInAnswer(uniqueName, `/reporting-rem/reports?caid=${company}`);
      return {
        sendButton: 'Save and close',
        confirmation: visit.textOnPage(`“${uniqueName}” has been created.`),
        countStored,
      };
    },
    async 'a run'(visit) {
      const { company, uniqueName } = visit;
      await visit.openApplication('ReportingApp');
      await visit.fill('Search', cost);
      // The name of the button contains the name of the report, so the actions of another report
      // can't be opened by mistake.
      await visit.pressButton(`Actions for ${cost}`);
      await visit.pressElement('menuitem', 'Run');
      await visit.fill('Report name', uniqueName);
      await visit.choose('Period', 'This quarter');
      return {
        sendButton: 'Run',
        confirmation: visit.textOnPage(uniqueName),
        // A run is counted among the results of this one report, not in the list of reports.
        countStored: () =>
          visit.countInAnswer(uniqueName, `/reporting-rem/reports/ODGPPS/results?caid=${company}`),
      };
    },
  },
};
