/**
 * Describes three changes in the company's documents: a link, a request and a category. Each one
 * opens the application and fills in a form with the unique name of the visit, but leaves the last
 * button unpressed. It returns the name of that button, the text that confirms the change, and a
 * function that counts the stored entries. Links and requests share one search for the unique
 * name, and the length of its result is the count.
 */
async function countDocuments({ askService, uniqueName }) {
  const { content } = await askService(
    `/docmgmt/api/company/documents/A10071?search=${uniqueName}`,
  );
  return content.length;
}

export const documents = {
  start: 'COMPANY_DOCS',
  users: { admin: ['A10071'] },
  changes: {
    async 'a link'(visit) {
      const { uniqueName } = visit;
      await visit.openApplication('COMPANY_DOCS');
      await visit.pressButton('More options');
      await visit.pressElement('menuitem', 'Add links');
      await visit.fill(/^Address/, 'https://example.com');
      await visit.fill(/^Name/, uniqueName);
      await visit.pressButton(/^Category/);
      await visit.pressElement('option', 'General');
      // This is a function and not a number, because the count changes once the form is sent. Each
      // call asks the service again.
      const countStored = () => countDocuments(visit);
      return {
        sendButton: 'Save',
        confirmation: visit.textOnPage('1 link is added.'),
        countStored,
      };
    },
    async 'a request'(visit) {
      const { uniqueName } = visit;
      await visit.openApplication('COMPANY_DOCS');
      await visit.pressButton('More options');
      await visit.pressElement('menuitem', 'Request document');
      await visit.fill(/^What you need/, uniqueName);
      await visit.pressButton(/^Category/);
      await visit.pressElement('option', 'General');
      const countStored = () => countDocuments(visit);
      return {
        sendButton: 'Send request',
        confirmation: visit.textOnPage('The request is created.'),
        countStored,
      };
    },
    async 'a category'(visit) {
      const { uniqueName } = visit;
      await visit.openApplication('COMPANY_DOCS');
      await visit.pressButton('Categories');
      await visit.pressButton('Add category');
      await visit.fill(/^Name/, uniqueName);
      await visit.check('Company documents');
      // Categories have an address of their own, so they are counted there and not with the
      // document search.
      const countStored = () =>
        visit.countInAnswer(uniqueName, '/docmgmt/api/categories/company/A10071/COMPANY');
      return {
        sendButton: 'Save',
        confirmation: visit.textOnPage('The category is saved.'),
        countStored,
      };
    },
  },
};
