import type { Company, User, World } from '@vandrel/sandbox/world';
import { Addresses } from './addresses';
import { Charges } from './charges';
import { Contacts } from './contacts';
import { Deliveries } from './deliveries';
import { Jobs } from './jobs';
import { LaborAssignments } from './labor';
import { Places } from './places';
import { Profile } from './profile';
import { mayOf, type Part } from './rights';

/** What a company has settled. Payroll and time read it here, too. Each part is made when somebody first asks for it. */
export class CompanyBook {
  private readonly made = new Map<string, unknown>();

  constructor(
    private readonly company: Company,
    private readonly world: World,
  ) {}

  get places(): Places {
    return this.part('places', () => new Places(this.company, this.world));
  }
  get addresses(): Addresses {
    return this.part('addresses', () => new Addresses(this.company, this.places));
  }
  get charges(): Charges {
    return this.part('charges', () => new Charges(this.company, this.world));
  }
  get jobs(): Jobs {
    return this.part('jobs', () => new Jobs(this.company, this.charges, this.world));
  }
  get laborAssignments(): LaborAssignments {
    return this.part('labor assignments', () => new LaborAssignments(this.company, this.places, this.charges, this.world));
  }
  get deliveries(): Deliveries {
    return this.part('deliveries', () => new Deliveries(this.company, this.world, this.addresses));
  }
  get profile(): Profile {
    return this.part('profile', () => new Profile(this.company, this.world, this.addresses));
  }
  get contacts(): Contacts {
    return this.part('contacts', () => new Contacts(this.company, this.world));
  }

  mayChange = (user: User, part: Part): boolean => mayOf(user, this.company)[part].enabled === true;

  private part<T>(name: string, make: () => T): T {
    if (!this.made.has(name)) this.made.set(name, make());
    return this.made.get(name) as T;
  }
}
