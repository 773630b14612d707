import { samplePassword } from '@vandrel/sandbox/users';
import type { Company, User, World } from '@vandrel/sandbox/world';
import type { Administrator } from '../src/client';
import { securityRoles } from '../src/codes';
import type { RefusalReason } from './messages';

type Sent = Omit<Administrator, 'userId' | 'isInvited'>;

const roles: readonly string[] = Object.values(securityRoles);
const isSuper = (role: string | undefined) => role === securityRoles.superAdministrator;

export const roleAt = ({ securityRoles: known }: User, { caid }: Company): string | undefined =>
  known?.[caid];

export class Administrators {
  constructor(
    private readonly company: Company,
    private readonly world: World,
  ) {}

  get users(): User[] {
    return this.world.users.filter(
      (user) => user.caids.includes(this.company.caid) && roleAt(user, this.company),
    );
  }
  find = (userId: string | undefined): User | undefined =>
    this.users.find(({ guid }) => guid === userId);
  canChange = (user: User): boolean => user.kind === 'staff' || isSuper(roleAt(user, this.company));

  recordOf(user: User): Sent & { userId: string; isInvited: boolean } {
    const { guid, firstName, lastName, email, phone, lastLogin, signedInAt } = user;
    return {
      userId: guid,
      firstName,
      lastName,
      emailAddress: email,
      ...(phone && { primaryTelephone: phone }),
      role: { id: roleAt(user, this.company)! },
      isInvited: this.invited.has(user) && lastLogin === 0 && signedInAt === 0,
    };
  }

  invite(sent: Sent, by: User): RefusalReason | User {
    const refusal = faultIn(sent);
    if (refusal) return refusal;
    const email = sent.emailAddress.trim().toLowerCase();
    const known = this.world.users.find((one) => one.email === email);
    // Accounts of employees and staff can't become administrators.
    if (known && known.kind !== 'admin') return { id: 'SETUP303', args: [email] };
    const user = known ?? this.newUser(email);
    if (!known) this.world.users.push(user);
    if (!user.caids.includes(this.company.caid)) user.caids.push(this.company.caid);
    this.invited.add(user);
    if (!known) keep(user, sent);
    this.give(user, sent.role.id);
    this.write(user, by);
    return user;
  }

  change(user: User, sent: Sent, by: User): RefusalReason | undefined {
    const refusal = faultIn(sent);
    if (refusal) return refusal;
    const isTaken = this.world.users.some(
      (one) => one !== user && one.email === sent.emailAddress.trim().toLowerCase(),
    );
    if (isTaken) return { id: 'SETUP303', args: [sent.emailAddress] };
    const others = this.users.filter((one) => one !== user);
    if (
      isSuper(roleAt(user, this.company)) &&
      !isSuper(sent.role.id) &&
      !others.some((one) => isSuper(roleAt(one, this.company)))
    )
      return { id: 'SETUP301' };
    const { email } = user;
    keep(user, sent);
    this.give(user, sent.role.id);
    // The first invitation went to the old email address, so it is sent again to the new one.
    if (user.email !== email && this.recordOf(user).isInvited) this.write(user, by);
    return undefined;
  }

  /** Sends an email to the super administrators when the firm has checked the company's entries. */
  askToSign(): void {
    for (const one of this.users.filter((user) => isSuper(roleAt(user, this.company))))
      this.world.send({
        to: one.email,
        subject: `${this.company.name} is ready to sign`,
        text: 'We’ve checked what you entered. Open “Getting started” to sign the remaining documents and submit.',
      });
  }

  private readonly invited = new Set<User>();
  private write({ email, username }: User, by: User): void {
    this.world.send({
      to: email,
      subject: `${by.firstName} ${by.lastName} has invited you to ${this.company.name}`,
      text: `Help set up ${this.company.name}. Sign in as “${username}”.`,
    });
  }
  private give(user: User, role: string): void {
    user.securityRoles = { ...user.securityRoles, [this.company.caid]: role };
  }
  private newUser(email: string): User {
    const name = email.split('@')[0]!.replaceAll(/[^a-z0-9.]/g, '');
    const isFree = (username: string) => !this.world.users.some((one) => one.username === username);
    let username = name;
    for (let number = 2; !isFree(username); number += 1) username = `${name}${number}`;
    return {
      username,
      password: samplePassword,
      guid: `guid-${username}`,
      firstName: '',
      lastName: '',
      email,
      kind: 'admin',
      about: `helps to set up ${this.company.name}`,
      caids: [],
      lastLogin: 0,
      signedInAt: 0,
      locked: false,
      failedAttempts: 0,
      preferences: {},
    };
  }
}

function faultIn({
  firstName,
  lastName,
  emailAddress,
  primaryTelephone,
  role,
}: Sent): RefusalReason | undefined {
  const { areaCode = '', number = '' } = primaryTelephone ?? {};
  const isPhone = !(areaCode || number) || /^\d{10}$/.test(areaCode + number);
  if (
    !firstName?.trim() ||
    !lastName?.trim() ||
    !/^[^\s@]+@[^\s@]+\.[^\s@]+$/.test(emailAddress ?? '') ||
    !isPhone
  )
    return { id: 'SETUP302' };
  return roles.includes(role?.id) ? undefined : { id: 'SETUP304' };
}
function keep(user: User, { firstName, lastName, emailAddress, primaryTelephone }: Sent): void {
  const phone = primaryTelephone?.number ? primaryTelephone : undefined;
  Object.assign(user, {
    firstName: firstName.trim(),
    lastName: lastName.trim(),
    email: emailAddress.trim().toLowerCase(),
    phone,
  });
}
