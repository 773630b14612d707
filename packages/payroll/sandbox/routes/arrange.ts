import { forUser, type Routes, refuse } from '@vandrel/sandbox/area';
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
  PayPeriod,
} from '../../src/records/records';
import type { Payee } from '../companies/payees';
import { refuseWith } from '../messages';
import { seenBy } from '../rights';
import { type Asked, answer, change, withPayPeriod } from './requests';

/** What people of the sample world can be chosen by, beside what their payroll says. */
type Trait = 'LOCATION' | 'POSITION' | 'PAY_FREQUENCY';

const traitsOf = ({ states, pays }: Company, { job, pay }: Person, at: number): Record<Trait, string | undefined> => ({
  LOCATION: startCase(states[at % states.length]!.toLowerCase()),
  POSITION: job,
  PAY_FREQUENCY: pay.type === 'contractor' ? 'When invoiced' : pays === 'BI_WEEKLY' ? 'Biweekly' : 'Weekly',
});

/** Made anew with the company's people. */
const traitsOfAll = new WeakMap<readonly Person[], ReadonlyMap<string, ReturnType<typeof traitsOf>>>();
function traits(company: Company) {
  const { people } = company;
  const all = traitsOfAll.get(people) ?? new Map(people.map((person, at) => [person.workerId, traitsOf(company, person, at)]));
  traitsOfAll.set(people, all);
  return all;
}

const shiftOf = ({ worker }: Payee) => worker && (worker.shift ?? 'Day');

/** Whatever the drawers offer to choose people by. */
export function entriesOf({ company, book }: Asked) {
  const all = [...traits(company).values()];
  const entries = (names: readonly (string | undefined)[]): ClientEntry[] =>
    uniq(names.filter((name) => name !== undefined))
      .toSorted()
      .map((name) => ({ id: name, name }));
  const named = (trait: Trait) => entries(all.map((one) => one[trait]));
  return {
    clientShifts: entries(Array.from(book.payees.values(), shiftOf)),
    clientLocations: named('LOCATION'),
    clientPositions: named('POSITION'),
    clientDefinedPayFrequencyList: named('PAY_FREQUENCY'),
  } satisfies Partial<ClientPayrollData>;
}

/** Those of the payroll who meet the criteria. */
function chosen({ book, company }: Asked, payPeriod: PayPeriod, criteria: readonly FilterCriterion[] = []): Payee[] {
  const all = traits(company);
  const traitOf = (key: FilterKey, payee: Payee): string | undefined => {
    if (key === 'CHECK') return book.ownChecksOf(payPeriod, payee).length > 0 ? 'PAID' : 'UNPAID';
    if (key === 'PAY_TYPE') return payee.workerPayType;
    if (key === 'SHIFT') return shiftOf(payee);
    return key === 'ORGANIZATION' ? payee.worker?.organizationUnit : all.get(payee.pk)?.[key];
  };
  const wishes = Object.values(groupBy(criteria, ({ key }) => key));
  return book.payeesOf(payPeriod).filter((payee) => wishes.every((some) => some.some(({ key, value }) => value === traitOf(key, payee))));
}

const maySee = ({ guid }: User, { shared, owner }: EarningsLayoutRecord) => shared || owner === guid;
export const layoutsFor = ({ user, book }: Asked) => book.earningsLayouts.filter((layout) => maySee(user, layout));

/** In place of the one of the same id. Nobody could tell two of one name apart that they both see. */
function keep<T>(all: T[], given: T, is: (one: T) => boolean, nameOf: (one: T) => string, isSeen = (_: T) => true): T | undefined {
  const name = nameOf(given).trim().toLowerCase();
  if (all.some((one) => !is(one) && isSeen(one) && nameOf(one).trim().toLowerCase() === name)) return undefined;
  const at = all.findIndex(is);
  all.splice(at < 0 ? all.length : at, 1, given);
  return given;
}
function remove<T>(all: T[], is: (one: T) => boolean) {
  const at = all.findIndex(is);
  if (at >= 0) all.splice(at, 1);
  return answer({});
}

const photoOf = ({ weid }: Person) => `photo-${weid}`;
/** Not everybody has sent one. */
const hasPhoto = (_: Person, at: number) => at % 3 !== 1;
export const photosOf = ({ people }: Company): AvatarRecord[] =>
  people.filter(hasPhoto).map((one) => ({ workerPK: one.workerId, imgGuid: photoOf(one) }));

/** A head and shoulders, each in colours of its own. */
function portrait(id: string): string {
  const hue = [...id].reduce((sum, letter) => (sum * 31 + letter.charCodeAt(0)) % 360, 7);
  const skin = `hsl(${20 + (hue % 16)} 45% ${38 + (hue % 44)}%)`;
  return `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 96 96"><path fill="hsl(${hue} 38% 82%)" d="M0 0h96v96H0z"/><path fill="hsl(${(hue * 7) % 360} 42% 40%)" d="M12 96c0-22 14-34 36-34s36 12 36 34z"/><path fill="${skin}" d="M40 52h16v14a8 8 0 0 1-16 0z"/><ellipse cx="48" cy="40" fill="${skin}" rx="17" ry="20"/><path fill="hsl(${hue % 40} 40% ${12 + (hue % 30)}%)" d="M30 40c-3-18 6-27 18-27s21 9 18 27c-3-9-8-13-18-13s-15 4-18 13z"/></svg>`;
}

/** How people like to see a payroll: by their own earnings, their own choice of payees, with photos. */
export const arrange: Routes<'payroll'> = {
  'POST /payroll-rem/earningslayouts': change(({ book, user, body, language }) => {
    const { earningsLayouts } = book;
    const known = earningsLayouts.find(({ id }) => id === body.id);
    if (known && !(known.owner && maySee(user, known))) return refuse(403);
    const layout: EarningsLayoutRecord = { ...body, owner: known?.owner ?? user.guid };
    const kept = keep(
      earningsLayouts,
      layout,
      ({ id }) => id === layout.id,
      ({ name }) => name,
      (one) => maySee(user, one),
    );
    return kept ? answer(kept) : refuseWith({ id: 'NAME118', args: [layout.name] }, language, 422);
  }),
  'POST /payroll-rem/earningslayouts/delete': change(({ book: { earningsLayouts }, user, body }) =>
    remove(earningsLayouts, (one) => one.id === body.id && one.owner !== '' && maySee(user, one)),
  ),

  'POST /payroll-rem/filtergroups': change(({ book: { filterGroups }, body, language }) => {
    const group: FilterGroupRecord = body;
    const kept = keep(
      filterGroups,
      group,
      ({ id }) => id.entityKey === group.id.entityKey,
      (one) => one.displayName,
    );
    return kept ? answer(kept) : refuseWith({ id: 'NAME118', args: [group.displayName] }, language, 422);
  }),
  'POST /payroll-rem/filtergroups/delete': change(({ book: { filterGroups }, body }) =>
    remove(filterGroups, ({ id }) => id.entityKey === body.id),
  ),
  'POST /payroll-rem/payees/:payPeriodId/filter': withPayPeriod((payPeriod, asked) =>
    chosen(asked, payPeriod, asked.body.criteria).map(({ pk }) => pk),
  ),

  'POST /payroll-rem/reviewpayroll/grouptotals/:payPeriodId': withPayPeriod((payPeriod, asked) => {
    const { payType, criteria, workerPKs, vendorPKs, getWorkers = true, getVendors = true } = asked.body;
    const keys = new Set<string>([...(workerPKs ?? []), ...(vendorPKs ?? [])]);
    const payees = chosen(asked, payPeriod, criteria).filter(
      ({ pk, workerPayType, agencyInfo }) =>
        (payType === 'ALL' || workerPayType === payType) && (keys.size === 0 || keys.has(pk)) && (agencyInfo ? getVendors : getWorkers),
    );
    return seenBy(asked).totals(asked.book.totalsOf(payPeriod, payees));
  }),

  // One company writes its time in hours and minutes. The others leave that to whoever enters it.
  'GET /payroll-rem/clientpreferences': ({ company }) =>
    answer<ClientPreferences | null>(company.caid === 'A10150' ? { minutesPreference: true } : null),

  'GET /payroll-rem/avatars': ({ company }) => answer(photosOf(company)),
  'GET /photos-rem/workers/:file': forUser(({ parameters: { file = '' } }) =>
    file.startsWith('photo-')
      ? new Response(portrait(file), { headers: { 'content-type': 'image/svg+xml', 'cache-control': 'private, max-age=86400' } })
      : refuse(404),
  ),
};
