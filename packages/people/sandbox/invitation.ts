import type { Company, Person, World } from '@vandrel/sandbox/world';

/** Sends an email with which a person can create an account, and then enter their own data. */
export function invite(world: World, company: Company, { email }: Pick<Person, 'email'>): void {
  const subject = `${company.name} invites you to the portal`;
  if (email)
    world.send({ to: email, subject, text: 'Choose a username and a password to sign in.' });
}
