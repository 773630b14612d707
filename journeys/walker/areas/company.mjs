export const company = {
  start: 'COMPANY_HTML',
  users: { admin: ['A10071', 'A10088'], group: ['A10120', 'A10140'] },
  changes: {
    async 'an address'(visit) {
      const { company, uniqueName } = visit;
      await visit.openApplication('COMPANY_HTML');
      await visit.pressElement('tab', 'Addresses');
      await visit.pressButton('Add address');
      await visit.fill('Name', uniqueName);
      await visit.fill('Street and number', '4 Elm Court');
      await visit.fill('City', 'New Albany');
      await visit.choose('State', 'Ohio');
      await visit.fill(/^ZIP/, '43054');
      return {
        sendButton: 'Save',
        confirmation: visit.textOnPage(uniqueName),
        countStored: () =>
          visit.countInAnswer(
            uniqueName,
            `/company-rem/${company}/locations?includeWorkerCount=true`,
          ),
      };
    },
    async 'a delivery'(visit) {
      const { company, uniqueName, clientNumber } = visit;
      await visit.openApplication('COMPANY_HTML');
      await visit.pressElement('button', /^Edit /);
      await visit.fill('Attention', uniqueName);
      const { guid } = await visit.askService('/landing_remote/session');
      const packages = `/company-rem/${company}/deliverypackages?cltacctnbrs=CA:${clientNumber}&userguid=QELSSO:${guid}`;
      return {
        sendButton: 'Save',
        confirmation: visit.textOnPage('The delivery is saved.'),
        countStored: () => visit.countInAnswer(uniqueName, packages),
      };
    },
    async 'a job'(visit) {
      const { company, uniqueName, random } = visit;
      if (company !== 'A10140') return;
      await visit.openApplication('COMPANY_HTML');
      await visit.pressElement('tab', 'Jobs');
      await visit.pressButton('Add job');
      await visit.fill('Job number', `${10_000 + random.upTo(89_999)}`);
      await visit.fill('Job name', uniqueName);
      return {
        sendButton: 'Save',
        confirmation: visit.textOnPage(uniqueName),
        countStored: () => visit.countInAnswer(uniqueName, '/company-rem/A10140/jobs'),
      };
    },
    async 'a unit'(visit) {
      const { company, uniqueName, random } = visit;
      if (company !== 'A10120') return;
      await visit.openApplication('COMPANY_HTML');
      await visit.pressElement('tab', 'Organizations');
      await visit.pressButton('Actions for 002 - Branch 002');
      await visit.pressElement('menuitem', 'Add unit below');
      await visit.fill(/^Number/, `K-${random.upTo(99_999)}`);
      await visit.fill(/^Name/, uniqueName);
      const tree = {
        filters: { parentId: null },
        paging: { page: 0, size: 1000 },
        projections: ['children'],
      };
      return {
        sendButton: 'Add unit',
        confirmation: visit.textOnPage('The unit is added.'),
        countStored: () =>
          visit.countInAnswer(uniqueName, '/company-rem/A10120/orgunits/search', { data: tree }),
      };
    },
  },
};
