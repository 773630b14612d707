import { addDays, type Day, dayOf } from '@vandrel/core/day';
import { memoize, once, partition } from 'es-toolkit';
import { generatedPeople, namedPeople, type Person, personIdsAt } from './people';
import { createUnits, type Unit, unitFinder } from './units';

/** What follows from nothing else. */
interface Facts {
  caid: string;
  /** The client account number, as people write it. */
  displayId: string;
  name: string;
  products: readonly string[];
  /** How many people it has. */
  headcount: number;
  /** In what rhythm it pays; left out, somebody else does it, or nobody yet. */
  pays?: 'WEEKLY' | 'BI_WEEKLY' | 'SEMI_MONTHLY' | 'MONTHLY' | 'QUARTERLY' | 'SEMI_ANNUALLY' | 'ANNUALLY';
  /** The firm has never paid its people: when it will, the company itself still says. */
  isNew?: true;
  /** Where it is, and where some of its people work. */
  states: readonly [UsState, ...UsState[]];
  /** Its weeks and pay periods begin on Monday, unless they begin on Sunday. */
  weekStartsOn?: 0 | 1;
}
export type UsState = 'OHIO' | 'WASHINGTON' | 'KENTUCKY' | 'PENNSYLVANIA' | 'COLORADO';

export interface Company extends Omit<Facts, 'weekStartsOn'> {
  clientId: string;
  ceid: string;
  readonly configurations: string[];
  /** When it last bought something, in milliseconds: pages that were opened before know nothing of it. */
  lastPurchaseAt: number;
  weekStartsOn: 0 | 1;
  /** Of its clocks. */
  zone: string;
  /** Where it is. */
  readonly today: Day;
  /** The firm's, which serves it. */
  branch: string;
  /** Customer features that were switched on for it, or off. */
  features: Map<string, boolean>;
  /** All that it is made up of: the first is the company itself. Whoever changes a part gives it a new list: by that, others can tell. */
  units: readonly Unit[];
  /** Who works there. Whoever has somebody begin or leave gives it a new list: by that, others can tell. */
  people: readonly Person[];
  /** Who has left, is away for long, or is still to begin. */
  inactivePeople: readonly Person[];
  /** Of those among them who are to begin as the world does. */
  readonly startersFirstDay: Day;
  /** Both. */
  readonly everybody: readonly Person[];
  /** Its people as they were before the world began, when they were paid already. */
  initialPeople(): readonly Person[];
  /** Somebody new, who gets keys of their own. Until their first day they are among the others. */
  add(newcomer: Newcomer): Person;
  /** Somebody who had left: as if they were new, but with their own keys. */
  rehire(person: Person, change: Partial<Newcomer>): void;
  /** Whoever opens the portal from now on finds what comes with it. */
  buy(product: string): void;
  /** Gives it so many. Who is there stays. */
  setHeadcount(headcount: number): void;
}
type Newcomer = Omit<Person, keyof ReturnType<typeof personIdsAt> | 'status'>;

/** Who works there, and who is about to. */
export const peopleAndStartersOf = ({ people, inactivePeople }: Company): Person[] => [
  ...people,
  ...inactivePeople.filter(({ status }) => status === 'to begin'),
];

/** Until its set-up has gone through. */
export const isBeingSetUp = ({ isNew, products }: Company): boolean => isNew === true && !products.includes('PAYROLL');

const zones: Record<UsState, string> = {
  OHIO: 'America/New_York',
  PENNSYLVANIA: 'America/New_York',
  WASHINGTON: 'America/Los_Angeles',
  KENTUCKY: 'America/New_York',
  COLORADO: 'America/Denver',
};

const branches: Record<UsState, string> = { OHIO: '0310', PENNSYLVANIA: '0311', WASHINGTON: '0520', KENTUCKY: '0312', COLORADO: '0440' };

const bakery: Facts = {
  caid: 'A10071',
  displayId: '0071 4482',
  name: 'Juniper & Finch Bakery',
  products: [
    ...['PAYROLL', 'TIME', 'QUONTIME', 'TOA', 'HR', 'HRPP', 'HRO_PERF', 'RETIREMENT'],
    ...['ONLINE_REPORTS', 'VISIER_PRM_PLS', 'CONNECT', 'COMPLIANCE'],
  ],
  headcount: 24,
  pays: 'BI_WEEKLY',
  states: ['OHIO'],
};
const caterer: Facts = {
  caid: 'A10088',
  displayId: '0088 1720',
  name: 'Finch Street Catering',
  products: ['PAYROLL'],
  headcount: 6,
  pays: 'WEEKLY',
  states: ['WASHINGTON'],
};
/** Whose people are known by name: from which place to which, and the others. */
const known: Readonly<Record<string, { people: readonly [number, number]; others?: readonly [number, number] }>> = {
  [bakery.caid]: { people: [0, 24], others: [30, 32] },
  [caterer.caid]: { people: [24, 30] },
  A10150: { people: [0, 0], others: [32, 33] },
  // Its owners, until it adds others.
  A10170: { people: [33, 35] },
};
/** Who has lost their rate with a new job, which nobody has entered yet: their places among a company's people. */
const withoutRate: Readonly<Record<string, readonly number[]>> = { A10120: [10, 14, 17], A10122: [1] };

const sisters = 'Ashland Berea Corbin Danville Elkton Frankfort Glasgow Hazard Irvine Jenkins Louisa'.split(' ');

const facts: readonly Facts[] = [
  bakery,
  caterer,
  {
    caid: 'A10120',
    displayId: '0120 3306',
    name: 'Larkspur Markets',
    products: [...bakery.products, 'LABOR_DISTRIBUTION', 'ENGAGE', 'GENERAL_LEDGER'],
    headcount: 500,
    pays: 'BI_WEEKLY',
    states: ['KENTUCKY', 'PENNSYLVANIA', 'COLORADO'],
    weekStartsOn: 0,
  },
  ...sisters.map(
    (town, at): Facts => ({
      caid: `A${10121 + at}`,
      displayId: `0${121 + at} 33${17 + at}`,
      name: `Larkspur ${town}`,
      products: ['PAYROLL', 'HR'],
      headcount: 3,
      pays: 'WEEKLY',
      states: ['KENTUCKY'],
      weekStartsOn: 0,
    }),
  ),
  {
    caid: 'A10140',
    displayId: '0140 5518',
    name: 'Alder & Wren Builders',
    products: ['PAYROLL', 'TIME', 'JOB_COSTING', 'RETIREMENT'],
    headcount: 40,
    pays: 'WEEKLY',
    states: ['PENNSYLVANIA'],
  },
  {
    caid: 'A10150',
    displayId: '0150 2240',
    name: 'Heron Bay Dental',
    products: ['PAYROLL', 'HR', 'PEO', 'ENGAGE'],
    headcount: 12,
    pays: 'BI_WEEKLY',
    states: ['COLORADO'],
  },
  { caid: 'A10160', displayId: '0160 9071', name: 'Tern Street Clinic', products: ['HR'], headcount: 3, states: ['OHIO'] },
  { caid: 'A10170', displayId: '0170 6013', name: 'Quince & Rye', products: [], headcount: 2, states: ['OHIO'], isNew: true },
  { caid: 'A10171', displayId: '0171 6024', name: 'Saltmarsh Foods', products: [], headcount: 600, states: ['PENNSYLVANIA'], isNew: true },
  {
    caid: 'A10172',
    displayId: '0172 6035',
    name: 'Copperleaf Studio',
    products: [],
    headcount: 8,
    states: ['COLORADO'],
    isNew: true,
  },
  ...clientsByName(),
];

/** Found by the firm's staff, who see a list of their payrolls. There is nothing else of them. */
function clientsByName(): Facts[] {
  const firsts =
    'Amber Birch Cedar Dove Elm Fern Garnet Hickory Indigo Jasper Kestrel Lilac Maple Nutmeg Opal Plover Quartz Robin Sorrel Thistle';
  const seconds = 'Books Cycles Dairy Farms Garage Gardens Hotel Press Tailors Tools'.split(' ');
  return firsts.split(' ').flatMap((first, row) =>
    seconds.map((second, column) => ({
      caid: `A${20000 + row * 10 + column}`,
      displayId: `${2110 + row * 10 + column} ${4111 + row * 13 + column}`,
      name: `${first} ${second}`,
      products: ['PAYROLL'],
      headcount: 0,
      pays: 'WEEKLY' as const,
      states: ['OHIO'] as const,
    })),
  );
}

/** Each company's people have keys of their own, and so have the others it knows, and whoever is added. */
const keysOfEach = 10_000;
const mostPeople = 5000;
const firstAdded = 8000;
const whyNotThere = ['left', 'on leave', 'moved', 'left'] as const;

function company({ weekStartsOn = 1, ...facts }: Facts, at: number, now: () => Date): Company {
  const { caid, states } = facts;
  const clientId = caid.slice(1);
  const firstPlace = (at + 1) * keysOfEach;
  /** Where its people belong at first, whatever becomes of its parts. Made when somebody first asks. */
  const atFirst = once(() => {
    const all = createUnits(facts);
    return { units: all, unitFor: unitFinder(all) };
  });
  let { headcount } = facts;
  let units: readonly Unit[] | undefined;
  let people: readonly Person[] | undefined;
  let others: readonly Person[] | undefined;
  let [added, toCome]: [number, readonly Person[]] = [0, []];
  const zone = zones[states.at(-1)!];
  /** Asked for again and again, and zones are slow to reckon with. */
  const dayAt = memoize((minute: number): Day => dayOf(minute * 60_000, zone));
  const today = () => dayAt(Math.floor(now().getTime() / 60_000));
  const nextFirstDay = once(() => addDays(today(), 14));
  let areStartersKnown = false;
  /** Whose first day has come. */
  function begin(company: Company): void {
    if (!areStartersKnown && now() >= new Date(nextFirstDay())) {
      areStartersKnown = true;
      const starters = company.inactivePeople.filter(({ status, firstDay }) => status === 'to begin' && !firstDay);
      for (const person of starters) person.firstDay = nextFirstDay();
      toCome = [...toCome, ...starters];
    }
    if (toCome.length === 0) return;
    const [begun, later] = partition(toCome, ({ firstDay = today() }) => firstDay <= today());
    toCome = later;
    if (begun.length === 0) return;
    for (const person of begun) person.status = 'active';
    others = company.inactivePeople.filter((person) => !begun.includes(person));
    people = [...company.people, ...begun];
  }
  return {
    ...facts,
    clientId,
    ceid: `E${clientId.slice(1)}`,
    lastPurchaseAt: 0,
    weekStartsOn,
    zone,
    branch: branches[states[0]],
    features: new Map(),

    get today() {
      return today();
    },
    get configurations() {
      return ['PAYROLL', 'TIME'].filter((product) => this.products.includes(product));
    },
    get units() {
      return units ?? atFirst().units;
    },
    set units(now) {
      units = now;
    },
    get headcount() {
      return people?.length ?? headcount;
    },
    get people() {
      begin(this);
      people ??= this.initialPeople().map((one, place) =>
        withoutRate[caid]?.includes(place) ? { ...one, pay: { ...one.pay, rate: '' } } : one,
      );
      return people;
    },
    set people(now) {
      people = now;
    },
    get inactivePeople() {
      begin(this);
      const { unitFor } = atFirst();
      others ??= [
        ...namedPeople(known[caid]?.others, unitFor),
        ...generatedPeople(mostPeople, mostPeople + Math.floor(headcount / 40), firstPlace, unitFor).map((one, place) => ({
          ...one,
          status: whyNotThere[place % whyNotThere.length]!,
        })),
        ...toCome,
      ];
      return others;
    },
    set inactivePeople(now) {
      others = now;
    },
    get startersFirstDay() {
      return nextFirstDay();
    },
    get everybody() {
      return [...this.people, ...this.inactivePeople];
    },

    initialPeople() {
      const { unitFor } = atFirst();
      const first = namedPeople(known[caid]?.people, unitFor).slice(0, headcount);
      return [...first, ...generatedPeople(0, headcount - first.length, firstPlace, unitFor)];
    },
    add(newcomer) {
      const person: Person = { ...newcomer, ...personIdsAt(firstPlace + firstAdded + added), status: 'to begin' };
      added += 1;
      this.inactivePeople = [...this.inactivePeople, person];
      toCome = [...toCome, person];
      begin(this);
      return person;
    },
    rehire(person, change) {
      Object.assign(person, change, { status: 'to begin' });
      this.inactivePeople = [...this.inactivePeople];
      toCome = [...toCome, person];
      begin(this);
    },
    buy(product) {
      if (this.products.includes(product)) return;
      this.products = [...this.products, product];
      this.lastPurchaseAt = Date.now();
    },
    setHeadcount(count) {
      const present = this.people.slice(0, count);
      headcount = count;
      people = [...present, ...this.initialPeople().slice(present.length)];
      others = undefined;
    },
  };
}

export const createCompanies = (now: () => Date): Company[] => facts.map((one, at) => company(one, at, now));

/** Where the firm's own staff work from. They begin with payroll, and then search the client that they run it for. */
export const createFirm = (now: () => Date): Company =>
  Object.assign(
    company(
      { caid: 'A00001', displayId: 'INTERNAL', name: 'Client services', products: ['PAYROLL'], headcount: 0, states: ['OHIO'] },
      0,
      now,
    ),
    { clientId: '1', ceid: 'E0001' },
  );
