/**
 * Describes what a user can do in hiring, from a draft of a job to adding a hired applicant to
 * People. Apart from the job, each change first opens a random applicant and then works on that
 * person's page. Each returns the last button to press, the confirmation to expect and a function
 * that counts the stored result. Where the page lacks the button that a change needs, an offer or
 * a hire ends without a result.
 */
const account = '/canman-rem/account/A10071';
/** Some applicants for the job of a baker. */
const applicants = [
  { name: 'Claywell, Abel', number: 1 },
  { name: 'Hazelwell, Femi', number: 6 },
  { name: 'Langwell, Hugo', number: 8 },
  { name: 'Marwell, Isla', number: 9 },
  { name: 'Northwell, Jonah', number: 10 },
];

/**
 * Picks one applicant and opens their page through the job. The name of the button only has to
 * start with the applicant's name, so more text may follow it. For "Hazelwell, Femi" this returns
 * the last name "Hazelwell" and the number 6, which the callers need to find the stored data.
 */
async function openApplicant(visit) {
  const { name, number } = visit.random.pick(applicants);
  await visit.openApplication('HIRING');
  await visit.pressButton('Baker, early mornings');
  await visit.pressElement('button', new RegExp(`^${name}`));
  return { lastName: name.split(',')[0], number };
}

export const hiring = {
  start: 'HIRING',
  users: { admin: ['A10071'], cbennett: ['A10071'] },
  changes: {
    async 'a job'(visit) {
      const { uniqueName } = visit;
      await visit.openApplication('HIRING');
      await visit.pressButton('Add job');
      await visit.fill('Job title', uniqueName);
      await visit.choose('Job type', 'Full time');
      await visit.choose('Location', 'Harbor Market');
      await visit.fill('Description', 'You bake while the city sleeps.');
      return {
        sendButton: 'Save and finish later',
        confirmation: visit.textOnPage('Your draft is saved'),
        countStored: () => visit.countInAnswer(uniqueName, `${account}/jobPosting`),
      };
    },
    async 'a note'(visit) {
      const { uniqueName } = visit;
      const { number } = await openApplicant(visit);
      await visit.pressElement('tab', 'Notes');
      await visit.pressButton('Add note');
      await visit.fill(/^Note/, uniqueName);
      return {
        sendButton: 'Save',
        confirmation: visit.textOnPage(uniqueName),
        // For the applicant with number 6, the address ends in "T10071-6/note".
        countStored: () =>
          visit.countInAnswer(uniqueName, `${account}/applicant/T10071-${number}/note`),
      };
    },
    async 'an offer'(visit) {
      const { uniqueName } = visit;
      const { lastName } = await openApplicant(visit);
      const isShown = await visit.hasButton('Send offer');
      // Nothing has been typed or sent yet, so the change can end here without leaving anything
      // behind.
      if (!isShown) return;
      await visit.pressButton('Send offer');
      await visit.fill(/^Letter/, uniqueName);
      await visit.fill('First day', '2027-02-05');
      const applications = await visit.askService(`${account}/jobPosting/P10071-1/application`);
      // The offer is stored under the application, whose id only the service knows. The last names
      // in the list above all differ, so one is enough to find it.
      const { applicationId } = applications.find((one) => one.lastName === lastName);
      return {
        sendButton: 'Send',
        confirmation: visit.textOnPage('The offer is sent.'),
        countStored: () =>
          visit.countInAnswer(uniqueName, `${account}/application/${applicationId}/offer`),
      };
    },
    async 'a hire'(visit) {
      const { lastName } = await openApplicant(visit);
      const isShown = await visit.hasButton('Hire');
      if (!isShown) return;
      await visit.pressButton('Hire');
      // The second of three clicks on buttons with the same name. The third is the `sendButton`.
      await visit.pressButton('Hire');
      // A hire contains no typed text that could be searched for, so the last name and the status
      // identify it.
      const isHired = (one) => one.lastName === lastName && one.status === 'Hired';
      const countStored = async () => {
        const applications = await visit.askService(`${account}/jobPosting/P10071-1/application`);
        return applications.filter(isHired).length;
      };
      return { sendButton: 'Hire', confirmation: visit.textOnPage(/is hired/), countStored };
    },
    async 'the new employee in People'(visit) {
      const { lastName } = await openApplicant(visit);
      // If the applicant isn't hired yet, this takes three clicks. Then the form opens.
      for (let left = 3; left > 0 && (await visit.hasButton('Hire')); left -= 1)
        await visit.pressButton('Hire');
      if (await visit.hasButton('Add to People')) await visit.pressButton('Add to People');
      await visit.fill('Hire date', '2027-01-05');
      const everybody = {
        caids: ['A10071'],
        filters: { workersFilter: { employmentStatuses: ['ACTIVE', 'PENDING_EMPLOYMENT'] } },
      };
      return {
        sendButton: 'Add',
        confirmation: visit.textOnPage(/and added to People/),
        // The new employee keeps the applicant's name, so the search is for the last name and not
        // for the unique name.
        countStored: () =>
          visit.countInAnswer(lastName, '/party-rem/people/search', { data: everybody }),
      };
    },
  },
};
