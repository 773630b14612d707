import { samplePassword } from '@vandrel/sandbox/users';
import type { Company, User, World } from '@vandrel/sandbox/world';
import type { Administrator } from '../src/client';
import { securityRoles } from '../src/codes';
import type { RefusalReason } from './messages';

type SentDetails = Omit<Administrator, 'userId' | 'isInvited'>;

const roleIds: readonly string[] = Object.values(securityRoles);
const isSuper = (role: string | undefined) => role === securityRoles.superAdministrator;

export const roleAt = (
  { securityRoles: rolesByCompany }: User,
  { caid }: Company,
): string | undefined => rolesByCompany?.[caid];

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

  recordOf(user: User): SentDetails & { userId: string; isInvited: boolean } {
    const { guid, firstName, lastName, email, phone, lastLogin, signedInAt } = user;
    return {
      userId: guid,
      firstName,
      lastName,
      emailAddress: email,
      ...(phone && { primaryTelephone: phone }),
      role: { id: roleAt(user, this.company)! },
      isInvited: this.invitedUsers.has(user) && lastLogin === 0 && signedInAt === 0,
    };
  }

  invite(newDetails: SentDetails, inviter: User): RefusalReason | User {
    const refusal = faultIn(newDetails);
    if (refusal) return refusal;
    const email = newDetails.emailAddress.trim().toLowerCase();
    const existingUser = this.world.users.find((user) => user.email === email);
    // Accounts of employees and staff can't become administrators.
    if (existingUser && existingUser.kind !== 'admin') return { id: 'SETUP303', args: [email] };
    const user = existingUser ?? this.addUser(email, newDetails);
    if (!user.caids.includes(this.company.caid)) user.caids.push(this.company.caid);
    this.invitedUsers.add(user);
    this.assignRole(user, newDetails.role.id);
    this.sendInvitation(user, inviter);
    return user;
  }

  change(user: User, newDetails: SentDetails, changer: User): RefusalReason | undefined {
    const refusal = faultIn(newDetails);
    if (refusal) return refusal;
    const email = newDetails.emailAddress.trim().toLowerCase();
    const isEmailTaken = this.world.users.some((other) => other !== user && other.email === email);
    if (isEmailTaken) return { id: 'SETUP303', args: [newDetails.emailAddress] };
    const isOnlySuper =
      this.isSuperAdministrator(user) && this.users.filter(this.isSuperAdministrator).length === 1;
    if (isOnlySuper && !isSuper(newDetails.role.id)) return { id: 'SETUP301' };
    const { email: formerEmail } = user;
    saveDetails(user, newDetails);
    this.assignRole(user, newDetails.role.id);
    // The first invitation went to the old email address, so it is sent again to the new one.
    if (user.email !== formerEmail && this.recordOf(user).isInvited)
      this.sendInvitation(user, changer);
    return undefined;
  }

  /** Sends an email to the super administrators when the firm has checked the company's entries. */
  askToSign(): void {
    for (const user of this.users.filter(this.isSuperAdministrator))
      this.world.send({
        to: user.email,
        subject: `${this.company.name} is ready to sign`,
        text: 'We’ve checked what you entered. Open “Getting started” to sign the remaining documents and submit.',
      });
  }

  private readonly invitedUsers = new Set<User>();
  private readonly isSuperAdministrator = (user: User) => isSuper(roleAt(user, this.company));
  private sendInvitation({ email, username }: User, inviter: User): void {
    this.world.send({
      to: email,
      subject: `${inviter.firstName} ${inviter.lastName} has invited you to ${this.company.name}`,
      text: `Help set up ${this.company.name}. Sign in as “${username}”.`,
    });
  }
  private assignRole(user: User, role: string): void {
    user.securityRoles = { ...user.securityRoles, [this.company.caid]: role };
  }
  private addUser(email: string, sent: SentDetails): User {
    const name = email.split('@')[0]!.replaceAll(/[^a-z0-9.]/g, '');
    const isFree = (wanted: string) => !this.world.users.some((user) => user.username === wanted);
    let username = name;
    for (let number = 2; !isFree(username); number += 1) username = `${name}${number}`;
    const user: User = {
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
    saveDetails(user, sent);
    this.world.users.push(user);
    return user;
  }
}

function faultIn({
  firstName,
  lastName,
  emailAddress,
  primaryTelephone,
  role,
}: SentDetails): RefusalReason | undefined {
  const { areaCode = '', number = '' } = primaryTelephone ?? {};
  const isPhoneValid = /^(\d{10})?$/.test(areaCode + number);
  const isEmailValid = /^[^\s@]+@[^\s@]+\.[^\s@]+$/.test(emailAddress ?? '');
  const hasName = firstName?.trim() && lastName?.trim();
  if (!hasName || !isEmailValid || !isPhoneValid) return { id: 'SETUP302' };
  return roleIds.includes(role?.id) ? undefined : { id: 'SETUP304' };
}
function saveDetails(
  user: User,
  { firstName, lastName, emailAddress, primaryTelephone }: SentDetails,
): void {
  const phone = primaryTelephone?.number ? primaryTelephone : undefined;
  Object.assign(user, {
    firstName: firstName.trim(),
    lastName: lastName.trim(),
    email: emailAddress.trim().toLowerCase(),
    phone,
  });
}
