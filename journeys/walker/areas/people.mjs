const marisol = 'W1000';
/** What the directory shows first of her. */
const herName = /Alvarez Ibarra, Marisol/;

async function openMarisol({ to, open }, view) {
  await to('COMPANY_DIR_ADM');
  await open('button', herName);
  await open(...view);
}

export const people = {
  start: 'COMPANY_DIR_ADM',
  users: { admin: ['A10071'] },
  changes: {
    async 'somebody new'({ mark, to, press, fill, count, says }) {
      await to('COMPANY_DIR_ADM');
      await press('Add person');
      await fill('Legal first name', 'Ida');
      await fill('Legal last name', mark);
      await fill('Email', `${mark}@example.com`);
      await fill('Social Security number', '611200009');
      await fill('Job title', 'Baker');
      await fill('Hire date', '2027-01-05');
      const everybody = {
        caids: ['A10071'],
        filters: { workersFilter: { employmentStatuses: ['ACTIVE', 'PENDING_EMPLOYMENT'] } },
      };
      return {
        send: 'Add',
        done: says(/ has been added/),
        held: () => count(mark, '/party-rem/people/search', everybody),
      };
    },
    async 'a note for payroll'(hands) {
      const { mark, press, fill, count, says } = hands;
      await openMarisol(hands, ['tab', 'Notes']);
      await press('Add note');
      await fill(/^Note/, mark);
      return {
        send: 'Save',
        done: says('The note is saved.'),
        held: () => count(mark, `/party-rem/companies/A10071/people/${marisol}/notes`),
      };
    },
    async 'a goal'(hands) {
      const { mark, press, fill, count, says } = hands;
      await openMarisol(hands, ['button', 'Goals']);
      await press('Add goal');
      await fill('Title', mark);
      return {
        send: 'Save',
        done: says(mark),
        held: () => count(mark, `/goals-rem/goals/company/A10071/goals?weid=${marisol}`),
      };
    },
    async 'a note on a talk'(hands) {
      const { mark, press, fill, count, says } = hands;
      await openMarisol(hands, ['button', '1:1 notes']);
      await press('Add note');
      await fill('Title', mark);
      await fill('What you talked about', 'Rye and spelt');
      return {
        send: 'Save',
        done: says(mark),
        held: () => count(mark, `/hrlog-rem/companies/A10071/logs?weid=${marisol}`),
      };
    },
    async 'an event'({ mark, to, press, fill, count, says }) {
      await to('HRO_ADM');
      await press('Open the calendar');
      await press('Add event');
      await fill('Title', mark);
      await fill('Day', '2026-12-29');
      return {
        send: 'Save',
        done: says(mark),
        held: () => count(mark, '/rest_eventscalendar/events?qelCaid=A10071'),
      };
    },
  },
};
