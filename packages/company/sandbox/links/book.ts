import { addDays, dayOf } from '@vandrel/core/day';
import type { Company, Person, User, World } from '@vandrel/sandbox/world';
import type { CompanyLink, PasscodeWay } from '../../src/links/links';
import type { LinkFault } from './texts';

const minute = 60_000;
const hour = 60 * minute;

export const passcodeLimits = {
  length: 6,
  /** How long a passcode is valid. */
  minutes: 10,
  /** How often the user may enter a wrong one. */
  attempts: 3,
  /** How many passcodes are sent in an hour. */
  inAnHour: 5,
} as const;

interface Passcode {
  text: string;
  sentAt: number;
  wrongAttempts: number;
  isUsed?: true;
}
interface Contacts {
  phone?: string;
  email?: string;
}
export interface KeptLink {
  id: string;
  /** Doesn't change when the user becomes an employee of the company. */
  workerId: string;
  user: User;
  company: Company;
  hireDate?: string;
  contacts: Contacts;
  verification?: CompanyLink['verification'];
  /** Set if the record belongs to another user already. */
  otherUserId?: string;
  /** The id of the employee, once the company has added the user. */
  weid?: string;
  sentPasscodes: Passcode[];
}

/** Companies at which users of other companies also have a record. */
const employers = ['A10160', 'A10150', 'A10140', 'A10088'];

/**
 * The companies' records that may belong to a user. A verified record can give the user access to
 * the company, which ends with the link.
 */
export class LinkBook {
  private readonly byUser = new Map<User, KeptLink[]>();
  constructor(private readonly world: World) {}

  linksOf(user: User): KeptLink[] {
    const links = this.byUser.get(user) ?? this.firstLinks(user);
    this.byUser.set(user, links);
    return links;
  }
  find = (user: User, id: string | undefined): KeptLink | undefined =>
    this.linksOf(user).find((link) => link.id === id);
  linksIn = ({ caid }: Company): KeptLink[] =>
    this.world.users
      .filter(({ kind }) => kind !== 'staff')
      .flatMap((user) => this.linksOf(user).filter(({ company }) => company.caid === caid));
  isWaiting = (user: User): boolean =>
    this.linksOf(user).some(({ verification, otherUserId }) => !verification && !otherUserId);

  send(
    { id, company, contacts, sentPasscodes, otherUserId }: KeptLink,
    by: PasscodeWay,
  ): LinkFault | Passcode {
    const now = this.world.now().getTime();
    const to = contacts[by === 'sms' ? 'phone' : 'email'];
    if (otherUserId) return 'LINK106';
    if (!to) return 'LINK105';
    const sentLately = sentPasscodes.filter(({ sentAt }) => now - sentAt < hour);
    if (sentLately.length >= passcodeLimits.inAnHour) return 'LINK104';
    const digits = crypto.getRandomValues(new Uint8Array(passcodeLimits.length));
    const passcode: Passcode = {
      text: [...digits].map((digit) => digit % 10).join(''),
      sentAt: now,
      wrongAttempts: 0,
    };
    sentPasscodes.push(passcode);
    const text = `${passcode.text} is your passcode for ${company.name}. It expires in ${passcodeLimits.minutes} minutes.`;
    this.world.send({ to, by, subject: `Passcode for record ${id}`, text });
    return passcode;
  }

  /** Checks a passcode. Only the last one that was sent is valid. */
  verify(link: KeptLink, typed: string): LinkFault | undefined {
    const passcode = link.sentPasscodes.at(-1);
    if (link.otherUserId) return 'LINK106';
    if (!passcode || passcode.isUsed) return 'LINK102';
    const age = this.world.now().getTime() - passcode.sentAt;
    if (age > passcodeLimits.minutes * minute) return 'LINK102';
    if (passcode.wrongAttempts >= passcodeLimits.attempts) return 'LINK103';
    if (passcode.text !== typed.replace(/\s/g, '')) {
      passcode.wrongAttempts += 1;
      return passcode.wrongAttempts >= passcodeLimits.attempts ? 'LINK103' : 'LINK101';
    }
    passcode.isUsed = true;
    link.verification = 'VERIFIED';
    this.giveAccess(link);
    return undefined;
  }
  /** Sets a link to declined, or back to unanswered. */
  withdraw(link: KeptLink, verification?: 'DECLINED'): void {
    if (link.verification === 'VERIFIED') this.endAccess(link);
    link.verification = verification;
  }
  /**
   * Removes a link. An employee can verify their record again later. Otherwise they would have to
   * request access, and even the lowest role sees everybody's pay.
   */
  remove(link: KeptLink): void {
    const { user, verification, weid } = link;
    const others = this.linksOf(user).filter((one) => one !== link);
    const isVerifiedEmployee = verification === 'VERIFIED' && weid !== undefined;
    this.withdraw(link);
    const newLink = { ...link, id: `${link.id}:again` };
    this.byUser.set(user, isVerifiedEmployee ? [newLink, ...others] : others);
  }

  /**
   * Makes a user without a company an employee of this one. Other users keep their role and
   * companies.
   */
  private giveAccess(link: KeptLink): void {
    const { user, company, hireDate } = link;
    const isEmployee = link.weid !== undefined && user.caids.includes(company.caid);
    if (!isEmployee && user.kind !== 'newcomer') return;
    link.weid ??= this.addEmployee(company, user, hireDate).weid;
    user.weid = link.weid;
    if (user.kind !== 'newcomer') return;
    user.kind = 'employee';
    user.caids.push(company.caid);
  }
  private endAccess({ user, company, weid }: KeptLink): void {
    if (!weid || user.weid !== weid) return;
    user.weid = undefined;
    if (user.kind !== 'employee') return;
    user.caids = user.caids.filter((caid) => caid !== company.caid);
    user.kind = 'newcomer';
  }
  private addEmployee(
    company: Company,
    { firstName, lastName, email }: User,
    firstDay?: string,
  ): Person {
    const unit = company.units.at(-1)!;
    const pay = { type: 'hourly', rate: '19.20' } as const;
    return company.add({
      firstName,
      lastName,
      email,
      job: 'Receptionist',
      unit,
      pay,
      taxId: '***-**-7130',
      firstDay,
    });
  }

  private firstLinks(user: User): KeptLink[] {
    const { world } = this;
    const today = dayOf(world.now(), 'America/New_York');
    const phone = user.phone ? `${user.phone.areaCode}${user.phone.number}` : '6145550172';
    const contacts = { phone, email: user.email };
    const own = user.weid ? world.company(user.caids[0]!) : undefined;
    const person = own?.people.find(({ weid }) => weid === user.weid);
    const [justHired, withoutContacts, linkedToOther] = employers
      .filter((caid) => !user.caids.includes(caid))
      .map((caid) => world.company(caid)!);
    const links: KeptLink[] = [];
    const addLink = (company: Company | undefined, facts: Partial<KeptLink>) => {
      if (!company) return;
      const workerId = facts.weid ?? `${company.clientId}-${user.guid}`;
      const id = `${user.guid}:${workerId}`;
      links.push({ id, workerId, user, company, contacts, sentPasscodes: [], ...facts });
    };
    addLink(own, {
      verification: 'VERIFIED',
      weid: user.weid,
      hireDate: person && world.book('people', own!).factsOf(person).hireDate,
    });
    addLink(justHired, { hireDate: addDays(today, -20) });
    addLink(withoutContacts, { contacts: {} });
    addLink(linkedToOther, {
      otherUserId: 'guid-of-somebody-else',
      hireDate: addDays(today, -400),
    });
    return links;
  }
}
