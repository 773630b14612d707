import { CalendarDate } from '@vandrel/framework/calendar-date';
import { peopleAndStartersOf } from '@vandrel/sandbox/companies';
import type { Company } from '@vandrel/sandbox/world';
import type { Place, PlaceDraft, SavedPlace } from '../../src/places/places';
import { dayIn, sentDate } from '../days';
import type { Refusal } from '../messages';
import { cleanseInfoOf, faultOfPlace, placeAddressOf } from './address';
import { asKeptAddress } from './check';
import type { Places } from './places';

const textsOf = ({ locationName, phone = '' }: PlaceDraft) => ({
  locationName: `${locationName ?? ''}`.trim(),
  phone: phone.replace(/\D/g, ''),
});

function refusalOf(draft: PlaceDraft): Refusal | undefined {
  const { locationName, phone } = textsOf(draft);
  const first = dayIn(draft.startDate) ?? '';
  const last = dayIn(draft.endDate);
  const checks: [isWrong: unknown, refusal: Refusal][] = [
    [!locationName, { id: 'PLACE230', field: 'locationName' }],
    [phone && phone.length !== 10, { id: 'ROW250', field: 'phone' }],
    [last && last < first, { id: 'DAY204', field: 'endDate' }],
  ];
  return checks.find(([isWrong]) => isWrong)?.[1] ?? faultOfPlace(draft.address ?? {});
}

interface SaveOptions {
  /** Saves an unknown address, too. Otherwise, it is refused. */
  isAddressConfirmed?: boolean;
  language?: 'en' | 'es';
  /** The key of an existing place. */
  key?: string;
}

/** Adds, changes and closes places, and moves employees to them. */
export class PlaceEditor {
  private lastNumber = 0;

  constructor(
    private readonly company: Company,
    private readonly places: Places,
  ) {}

  save(
    sent: PlaceDraft,
    { isAddressConfirmed = false, language = 'en', key }: SaveOptions = {},
  ): SavedPlace | Refusal {
    const existing = this.places.find(key);
    if (key && !existing) return { id: 'GONE202' };
    const draft = {
      ...sent,
      phone: sent.phone ?? (existing && this.places.withDetails(existing).phone),
      startDate: sent.startDate ?? existing?.startDate ?? CalendarDate.of(this.company.today),
    };
    const refusal = refusalOf(draft);
    if (refusal) return refusal;
    const addressCleanseInfo = isAddressConfirmed
      ? undefined
      : cleanseInfoOf(draft.address!, language);
    if (addressCleanseInfo) return { addressCleanseInfo };
    return { companyLocation: this.keep(draft, key ?? this.newKey()) };
  }
  private newKey(): string {
    this.lastNumber += 1;
    return `N${this.lastNumber}`;
  }
  private keep(draft: PlaceDraft, entityKey: string): Place {
    const { locationName, phone } = textsOf(draft);
    const startDate = sentDate(draft.startDate);
    const endDate = sentDate(draft.endDate);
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
