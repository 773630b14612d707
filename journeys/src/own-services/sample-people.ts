/** The only company of these services. All of them use the same ids for it. */
export const company = { caid: 7, clientId: 10042, name: 'Harbor Bakery' };

export type Person = (typeof samplePeople)[number];
/** The employees of the company. */
export const samplePeople = [
  {
    id: 501,
    firstName: 'Ben',
    lastName: 'Okafor',
    job: 'Baker',
    rate: 24.5,
    email: 'ben@example.com',
  },
  {
    id: 502,
    firstName: 'Cleo',
    lastName: 'Marsh',
    job: 'Driver',
    rate: 31,
    email: 'cleo@example.com',
  },
];
