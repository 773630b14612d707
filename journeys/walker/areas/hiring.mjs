const account = '/canman-rem/account/A10071';
/** Some who have applied as bakers, by the number that they have. */
const applicants = {
  'Claywell, Abel': 1,
  'Hazelwell, Femi': 6,
  'Langwell, Hugo': 8,
  'Marwell, Isla': 9,
  'Northwell, Jonah': 10,
};

async function openApplicant({ random, to, press, open }) {
  const name = random.pick(Object.keys(applicants));
  await to('HIRING');
  await press('Baker, early mornings');
  await open('button', new RegExp(`^${name}`));
  return { lastName: name.split(',')[0], number: applicants[name] };
}

export const hiring = {
  start: 'HIRING',
  users: { admin: ['A10071'], cbennett: ['A10071'] },
  changes: {
    async 'a job'({ mark, to, press, fill, choose, count, says }) {
      await to('HIRING');
      await press('Add job');
      await fill('Job title', mark);
      await choose('Job type', 'Full time');
      await choose('Location', 'Harbor Market');
      await fill('Description', 'You bake while the city sleeps.');
      return {
        send: 'Save and finish later',
        done: says('Your draft is saved'),
        held: () => count(mark, `${account}/jobPosting`),
      };
    },
    async 'a note'(hands) {
      const { mark, press, open, fill, count, says } = hands;
      const { number } = await openApplicant(hands);
      await open('tab', 'Notes');
      await press('Add note');
      await fill(/^Note/, mark);
      return {
        send: 'Save',
        done: says(mark),
        held: () => count(mark, `${account}/applicant/T10071-${number}/note`),
      };
    },
    async 'an offer'(hands) {
      const { mark, press, fill, ask, count, says, isThere } = hands;
      const { lastName } = await openApplicant(hands);
      const isShown = await isThere('Send offer');
      if (!isShown) return;
      await press('Send offer');
      await fill(/^Letter/, mark);
      await fill('First day', '2027-02-05');
      const all = await ask(`${account}/jobPosting/P10071-1/application`);
      const { applicationId } = all.find((one) => one.lastName === lastName);
      return {
        send: 'Send',
        done: says('The offer is sent.'),
        held: () => count(mark, `${account}/application/${applicationId}/offer`),
      };
    },
    async 'a hire'(hands) {
      const { press, ask, says, isThere } = hands;
      const { lastName } = await openApplicant(hands);
      const isShown = await isThere('Hire');
      if (!isShown) return;
      await press('Hire');
      await press('Hire');
      const isHired = (one) => one.lastName === lastName && one.status === 'Hired';
      const held = async () =>
        (await ask(`${account}/jobPosting/P10071-1/application`)).filter(isHired).length;
      return { send: 'Hire', done: says(/is hired/), held };
    },
    async 'somebody new among the people'(hands) {
      const { press, fill, count, says, isThere } = hands;
      const { lastName } = await openApplicant(hands);
      // Three presses hire whoever isn’t yet, and lead on to this.
      for (let left = 3; left > 0 && (await isThere('Hire')); left -= 1) await press('Hire');
      if (await isThere('Add to People')) await press('Add to People');
      await fill('Hire date', '2027-01-05');
      const everybody = {
        caids: ['A10071'],
        filters: { workersFilter: { employmentStatuses: ['ACTIVE', 'PENDING_EMPLOYMENT'] } },
      };
      return {
        send: 'Add',
        done: says(/and added to People/),
        held: () => count(lastName, '/party-rem/people/search', everybody),
      };
    },
  },
};
