import type { Company, Person, World } from '@vandrel/sandbox/world';

/** To sign in, and to enter what only they know. */
export function invite(world: World, company: Company, { email }: Pick<Person, 'email'>): void {
  const subject = `${company.name} invites you to the portal`;
  if (email) world.send({ to: email, subject, text: 'Choose a username and a password to sign in.' });
}
