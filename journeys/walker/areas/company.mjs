export const company = {
  start: 'COMPANY_HTML',
  users: { admin: ['A10071', 'A10088'], group: ['A10120', 'A10140'] },
  changes: {
    async 'an address'({ company, mark, to, open, press, fill, choose, count, says }) {
      await to('COMPANY_HTML');
      await open('tab', 'Addresses');
      await press('Add address');
      await fill('Name', mark);
      await fill('Street and number', '4 Elm Court');
      await fill('City', 'New Albany');
      await choose('State', 'Ohio');
      await fill(/^ZIP/, '43054');
      return {
        send: 'Save',
        done: says(mark),
        held: () => count(mark, `/company-rem/${company}/locations?includeWorkerCount=true`),
      };
    },
    async 'a delivery'({ company, mark, to, open, fill, ask, count, says, number }) {
      await to('COMPANY_HTML');
      await open('button', /^Edit /);
      await fill('Attention', mark);
      const { guid } = await ask('/landing_remote/session');
      const packages = `/company-rem/${company}/deliverypackages?cltacctnbrs=CA:${number}&userguid=QELSSO:${guid}`;
      return {
        send: 'Save',
        done: says('The delivery is saved.'),
        held: () => count(mark, packages),
      };
    },
    async 'a job'({ company, random, mark, to, open, press, fill, count, says }) {
      if (company !== 'A10140') return;
      await to('COMPANY_HTML');
      await open('tab', 'Jobs');
      await press('Add job');
      await fill('Job number', `${10_000 + random.upTo(89_999)}`);
      await fill('Job name', mark);
      return {
        send: 'Save',
        done: says(mark),
        held: () => count(mark, '/company-rem/A10140/jobs'),
      };
    },
    async 'a unit'({ company, random, mark, to, open, press, fill, count, says }) {
      if (company !== 'A10120') return;
      await to('COMPANY_HTML');
      await open('tab', 'Organizations');
      await press('Actions for 002 - Branch 002');
      await open('menuitem', 'Add unit below');
      await fill(/^Number/, `K-${random.upTo(99_999)}`);
      await fill(/^Name/, mark);
      const tree = {
        filters: { parentId: null },
        paging: { page: 0, size: 1000 },
        projections: ['children'],
      };
      return {
        send: 'Add unit',
        done: says('The unit is added.'),
        held: () => count(mark, '/company-rem/A10120/orgunits/search', tree),
      };
    },
  },
};
