import type { Company, User, World } from '@vandrel/sandbox/world';
import type { ClientInformation } from '../src/profile/records';
import type { WorkerTaskType } from '../src/worker-tasks/worker-tasks';
import { JobOrAssignmentChoices } from './charges/charges';
import { Jobs } from './charges/jobs';
import { LaborAssignments } from './charges/labor';
import { Deliveries } from './deliveries/deliveries';
import { Imports } from './imports/imports';
import { Organizations } from './organizations/organizations';
import { UnitPeople } from './organizations/people';
import { CompanyAddresses } from './places/addresses';
import { PlaceEditor } from './places/changes';
import { Places } from './places/places';
import { Funding } from './products/products';
import { firstInformation } from './profile/client-information';
import { Contacts } from './profile/contacts';
import { Profile } from './profile/profile';
import { permissionsOf, type SettingsPart } from './rights';
import { Taxes } from './taxes/taxes';
import { taskTypesSkippedForRehires, workerTasksOf } from './worker-tasks';

/**
 * The settings of one company. The sample services for payroll and time read them, too. Each part
 * is created when it is first needed.
 */
export class CompanyBook {
  private readonly parts = new Map<string, unknown>();

  constructor(
    private readonly company: Company,
    private readonly world: World,
  ) {}

  get places(): Places {
    const places = this.part('places', () => new Places(this.company));
    // Finishes running imports first, so that their places are included.
    (this.parts.get('imports') as Imports | undefined)?.finish();
    return places;
  }
  get imports(): Imports {
    const imports = this.part('imports', () => new Imports(this.world, this.placeEditor));
    imports.finish();
    return imports;
  }
  get placeEditor(): PlaceEditor {
    // The taxes have to exist first. Otherwise they wouldn't notice what a new place adds.
    void this.taxes;
    return this.part('place changes', () => new PlaceEditor(this.company, this.places));
  }
  get organizations(): Organizations {
    return this.part(
      'organizations',
      () => new Organizations(this.company, this.places, this.jobOrAssignmentChoices),
    );
  }
  get unitPeople(): UnitPeople {
    return this.part('people of units', () => new UnitPeople(this.company, this.places));
  }
  get addresses(): CompanyAddresses {
    return this.part('addresses', () => new CompanyAddresses(this.company, this.places));
  }
  get jobOrAssignmentChoices(): JobOrAssignmentChoices {
    return this.part('charges', () => new JobOrAssignmentChoices(this.company, this.world));
  }
  get jobs(): Jobs {
    return this.part('jobs', () => new Jobs(this.company, this.jobOrAssignmentChoices));
  }
  get laborAssignments(): LaborAssignments {
    return this.part(
      'labor assignments',
      () => new LaborAssignments(this.company, this.places, this.jobOrAssignmentChoices),
    );
  }
  get deliveries(): Deliveries {
    return this.part('deliveries', () => new Deliveries(this.company, this.world, this.addresses));
  }
  get profile(): Profile {
    return this.part('profile', () => new Profile(this.company, this.world, this.addresses));
  }
  get funding(): Funding {
    return this.part('funding', () => new Funding(this.company, this.profile, this.places));
  }
  /** What the company asks its new employees to do. */
  get workerTasks(): WorkerTaskType[] {
    return workerTasksOf(this.company, this.world);
  }
  get rehireTasks(): WorkerTaskType[] {
    return this.workerTasks.filter((type) => !taskTypesSkippedForRehires.includes(type));
  }
  get clientInformation(): ClientInformation {
    return this.part('client information', () => firstInformation(this.company));
  }
  get taxes(): Taxes {
    return this.part(
      'taxes',
      () => new Taxes(this.company, this.places, () => this.profile.season.seasonalBusiness),
    );
  }
  get contacts(): Contacts {
    return this.part('contacts', () => new Contacts(this.company, this.world));
  }

  maySee = (user: User, part: SettingsPart): boolean =>
    permissionsOf(user, this.company)[part].visible === true;
  mayChange = (user: User, part: SettingsPart): boolean =>
    permissionsOf(user, this.company)[part].enabled === true;

  private part<T>(name: string, create: () => T): T {
    if (!this.parts.has(name)) this.parts.set(name, create());
    return this.parts.get(name) as T;
  }
}
