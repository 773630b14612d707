/**
 * Describes two changes to to-dos, one for each user: the admin assigns a to-do to a colleague,
 * and the employee completes one of their own. For the other user, each change ends at once
 * without a result. A new to-do is counted by its unique name, a completed one by its title and
 * its date of completion.
 */
const todosOfMarisol = '/inappcommadminview-rem/admin/users/guid-employee-alvarez/todos';
const ownTodos =
  '/inappcommunication-rem/user/communications/search?mode=PERSONAL&caid=A10071&commTypes=TODO&sortBy=firstVisibleDate&withUserData=true';

export const messages = {
  start: { admin: 'InAppCommNotificationsAdmApp', employee: 'InAppCommNotificationsApp' },
  users: { admin: ['A10071'], employee: ['A10071'] },
  changes: {
    async 'a to-do for a colleague'(visit) {
      const { user, uniqueName } = visit;
      if (user !== 'admin') return;
      await visit.openApplication('InAppCommAdminViewAllTodosApp', '&appContext={"weid":"W1000"}');
      await visit.pressButton('Assign to-do');
      // The lookahead accepts a label such as "To-do" but not one that starts with "To-dos".
      await visit.fill(/^To-do(?!s)/, uniqueName);
      await visit.fill('Due', '2027-01-08');
      const list = `${todosOfMarisol}?recipientCaid=A10071&done=false&offset=0&limit=60&recipientWeid=W1000`;
      return {
        sendButton: 'Assign',
        confirmation: visit.textOnPage('The to-do is assigned.'),
        countStored: () => visit.countInAnswer(uniqueName, list),
      };
    },
    async 'a completed to-do'(visit) {
      const { user, random } = visit;
      if (user !== 'employee') return;
      const title = random.pick([
        'Check your address for the W-2',
        'Renew your food safety training',
      ]);
      await visit.openApplication('InAppCommNotificationsApp');
      await visit.pressElement('button', new RegExp(`^${title}`));
      // The title alone isn't enough, because the list may also contain the to-do while it's still
      // open. Only the date shows that it's done.
      const isDone = ({ commContent, interactionState }) =>
        commContent.title === title && interactionState.doneDate !== undefined;
      const countStored = async () => {
        const { communications } = await visit.askService(ownTodos);
        return communications.filter(isDone).length;
      };
      // The expected text starts with the closing quotation mark, so it fits whichever title was
      // picked.
      return {
        sendButton: 'Mark as done',
        confirmation: visit.textOnPage('” is done.'),
        countStored,
      };
    },
  },
};
