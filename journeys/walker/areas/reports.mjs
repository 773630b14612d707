const cost = 'Payroll cost by department';

export const reports = {
  start: 'ReportingApp',
  users: { admin: ['A10071', 'A10088'], bookkeeper: ['A10071'], group: ['A10120'] },
  changes: {
    async 'a set'({ company, mark, to, press, fill, count, says }) {
      await to('ReportingApp');
      await press('Create set');
      await fill('Set name', mark);
      const held = () => count(mark, `/reporting-rem/reports?caid=${company}`);
      return { send: 'Save and close', done: says(`“${mark}” has been created.`), held };
    },
    async 'a run'({ company, mark, to, press, open, fill, choose, count, says }) {
      await to('ReportingApp');
      await fill('Search', cost);
      await press(`Actions for ${cost}`);
      await open('menuitem', 'Run');
      await fill('Report name', mark);
      await choose('Period', 'This quarter');
      return {
        send: 'Run',
        done: says(mark),
        held: () => count(mark, `/reporting-rem/reports/ODGPPS/results?caid=${company}`),
      };
    },
  },
};
