export const documents = {
  start: 'COMPANY_DOCS',
  users: { admin: ['A10071'] },
  changes: {
    async 'a link'({ mark, to, press, open, fill, ask, says }) {
      await to('COMPANY_DOCS');
      await press('More options');
      await open('menuitem', 'Add links');
      await fill(/^Address/, 'https://example.com');
      await fill(/^Name/, mark);
      await press(/^Category/);
      await open('option', 'General');
      const held = async () =>
        (await ask(`/docmgmt/api/company/documents/A10071?search=${mark}`)).content.length;
      return { send: 'Save', done: says('1 link is added.'), held };
    },
    async 'a request'({ mark, to, press, open, fill, ask, says }) {
      await to('COMPANY_DOCS');
      await press('More options');
      await open('menuitem', 'Request document');
      await fill(/^What you need/, mark);
      await press(/^Category/);
      await open('option', 'General');
      const held = async () =>
        (await ask(`/docmgmt/api/company/documents/A10071?search=${mark}`)).content.length;
      return { send: 'Send request', done: says('The request is created.'), held };
    },
    async 'a category'({ mark, to, press, fill, check, count, says }) {
      await to('COMPANY_DOCS');
      await press('Categories');
      await press('Add category');
      await fill(/^Name/, mark);
      await check('Company documents');
      const held = () => count(mark, '/docmgmt/api/categories/company/A10071/COMPANY');
      return { send: 'Save', done: says('The category is saved.'), held };
    },
  },
};
