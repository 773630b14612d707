/**
 * Describes changes to the records of people: a new employee, three kinds of entries for Marisol,
 * and an event in the calendar. The three entries start with the same helper, which opens her
 * record and the part where they belong. The unique name goes into a field of each form and is
 * later searched for in the answer of the service that stores the entry. The last button is left
 * unpressed and returned by name.
 */
const marisol = 'W1000';

/** Opens Marisol's record, and then one of its parts. */
async function openMarisol(visit, role, name) {
  await visit.openApplication('COMPANY_DIR_ADM');
  // The name may be anywhere in the text of the button, so it's found even if more is shown with
  // it.
  await visit.pressElement('button', /Alvarez Ibarra, Marisol/);
  // The role is a parameter because the parts differ: the notes are behind a tab, the goals and
  // the 1:1 notes behind buttons.
  await visit.pressElement(role, name);
}

export const people = {
  start: 'COMPANY_DIR_ADM',
  users: { admin: ['A10071'] },
  changes: {
    async 'a new employee'(visit) {
      const { uniqueName } = visit;
      await visit.openApplication('COMPANY_DIR_ADM');
      await visit.pressButton('Add person');
      await visit.fill('Legal first name', 'Ida');
      await visit.fill('Legal last name', uniqueName);
      // The address contains the unique name as well, so it differs from one new employee to the
      // next.
      await visit.fill('Email', `${uniqueName}@example.com`);
      await visit.fill('Social Security number', '611200009');
      await visit.fill('Job title', 'Baker');
      await visit.fill('Hire date', '2027-01-05');
      // The search covers both statuses, so the new person is counted whether their employment is
      // active or still pending.
      const everybody = {
        caids: ['A10071'],
        filters: { workersFilter: { employmentStatuses: ['ACTIVE', 'PENDING_EMPLOYMENT'] } },
      };
      return {
        sendButton: 'Add',
        confirmation: visit.textOnPage(/ has been added/),
        countStored: () =>
          visit.countInAnswer(uniqueName, '/party-rem/people/search', { data: everybody }),
      };
    },
    async 'a note for payroll'(visit) {
      const { uniqueName } = visit;
      await openMarisol(visit, 'tab', 'Notes');
      await visit.pressButton('Add note');
      await visit.fill(/^Note/, uniqueName);
      return {
        sendButton: 'Save',
        confirmation: visit.textOnPage('The note is saved.'),
        // The address and the record opened above must belong to the same person, or the count
        // would miss the note.
        countStored: () =>
          visit.countInAnswer(uniqueName, `/party-rem/companies/A10071/people/${marisol}/notes`),
      };
    },
    async 'a goal'(visit) {
      const { uniqueName } = visit;
      await openMarisol(visit, 'button', 'Goals');
      await visit.pressButton('Add goal');
      await visit.fill('Title', uniqueName);
      return {
        sendButton: 'Save',
        confirmation: visit.textOnPage(uniqueName),
        // The page confirms a goal by showing its title, so the same text serves for the
        // confirmation and for the count.
        countStored: () =>
          visit.countInAnswer(uniqueName, `/goals-rem/goals/company/A10071/goals?weid=${marisol}`),
      };
    },
    async 'a one-on-one note'(visit) {
      const { uniqueName } = visit;
      await openMarisol(visit, 'button', '1:1 notes');
      await visit.pressButton('Add note');
      await visit.fill('Title', uniqueName);
      await visit.fill('What you talked about', 'Rye and spelt');
      return {
        sendButton: 'Save',
        confirmation: visit.textOnPage(uniqueName),
        countStored: () =>
          visit.countInAnswer(uniqueName, `/hrlog-rem/companies/A10071/logs?weid=${marisol}`),
      };
    },
    async 'an event'(visit) {
      const { uniqueName } = visit;
      await visit.openApplication('HRO_ADM');
      await visit.pressButton('Open the calendar');
      await visit.pressButton('Add event');
      await visit.fill('Title', uniqueName);
      await visit.fill('Day', '2026-12-29');
      return {
        sendButton: 'Save',
        confirmation: visit.textOnPage(uniqueName),
        // An event belongs to the company and not to a person, so it's counted in the company's
        // calendar.
        countStored: () =>
          visit.countInAnswer(uniqueName, '/rest_eventscalendar/events?qelCaid=A10071'),
      };
    },
  },
};
