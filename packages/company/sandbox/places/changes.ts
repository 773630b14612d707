import { CalendarDate } from '@vandrel/framework/calendar-date';
import { peopleAndStartersOf } from '@vandrel/sandbox/companies';
import type { Company } from '@vandrel/sandbox/world';
import type { Place, PlaceDraft, SavedPlace } from '../../src/places/places';
import { dayIn } from '../days';
import type { Refusal } from '../messages';
import { cleanseInfoOf, faultOfPlace, placeAddressOf } from './address';
import { asKeptAddress } from './check';
import type { Places } from './places';

const factsOf = ({ locationName, address = {}, phone = '', startDate, endDate }: PlaceDraft) => ({
  locationName: `${locationName ?? ''}`.trim(),
  address: asKeptAddress(address),
  phone: phone.replace(/\D/g, ''),
  days: [dayIn(startDate), dayIn(endDate)],
});

function refusalOf(draft: PlaceDraft): Refusal | undefined {
  const { locationName, phone, days } = factsOf(draft);
  const [first = '', last] = days;
  const checks: [isWrong: unknown, refusal: Refusal][] = [
    [!locationName, { id: 'PLACE230', field: 'locationName' }],
    [phone && phone.length !== 10, { id: 'ROW250', field: 'phone' }],
    [last && last < first, { id: 'DAY204', field: 'endDate' }],
  ];
  return checks.find(([isWrong]) => isWrong)?.[1] ?? faultOfPlace(draft.address ?? {});
}

/** Adds, changes and closes places, and moves employees to them. */
export class PlaceEditor {
  private added = 0;

  constructor(
    private readonly company: Company,
    private readonly places: Places,
  ) {}

  /** Saves a place. An unknown address is refused, unless the user has confirmed it (`asTyped`). */
  save(
    sent: PlaceDraft,
    asTyped: boolean,
    language: 'en' | 'es',
    key?: string,
  ): SavedPlace | Refusal {
    const present = this.places.find(key);
    if (key && !present) return { id: 'GONE202' };
    const draft = {
      ...sent,
      phone: sent.phone ?? (present && this.places.withDetails(present).phone),
      startDate: sent.startDate ?? present?.startDate ?? CalendarDate.of(this.company.today),
    };
    const refusal = refusalOf(draft);
    if (refusal) return refusal;
    const info = asTyped ? undefined : cleanseInfoOf(draft.address!, language);
    if (info) return { addressCleanseInfo: info };
    this.added += key ? 0 : 1;
    return { companyLocation: this.keep(draft, key ?? `N${this.added}`) };
  }
  private keep(draft: PlaceDraft, entityKey: string): Place {
    const { locationName, phone, days } = factsOf(draft);
    const [startDate, endDate] = days.map((day) => day && CalendarDate.of(day));
    return this.places.keep({
      primaryId: { entityKey },
      locationName,
      address: placeAddressOf(asKeptAddress(draft.address!)),
      ...(phone && { phone }),
      ...(startDate && { startDate }),
      ...(endDate && { endDate }),
    });
  }

  move(key: string, workerIds: readonly string[]): Refusal | undefined {
    const place = this.places.find(key);
    const people = peopleAndStartersOf(this.company).filter(({ weid }) => workerIds.includes(weid));
    if (!place || people.length < new Set(workerIds).size) return { id: 'GONE202' };
    const last = dayIn(place.endDate);
    if (last && last < this.company.today) return { id: 'UNIT240', args: [place.locationName] };
    for (const person of people) person.placeId = key;
    return undefined;
  }
}
