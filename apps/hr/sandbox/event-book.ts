import { addDays, type Day } from '@vandrel/core/day';
import type { Company, Person, User, World } from '@vandrel/sandbox/world';
import type { CustomEvent, InvitedLocation, InvitedPosition, Invitee } from '../src/data/records';

/**
 * A custom event as it is stored. Responses add the names of people, and whether the event is the
 * user's own.
 */
export interface KeptEvent
  extends Pick<
    CustomEvent,
    'eventId' | 'eventTitle' | 'eventDescription' | 'eventLocation' | 'isCompanyWide'
  > {
  day: Day;
  creator: User;
  /** The `weid` of each invited employee. Whole groups can be invited, too. */
  weids: readonly string[];
  positions: readonly string[];
  locations: readonly string[];
}

export class EventBook {
  readonly events: KeptEvent[] = [];
  private lastId = 40;

  constructor(
    private readonly company: Company,
    private readonly world: World,
  ) {
    const { today } = this.people;
    const userOf = (name: string) =>
      world.users.find(({ username, caids }) => username === name && caids.includes(company.caid));
    const manager = userOf('cbennett');
    const administrator = userOf('admin');
    // Both work for the sample bakery, which has one day full of events.
    if (!manager || !administrator) return;
    const entered = { isCompanyWide: true, weids: [], positions: [], locations: [] };
    const soon = { ...entered, day: addDays(today, 2) };
    this.add({ ...soon, creator: manager, eventTitle: 'Fire drill', eventLocation: 'Main Street' });
    this.add({
      ...soon,
      creator: manager,
      eventTitle: 'Team photo',
      eventDescription: 'Aprons on, please.',
    });
    this.add({ ...soon, creator: manager, eventTitle: 'Flour delivery moves to noon' });
    this.add({
      ...soon,
      creator: administrator,
      eventTitle: 'New bread tasting',
      eventLocation: 'Harbor Market',
    });
    const [bakers] = this.positions
      .filter(({ name }) => name === 'Baker')
      .map(({ clientPositionId }) => clientPositionId);
    if (!bakers) return;
    this.add({
      ...entered,
      day: addDays(today, 9),
      creator: administrator,
      eventTitle: 'Oven training',
      isCompanyWide: false,
      positions: [bakers],
    });
  }

  add(event: Omit<KeptEvent, 'eventId'>): KeptEvent {
    this.lastId += 1;
    const kept = { ...event, eventId: this.lastId };
    this.events.push(kept);
    return kept;
  }
  remove(event: KeptEvent): void {
    this.events.splice(this.events.indexOf(event), 1);
  }

  get people() {
    return this.world.book('people', this.company);
  }
  private get places() {
    return this.world.book('company', this.company).places;
  }
  get positions(): InvitedPosition[] {
    return this.places.positions.map(({ primaryId, name }) => ({
      clientPositionId: primaryId.entityKey,
      name,
    }));
  }
  get locations(): InvitedLocation[] {
    return this.places.locations.map(({ primaryId, locationName: name }) => ({
      locationId: primaryId.entityKey,
      name,
    }));
  }

  inviteeOf = (person: Person): Invitee & { position: InvitedPosition } => {
    const position = this.places.positionOf(person);
    const location = this.places.locationOf(person);
    return {
      displayName: person.companyName ?? `${person.firstName} ${person.lastName}`,
      // Some employees have no number.
      employeeId: person.employeeNumber || person.weid,
      position: { clientPositionId: position.primaryId.entityKey, name: position.name },
      location: location && {
        locationId: location.primaryId.entityKey,
        name: location.locationName,
      },
    };
  };
}
