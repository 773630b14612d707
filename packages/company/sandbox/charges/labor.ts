import { CalendarDate } from '@vandrel/framework/calendar-date';
import { awkwardNames } from '@vandrel/sandbox/units';
import type { Company } from '@vandrel/sandbox/world';
import { maxBy, range, uniqBy } from 'es-toolkit';
import type { LaborAssignment, LaborProposalRequest } from '../../src/records/records';
import { inDays, longAgo, type Places } from '../places/places';
import { type ChargeDetails, chargeKeyOf, type FieldFault, findByKey, overlap } from './charges';
import { ChargeRegister } from './register';

export type LaborFault = FieldFault<keyof LaborAssignment>;

const tasks =
  'Regular operations,Inventory,Training,Deliveries,Night stocking,Remodeling,Seasonal sale,Meetings'.split(
    ',',
  );
const departments = ['Shop', 'Office', 'Deliveries', 'Bakery'];
const branches = 60;

function firstAssignments(
  places: Places,
  { shifts, rateTypes }: ChargeDetails,
  company: Company,
): LaborAssignment[] {
  const nothing = {
    location: null,
    organization: null,
    position: null,
    rate: rateTypes[0]!,
    startDate: longAgo,
  };
  return [
    ...range(236).map((at): LaborAssignment => {
      const location = places.locations[at % branches]!;
      const department = departments[Math.floor(at / branches)];
      return {
        ...nothing,
        name: `${tasks[at % tasks.length]} ${Math.floor(at / tasks.length) + 1}`,
        location,
        organization: places.organizations.find(
          ({ name, parent }) =>
            name === department && `P${parent?.entityKey}` === location.primaryId.entityKey,
        )!,
        ...(at % 16 === 3 && { shift: shifts[1]! }),
        ...(at % 10 === 7 && { rate: { amount: '21.50' } }),
        ...(at % 30 === 29 && { endDate: inDays(company, -60) }),
      };
    }),
    ...awkwardNames.map((name, index) => ({
      ...nothing,
      name,
      position: places.positions[index]!,
    })),
  ];
}

/** Returns a key of the assignment's location, organization and position. */
const placeOf = ({ location, organization, position }: LaborAssignment) =>
  [location, organization, position].map((one) => one?.primaryId.entityKey).join('|');
const rateOf = ({ rate }: LaborAssignment) =>
  rate && 'amount' in rate ? `$${Number(rate.amount)}` : rate?.reportCode;
const isTwin = (one: LaborAssignment, other: LaborAssignment) =>
  placeOf(one) === placeOf(other) &&
  rateOf(one) === rateOf(other) &&
  chargeKeyOf(one) === chargeKeyOf(other) &&
  overlap(one, other);

type Where = Pick<LaborAssignment, 'location' | 'organization' | 'position'>;
/** Returns which of them starts last, and on which day. The assignment can't start earlier. */
const openingOf = ({ location, organization, position }: Where) =>
  maxBy(
    [{ ...location, name: location?.locationName }, { ...organization }, { ...position }].flatMap(
      ({ name = '', startDate }) => (startDate ? [{ name, startDate }] : []),
    ),
    ({ startDate }) => startDate.getDate().getTime(),
  );

export class LaborAssignments extends ChargeRegister<LaborAssignment> {
  constructor(
    private readonly company: Company,
    private readonly places: Places,
    private readonly charging: ChargeDetails,
  ) {
    super('L', ({ name }) => name);
    const isCharged = company.products.includes('LABOR_DISTRIBUTION');
    for (const assignment of isCharged ? firstAssignments(places, charging, company) : [])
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
    const ending = sent.filter(({ deleted }) => deleted);
    const read = sent.filter(({ deleted }) => !deleted).map((one) => this.read(one));
    const faults = read.flatMap((one) => one.faults);
    if (faults.length > 0) return { saved: [], twins: [], faults };
    const saved = ending.flatMap((one): LaborAssignment[] => {
      const known = this.find(one.primaryId);
      return known && one.endDate ? [this.end(known, one.endDate)] : [];
    });
    const twins: string[] = [];
    for (const { assignment } of read) {
      const key = assignment.primaryId?.entityKey;
      const isThere = this.records.some(
        (one) => one.primaryId?.entityKey !== key && isTwin(one, assignment),
      );
      if (isThere) twins.push(assignment.name);
      else saved.push(this.keep(assignment));
    }
    return { saved, twins, faults };
  }

  /**
   * Returns an assignment for each position and the place or department where somebody works in it.
   * Combinations that have one already are left out.
   */
  propose({ laborAssignments: present, byLocation }: LaborProposalRequest): LaborAssignment[] {
    const covered = new Set(present.map(placeOf));
    const { places } = this;
    const wished = this.company.people.flatMap((person): LaborAssignment[] => {
      const position = places.positionOf(person);
      const location = places.locationOf(person);
      const organization = places.organizationOf(person.unit);
      const usual = {
        location: null,
        organization: null,
        position: null,
        rate: this.charging.rateTypes[0]!,
        startDate: CalendarDate.of(this.company.today),
      };
      if (byLocation)
        return location
          ? [{ ...usual, name: `${position.name}, ${location.locationName}`, location, position }]
          : [];
      return organization ? [{ ...usual, name: organization.fullName, organization }] : [];
    });
    return uniqBy(wished, placeOf).filter((one) => !covered.has(placeOf(one)));
  }

  private read(sent: LaborAssignment): { assignment: LaborAssignment; faults: LaborFault[] } {
    const { charged, faults: ofCharge } = this.charging.read(sent);
    const faults: LaborFault[] = [...ofCharge];
    const fault = (field: LaborFault['field'], refusal: LaborFault['refusal']) =>
      void faults.push({ field, refusal });
    const known = <T>(field: keyof Where, found: T | null | undefined, name = ''): T | null => {
      if (found === undefined) fault(field, { id: 'GONE201', args: [name] });
      return found ?? null;
    };
    const { locations, organizations, positions } = this.places;
    const where: Where = {
      location: known('location', findByKey(locations, sent.location), sent.location?.locationName),
      organization: known(
        'organization',
        findByKey(organizations, sent.organization),
        sent.organization?.name,
      ),
      position: known('position', findByKey(positions, sent.position), sent.position?.name),
    };
    if (!sent.location && !sent.organization && !sent.position)
      fault('location', { id: 'LABOR212' });
    const opening = openingOf(where);
    if (opening && charged.startDate && charged.startDate.day < opening.startDate.day)
      fault('startDate', { id: 'LABOR213', args: [opening.name, opening.startDate] });

    const name = sent.name.trim();
    if (!name) fault('name', { id: 'LABOR211' });
    const rate = sent.rate ? this.rateIn(sent.rate) : null;
    if (sent.rate && !rate)
      fault('rate', {
        id: 'LABOR214',
        args: [`${'amount' in sent.rate ? sent.rate.amount : sent.rate.reportCode}`],
      });
    const { primaryId, autoGenerated } = sent;
    if (primaryId && !this.find(primaryId)) fault(undefined, { id: 'GONE202' });
    const own = { ...(primaryId && { primaryId }), ...(autoGenerated && { autoGenerated }) };
    return { assignment: { ...own, name, ...where, rate: rate ?? sent.rate, ...charged }, faults };
  }
  private rateIn(sent: NonNullable<LaborAssignment['rate']>): LaborAssignment['rate'] | undefined {
    if ('amount' in sent) return Number(sent.amount) > 0 ? { amount: sent.amount } : undefined;
    return this.charging.rateTypes.find(({ reportCode }) => reportCode === sent.reportCode);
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
