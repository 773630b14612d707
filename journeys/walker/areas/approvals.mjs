const approvals = (caid) => `/approvals-rem/company/${caid}`;
const contentOf = ({ id: _, version: __, ...rule }) => JSON.stringify(rule);

export const approval = {
  start: 'ApprovalsApp',
  users: { admin: ['A10071'], cbennett: ['A10071'], bookkeeper: ['A10071'] },
  changes: {
    async 'a decision'({ user, random, to, press, ask, says }) {
      if (user === 'bookkeeper') return;
      const name = random.pick(['Tove Eriksen', 'Mateo Moreno']);
      await to('ApprovalsApp');
      await press(name);
      const isApproved = ({ requestedBy, status }) =>
        requestedBy.name === name && status === 'APPROVED';
      const held = async () =>
        (await ask(`${approvals('A10071')}/requests?state=history`)).content.filter(isApproved)
          .length;
      return { send: 'Approve', done: says('The request is approved.'), held };
    },
    async 'a rule'({ user, random, to, press, open, choose, ask, says }) {
      if (user === 'bookkeeper') return;
      const rules = async () => (await ask(`${approvals('A10071')}/rules`)).content;
      const before = (await rules()).map(({ id }) => id);
      let made;
      // Others may follow in the same walk.
      const held = async () => {
        const added = (await rules()).filter(({ id }) => !before.includes(id)).map(contentOf);
        made ??= added[0];
        return added.filter((one) => one === made).length;
      };
      await to('ApprovalsApp');
      await press('Approval rules');
      await press('Add rule');
      await open(
        'checkbox',
        random.pick(['Access to the company', 'Employee’s bank account', 'Personal data']),
      );
      await open('radio', random.pick(['Employees', 'Administrators']));
      await open('radio', 'A specific person');
      await choose('Person', random.pick(['Cole Bennett', 'Tove Eriksen']));
      return { send: 'Save', done: says('The rule is saved.'), held };
    },
    /** Only of whoever doesn’t have it yet. */
    async 'a request for another company'({ user, mark, press, open, fill, count, says }) {
      if (user !== 'bookkeeper') return;
      await press(/^Your account/);
      await open('menuitem', 'Request access to a company');
      await fill('Company ID', '0088 1720');
      await fill(/^Message/, mark);
      const held = () =>
        count(mark, `${approvals('A10088')}/requests?state=current`, undefined, 'admin');
      return { send: 'Send request', done: says('Your request has been sent.'), held };
    },
  },
};
