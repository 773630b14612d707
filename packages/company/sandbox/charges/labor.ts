import { CalendarDate } from '@vandrel/framework/calendar-date';
import { awkwardNames } from '@vandrel/sandbox/units';
import type { Company } from '@vandrel/sandbox/world';
import { maxBy, partition, range, uniqBy } from 'es-toolkit';
import type { LaborAssignment, LaborProposalRequest } from '../../src/records/records';
import { inDays, longAgo, type Places } from '../places/places';
import {
  type FieldFault,
  findByKey,
  type JobOrAssignmentChoices,
  overlap,
  shiftAndTaxKeyOf,
} from './charges';
import { JobOrAssignmentRegister } from './register';

export type LaborFault = FieldFault<keyof LaborAssignment>;

const tasks =
  'Regular operations,Inventory,Training,Deliveries,Night stocking,Remodeling,Seasonal sale,Meetings'.split(
    ',',
  );
const departments = ['Shop', 'Office', 'Deliveries', 'Bakery'];
const branches = 60;

function firstAssignments(
  places: Places,
  { shifts, rateTypes }: JobOrAssignmentChoices,
  company: Company,
): LaborAssignment[] {
  const usual = {
    location: null,
    organization: null,
    position: null,
    rate: rateTypes[0]!,
    startDate: longAgo,
  };
  const inBranches = range(236).map((index): LaborAssignment => {
    const location = places.locations[index % branches]!;
    const department = departments[Math.floor(index / branches)];
    return {
      ...usual,
      name: `${tasks[index % tasks.length]} ${Math.floor(index / tasks.length) + 1}`,
      location,
      organization: places.organizations.find(
        ({ name, parent }) =>
          name === department && `P${parent?.entityKey}` === location.primaryId.entityKey,
      )!,
      ...(index % 16 === 3 && { shift: shifts[1]! }),
      ...(index % 10 === 7 && { rate: { amount: '21.50' } }),
      ...(index % 30 === 29 && { endDate: inDays(company, -60) }),
    };
  });
  const awkwardlyNamed = awkwardNames.map((name, index) => ({
    ...usual,
    name,
    position: places.positions[index]!,
  }));
  return [...inBranches, ...awkwardlyNamed];
}

/** Returns a key of the assignment's location, organization and position. */
const placeOf = ({ location, organization, position }: LaborAssignment) =>
  [location, organization, position].map((record) => record?.primaryId.entityKey).join('|');
const rateOf = ({ rate }: LaborAssignment) =>
  rate && 'amount' in rate ? `$${Number(rate.amount)}` : rate?.reportCode;
const isTwin = (one: LaborAssignment, other: LaborAssignment) =>
  placeOf(one) === placeOf(other) &&
  rateOf(one) === rateOf(other) &&
  shiftAndTaxKeyOf(one) === shiftAndTaxKeyOf(other) &&
  overlap(one, other);

type Where = Pick<LaborAssignment, 'location' | 'organization' | 'position'>;
/** Returns which of them starts last, and on which day. The assignment can't start earlier. */
function latestStartOf({ location, organization, position }: Where) {
  const records = [
    { name: location?.locationName, startDate: location?.startDate },
    { name: organization?.name, startDate: organization?.startDate },
    { name: position?.name, startDate: position?.startDate },
  ];
  const dated = records.flatMap(({ name = '', startDate }) =>
    startDate ? [{ name, startDate }] : [],
  );
  return maxBy(dated, ({ startDate }) => startDate.getDate().getTime());
}

export class LaborAssignments extends JobOrAssignmentRegister<LaborAssignment> {
  constructor(
    private readonly company: Company,
    private readonly places: Places,
    private readonly jobOrAssignmentChoices: JobOrAssignmentChoices,
  ) {
    super('L', ({ name }) => name);
    if (!company.products.includes('LABOR_DISTRIBUTION')) return;
    for (const assignment of firstAssignments(places, jobOrAssignmentChoices, company))
      this.keep(assignment);
  }

  /**
   * Saves all new assignments, or none if one of them has an error. `twins` names those that exist
   * already.
   */
  save(sent: readonly LaborAssignment[]): {
    saved: LaborAssignment[];
    twins: string[];
    faults: LaborFault[];
  } {
    const [ended, changed] = partition(sent, ({ deleted }) => Boolean(deleted));
    const checked = changed.map((assignment) => this.read(assignment));
    const faults = checked.flatMap((one) => one.faults);
    if (faults.length > 0) return { saved: [], twins: [], faults };
    const saved = ended.flatMap(({ primaryId, endDate }): LaborAssignment[] => {
      const existing = this.find(primaryId);
      return existing && endDate ? [this.end(existing, endDate)] : [];
    });
    const twins: string[] = [];
    for (const { assignment } of checked) {
      const key = assignment.primaryId?.entityKey;
      const hasTwin = this.records.some(
        (one) => one.primaryId?.entityKey !== key && isTwin(one, assignment),
      );
      if (hasTwin) twins.push(assignment.name);
      else saved.push(this.keep(assignment));
    }
    return { saved, twins, faults };
  }

  /**
   * Returns an assignment for each position and the place or department where somebody works in it.
   * Combinations that have one already are left out.
   */
  propose({ laborAssignments, byLocation }: LaborProposalRequest): LaborAssignment[] {
    const covered = new Set(laborAssignments.map(placeOf));
    const { places } = this;
    const proposals = this.company.people.flatMap((person): LaborAssignment[] => {
      const position = places.positionOf(person);
      const location = places.locationOf(person);
      const organization = places.organizationOf(person.unit);
      const usual = {
        location: null,
        organization: null,
        position: null,
        rate: this.jobOrAssignmentChoices.rateTypes[0]!,
        startDate: CalendarDate.of(this.company.today),
      };
      if (!byLocation)
        return organization ? [{ ...usual, name: organization.fullName, organization }] : [];
      if (!location) return [];
      const name = `${position.name}, ${location.locationName}`;
      return [{ ...usual, name, location, position }];
    });
    return uniqBy(proposals, placeOf).filter((one) => !covered.has(placeOf(one)));
  }

  private read(sent: LaborAssignment): { assignment: LaborAssignment; faults: LaborFault[] } {
    const { fields, faults: fieldFaults } = this.jobOrAssignmentChoices.read(sent);
    const faults: LaborFault[] = [...fieldFaults];
    const addFault = (field: LaborFault['field'], refusal: LaborFault['refusal']) => {
      faults.push({ field, refusal });
    };
    /** Returns the company's own record. If there is none any more, this is a fault. */
    const ownRecord = <T>(field: keyof Where, found: T | null | undefined, name = ''): T | null => {
      if (found === undefined) addFault(field, { id: 'GONE201', args: [name] });
      return found ?? null;
    };
    const { locations, organizations, positions } = this.places;
    const where: Where = {
      location: ownRecord(
        'location',
        findByKey(locations, sent.location),
        sent.location?.locationName,
      ),
      organization: ownRecord(
        'organization',
        findByKey(organizations, sent.organization),
        sent.organization?.name,
      ),
      position: ownRecord('position', findByKey(positions, sent.position), sent.position?.name),
    };
    if (!sent.location && !sent.organization && !sent.position)
      addFault('location', { id: 'LABOR212' });
    const latest = latestStartOf(where);
    if (latest && fields.startDate && fields.startDate.day < latest.startDate.day)
      addFault('startDate', { id: 'LABOR213', args: [latest.name, latest.startDate] });

    const name = sent.name.trim();
    if (!name) addFault('name', { id: 'LABOR211' });
    const rate = sent.rate ? this.rateIn(sent.rate) : null;
    if (sent.rate && !rate) {
      const sentRate = 'amount' in sent.rate ? sent.rate.amount : sent.rate.reportCode;
      addFault('rate', { id: 'LABOR214', args: [`${sentRate}`] });
    }
    const { primaryId, autoGenerated } = sent;
    if (primaryId && !this.find(primaryId)) faults.push({ refusal: { id: 'GONE202' } });
    const identity = { ...(primaryId && { primaryId }), ...(autoGenerated && { autoGenerated }) };
    return {
      assignment: { ...identity, name, ...where, rate: rate ?? sent.rate, ...fields },
      faults,
    };
  }
  private rateIn(sent: NonNullable<LaborAssignment['rate']>): LaborAssignment['rate'] | undefined {
    if ('amount' in sent) return Number(sent.amount) > 0 ? { amount: sent.amount } : undefined;
    return this.jobOrAssignmentChoices.rateTypes.find(
      ({ reportCode }) => reportCode === sent.reportCode,
    );
  }

  protected override keep(assignment: LaborAssignment) {
    const { location, organization } = assignment;
    return super.keep({
      ...assignment,
      locationName: location?.locationName ?? '',
      orgFullName: organization?.fullName ?? '',
    });
  }
}
