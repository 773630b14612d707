import { type Routes, refuse } from '@vandrel/sandbox/area';
import type { Company, Person, User } from '@vandrel/sandbox/world';
import { groupBy, startCase, uniq } from 'es-toolkit';
import type {
  AvatarRecord,
  ClientEntry,
  ClientPayrollData,
  ClientPreferences,
  EarningsLayoutRecord,
  FilterCriterion,
  FilterGroupRecord,
  FilterKey,
} from '../../src/records/records';
import type { Payee } from '../companies/payees';
import type { KeptPayPeriod } from '../pay-periods';
import { frequencyName } from '../pay-periods';
import { redactorsFor } from '../rights';
import { type AreaRequest, answer, change, withPayPeriod } from './requests';

/** Filter criteria for the sample workers that aren't part of payroll data. */
type Trait = 'LOCATION' | 'POSITION' | 'PAY_FREQUENCY';

const traitsOf = (
  { company, book }: Pick<AreaRequest, 'company' | 'book'>,
  person: Person,
): Record<Trait, string | undefined> => ({
  get LOCATION() {
    return startCase(book.assignmentChoices.stateOf(person).toLowerCase());
  },
  POSITION: person.job,
  get PAY_FREQUENCY() {
    return person.pay.type === 'contractor' ? 'When invoiced' : frequencyName(company);
  },
});

type TraitsByWorker = ReadonlyMap<string, ReturnType<typeof traitsOf>>;
/** The cache is renewed when the company's employees change. */
const traitsCache = new WeakMap<readonly Person[], TraitsByWorker>();
function traitsByWorker(asked: Pick<AreaRequest, 'company' | 'book'>): TraitsByWorker {
  const { people } = asked.company;
  const traits =
    traitsCache.get(people) ??
    new Map(people.map((person) => [person.workerId, traitsOf(asked, person)]));
  traitsCache.set(people, traits);
  return traits;
}

const shiftOf = ({ worker }: Payee) => worker && (worker.shift ?? 'Day');

/** Returns all values that the filters offer. */
export function clientEntriesOf(asked: AreaRequest) {
  const { book } = asked;
  const traits = [...traitsByWorker(asked).values()];
  const entries = (names: readonly (string | undefined)[]): ClientEntry[] =>
    uniq(names.filter((name) => name !== undefined))
      .toSorted()
      .map((name) => ({ id: name, name }));
  const valuesOf = (trait: Trait) => entries(traits.map((worker) => worker[trait]));
  return {
    clientShifts: entries(Array.from(book.payees.values(), shiftOf)),
    clientLocations: valuesOf('LOCATION'),
    clientPositions: valuesOf('POSITION'),
    clientDefinedPayFrequencyList: valuesOf('PAY_FREQUENCY'),
  } satisfies Partial<ClientPayrollData>;
}

function matchingPayees(
  asked: AreaRequest,
  payPeriod: KeptPayPeriod,
  criteria: readonly FilterCriterion[] = [],
): Payee[] {
  const { book } = asked;
  const traits = traitsByWorker(asked);
  const traitOf = (key: FilterKey, payee: Payee): string | undefined => {
    if (key === 'CHECK') return book.ownChecksOf(payPeriod, payee).length > 0 ? 'PAID' : 'UNPAID';
    if (key === 'PAY_TYPE') return payee.workerPayType;
    if (key === 'SHIFT') return shiftOf(payee);
    if (key === 'ORGANIZATION') return payee.worker?.organizationUnit;
    return traits.get(payee.pk)?.[key];
  };
  const criteriaByKey = Object.values(groupBy(criteria, ({ key }) => key));
  return book
    .payeesOf(payPeriod)
    .filter((payee) =>
      criteriaByKey.every((sameKey) =>
        sameKey.some(({ key, value }) => value === traitOf(key, payee)),
      ),
    );
}

const maySee = ({ guid }: User, { shared, owner }: EarningsLayoutRecord) =>
  shared || owner === guid;
export const layoutsFor = ({ user, book }: AreaRequest) =>
  book.earningsLayouts.filter((layout) => maySee(user, layout));

/** Stores an item. It replaces the one with the same id. */
function store<T>(items: T[], item: T, hasSameId: (other: T) => boolean) {
  const index = items.findIndex(hasSameId);
  if (index < 0) items.push(item);
  else items[index] = item;
  return answer(item);
}
function remove<T>(items: T[], isMeant: (item: T) => boolean) {
  const index = items.findIndex(isMeant);
  if (index >= 0) items.splice(index, 1);
  return answer({});
}

export const photosOf = ({ people }: Company): AvatarRecord[] =>
  people.flatMap(({ workerId, photoId }) =>
    photoId ? [{ workerPK: workerId, imgGuid: photoId }] : [],
  );

export const arrangeRoutes: Routes<'payroll'> = {
  'POST /payroll-rem/earningslayouts': change(({ book, user, body }) => {
    const { earningsLayouts } = book;
    const storedLayout = earningsLayouts.find(({ id }) => id === body.id);
    const mayChange = !storedLayout || (storedLayout.owner !== '' && maySee(user, storedLayout));
    if (!mayChange) return refuse(403);
    const layout: EarningsLayoutRecord = { ...body, owner: storedLayout?.owner ?? user.guid };
    return store(earningsLayouts, layout, ({ id }) => id === layout.id);
  }),
  'POST /payroll-rem/earningslayouts/delete': change(({ book: { earningsLayouts }, user, body }) =>
    remove(
      earningsLayouts,
      (layout) => layout.id === body.id && layout.owner !== '' && maySee(user, layout),
    ),
  ),

  'POST /payroll-rem/filtergroups': change(({ book: { filterGroups }, body }) => {
    const group: FilterGroupRecord = body;
    return store(filterGroups, group, ({ id }) => id.entityKey === group.id.entityKey);
  }),
  'POST /payroll-rem/filtergroups/delete': change(({ book: { filterGroups }, body }) =>
    remove(filterGroups, ({ id }) => id.entityKey === body.id),
  ),
  'POST /payroll-rem/payees/:payPeriodId/filter': withPayPeriod((payPeriod, asked) =>
    matchingPayees(asked, payPeriod, asked.body.criteria).map(({ pk }) => pk),
  ),

  'POST /payroll-rem/reviewpayroll/grouptotals/:payPeriodId': withPayPeriod((payPeriod, asked) => {
    const { payType, criteria, workerPKs, vendorPKs, getWorkers, getVendors } = asked.body;
    const keys = new Set<string>([...(workerPKs ?? []), ...(vendorPKs ?? [])]);
    const payees = matchingPayees(asked, payPeriod, criteria).filter(
      ({ pk, workerPayType, agencyInfo }) =>
        (!payType || payType === 'ALL' || workerPayType === payType) &&
        (keys.size === 0 || keys.has(pk)) &&
        (agencyInfo ? getVendors : getWorkers),
    );
    return redactorsFor(asked).totals(asked.book.totalsOf(payPeriod, payees));
  }),

  // Returns an empty text if the company leaves the setting to its users.
  'GET /payroll-rem/clientpreferences': ({ book }) =>
    answer<ClientPreferences | ''>(book.clientPreferences ?? ''),
  'POST /payroll-rem/clientpreferences': change(({ book, body }) => {
    book.clientPreferences = { minutesPreference: body.minutesPreference === true };
    return answer(book.clientPreferences);
  }),

  'GET /payroll-rem/avatars': ({ company }) => answer(photosOf(company)),
};
