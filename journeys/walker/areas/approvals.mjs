const approvals = (caid) => `/approvals-rem/company/${caid}`;
const contentOf = ({ id: _, version: __, ...rule }) => JSON.stringify(rule);

export const approval = {
  start: 'ApprovalsApp',
  users: { admin: ['A10071'], cbennett: ['A10071'], bookkeeper: ['A10071'] },
  changes: {
    async 'a decision'(visit) {
      const { user, random } = visit;
      if (user === 'bookkeeper') return;
      const name = random.pick(["Siobhán O'Keeffe", 'Mateo Moreno']);
      await visit.openApplication('ApprovalsApp');
      await visit.pressButton(name);
      const isApproved = ({ about, status }) => about.name === name && status === 'APPROVED';
      const countStored = async () => {
        const { content } = await visit.askService(`${approvals('A10071')}/requests?state=history`);
        return content.filter(isApproved).length;
      };
      return {
        sendButton: 'Approve',
        confirmation: visit.textOnPage('The request is approved.'),
        countStored,
      };
    },
    async 'a rule'(visit) {
      const { user, random } = visit;
      if (user === 'bookkeeper') return;
      const loadRules = async () => {
        const { content } = await visit.askService(`${approvals('A10071')}/rules`);
        return content;
      };
      const rulesBefore = await loadRules();
      const idsBefore = rulesBefore.map(({ id }) => id);
      let firstAdded;
      // Counts only rules with the same content as the first added one, as the same walk may add
      // other rules later.
      const countStored = async () => {
        const rules = await loadRules();
        const added = rules.filter(({ id }) => !idsBefore.includes(id)).map(contentOf);
        firstAdded ??= added[0];
        return added.filter((content) => content === firstAdded).length;
      };
      await visit.openApplication('ApprovalsApp');
      await visit.pressButton('Approval rules');
      await visit.pressButton('Add rule');
      await visit.pressElement(
        'checkbox',
        random.pick(['Access to the company', 'Employee’s bank account', 'Personal data']),
      );
      await visit.pressElement('radio', random.pick(['Employees', 'Administrators']));
      await visit.pressElement('radio', 'A specific person');
      await visit.choose('Person', random.pick(['Cole Bennett', 'Tove Eriksen']));
      return {
        sendButton: 'Save',
        confirmation: visit.textOnPage('The rule is saved.'),
        countStored,
      };
    },
    /** Only the bookkeeper doesn't have access to this company yet. */
    async 'a request for another company'(visit) {
      const { user, uniqueName } = visit;
      if (user !== 'bookkeeper') return;
      await visit.pressButton(/^Your account/);
      await visit.pressElement('menuitem', 'Request access to a company');
      await visit.fill('Company ID', '0088 1720');
      await visit.fill(/^Message/, uniqueName);
      const countStored = () =>
        visit.countInAnswer(uniqueName, `${approvals('A10088')}/requests?state=current`, {
          username: 'admin',
        });
      return {
        sendButton: 'Send request',
        confirmation: visit.textOnPage('Your request has been sent.'),
        countStored,
      };
    },
  },
};
