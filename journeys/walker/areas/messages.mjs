const todosOfMarisol = '/inappcommadminview-rem/admin/users/guid-employee-alvarez/todos';
const own =
  '/inappcommunication-rem/user/communications/search?mode=PERSONAL&caid=A10071&commTypes=TODO&sortBy=firstVisibleDate&withUserData=true';

export const messages = {
  start: { admin: 'InAppCommNotificationsAdmApp', employee: 'InAppCommNotificationsApp' },
  users: { admin: ['A10071'], employee: ['A10071'] },
  changes: {
    async 'a to-do for somebody'({ user, mark, to, press, fill, count, says }) {
      if (user !== 'admin') return;
      await to('InAppCommAdminViewAllTodosApp', '&appContext={"weid":"W1000"}');
      await press('Assign to-do');
      await fill(/^To-do(?!s)/, mark);
      await fill('Due', '2027-01-08');
      const list = `${todosOfMarisol}?recipientCaid=A10071&done=false&offset=0&limit=60&recipientWeid=W1000`;
      return {
        send: 'Assign',
        done: says('The to-do is assigned.'),
        held: () => count(mark, list),
      };
    },
    async 'a to-do done'({ user, random, to, open, ask, says }) {
      if (user !== 'employee') return;
      const title = random.pick([
        'Check your address for the W-2',
        'Renew your food safety training',
      ]);
      await to('InAppCommNotificationsApp');
      await open('button', new RegExp(`^${title}`));
      const isDone = ({ commContent, interactionState }) =>
        commContent.title === title && interactionState.doneDate !== undefined;
      const held = async () => (await ask(own)).communications.filter(isDone).length;
      return { send: 'Mark as done', done: says('” is done.'), held };
    },
  },
};
