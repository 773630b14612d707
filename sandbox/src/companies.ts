import { addDays, type Day, dayOf } from '@vandrel/core/day';
import { memoize, once, partition } from 'es-toolkit';
import { generatedPeople, namedPeople, type Person, personIdsAt } from './people';
import { createUnits, type Unit, unitFinder } from './units';

interface Facts {
  caid: string;
  /** The client account number, as people write it. */
  displayId: string;
  name: string;
  products: readonly string[];
  headcount: number;
  /** How often it pays. Missing if the firm doesn't run its payroll. */
  pays?:
    | 'WEEKLY'
    | 'BI_WEEKLY'
    | 'SEMI_MONTHLY'
    | 'MONTHLY'
    | 'QUARTERLY'
    | 'SEMI_ANNUALLY'
    | 'ANNUALLY';
  /** True for a new client without any payroll. The company still chooses how often it pays. */
  isNew?: true;
  /** The first is the state of the company. Some employees work in the others. */
  states: readonly [UsState, ...UsState[]];
  /** The first day of weeks and pay periods. Monday by default, 0 for Sunday. */
  weekStartsOn?: 0 | 1;
}
export type UsState = 'OHIO' | 'WASHINGTON' | 'KENTUCKY' | 'PENNSYLVANIA' | 'COLORADO';

export interface Company extends Omit<Facts, 'weekStartsOn'> {
  clientId: string;
  ceid: string;
  readonly configurations: string[];
  /**
   * When the company last bought a product, in milliseconds. Pages that were loaded before don't
   * know the product.
   */
  lastPurchaseAt: number;
  weekStartsOn: 0 | 1;
  zone: string;
  /** The current day in the company's time zone. */
  readonly today: Day;
  branch: string;
  features: Map<string, boolean>;
  /**
   * The units of the company. The first one is the company itself. To change a unit, replace the
   * whole list, so that other code notices the change.
   */
  units: readonly Unit[];
  /**
   * The current employees. To change them, replace the whole list, so that other code notices the
   * change.
   */
  people: readonly Person[];
  /** Former employees, employees on long leave, and future employees. */
  inactivePeople: readonly Person[];
  /** The first day of the employees who are about to begin when the sandbox starts. */
  readonly startersFirstDay: Day;
  /** Current employees and all others. */
  readonly everybody: readonly Person[];
  /** The employees as they were before the sandbox started. Earlier payrolls have paid them. */
  initialPeople(): readonly Person[];
  /** Adds a person with new ids. They aren't a current employee until their first day. */
  add(newcomer: Newcomer): Person;
  /** Hires a former employee again. They keep their ids. */
  rehire(person: Person, change: Partial<Newcomer>): void;
  /** Adds a product. Users see it when they load the portal again. */
  buy(product: string): void;
  /** Sets the number of employees. Existing ones are kept. */
  setHeadcount(headcount: number): void;
}
type Newcomer = Omit<Person, keyof ReturnType<typeof personIdsAt> | 'status'>;

export const peopleAndStartersOf = ({ people, inactivePeople }: Company): Person[] => [
  ...people,
  ...inactivePeople.filter(({ status }) => status === 'to begin'),
];

/** True until the setup of a new client is finished. */
export const isBeingSetUp = ({ isNew, products }: Company): boolean =>
  isNew === true && !products.includes('PAYROLL');

const zones: Record<UsState, string> = {
  OHIO: 'America/New_York',
  PENNSYLVANIA: 'America/New_York',
  WASHINGTON: 'America/Los_Angeles',
  KENTUCKY: 'America/New_York',
  COLORADO: 'America/Denver',
};

const branches: Record<UsState, string> = {
  OHIO: '0310',
  PENNSYLVANIA: '0311',
  WASHINGTON: '0520',
  KENTUCKY: '0312',
  COLORADO: '0440',
};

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
/**
 * Companies whose employees have fixed names. The numbers are ranges in the list of these people.
 */
const known: Readonly<
  Record<string, { people: readonly [number, number]; others?: readonly [number, number] }>
> = {
  [bakery.caid]: { people: [0, 24], others: [30, 32] },
  [caterer.caid]: { people: [24, 30] },
  A10150: { people: [0, 0], others: [32, 33] },
  // At first, this company only has its owners.
  A10170: { people: [33, 35] },
};
/**
 * Employees who have changed their job and whose new pay rate is still missing. The numbers are
 * their positions in the company's list.
 */
const withoutRate: Readonly<Record<string, readonly number[]>> = {
  A10120: [10, 14, 17],
  A10122: [1],
};

const sisters =
  'Ashland Berea Corbin Danville Elkton Frankfort Glasgow Hazard Irvine Jenkins Louisa'.split(' ');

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
    (town, index): Facts => ({
      caid: `A${10121 + index}`,
      displayId: `0${121 + index} 33${17 + index}`,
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
  {
    caid: 'A10160',
    displayId: '0160 9071',
    name: 'Tern Street Clinic',
    products: ['HR'],
    headcount: 3,
    states: ['OHIO'],
  },
  {
    caid: 'A10170',
    displayId: '0170 6013',
    name: 'Quince & Rye',
    products: [],
    headcount: 2,
    states: ['OHIO'],
    isNew: true,
  },
  {
    caid: 'A10171',
    displayId: '0171 6024',
    name: 'Saltmarsh Foods',
    products: [],
    headcount: 600,
    states: ['PENNSYLVANIA'],
    isNew: true,
  },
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

/**
 * Returns many clients that only staff can find, by searching. They have a list of payrolls, but no
 * other data.
 */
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

/** The number of ids that are reserved for the people of each company. */
const keysOfEach = 10_000;
const mostPeople = 5000;
const firstAdded = 8000;
const whyNotThere = ['left', 'on leave', 'moved', 'left'] as const;

function company({ weekStartsOn = 1, ...facts }: Facts, at: number, now: () => Date): Company {
  const { caid, states } = facts;
  const clientId = caid.slice(1);
  const firstPlace = (at + 1) * keysOfEach;
  /**
   * The units that the employees belong to at first, even if the company changes its units later.
   * Created when they are first used.
   */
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
  /** Cached, as this is called very often, and time zones are slow to calculate. */
  const dayAt = memoize((minute: number): Day => dayOf(minute * 60_000, zone));
  const today = () => dayAt(Math.floor(now().getTime() / 60_000));
  const nextFirstDay = once(() => addDays(today(), 14));
  let areStartersKnown = false;
  function begin(company: Company): void {
    if (!areStartersKnown && now() >= new Date(nextFirstDay())) {
      areStartersKnown = true;
      const starters = company.inactivePeople.filter(
        ({ status, firstDay }) => status === 'to begin' && !firstDay,
      );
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
        ...generatedPeople(
          mostPeople,
          mostPeople + Math.floor(headcount / 40),
          firstPlace,
          unitFor,
        ).map((one, place) => ({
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
      const person: Person = {
        ...newcomer,
        ...personIdsAt(firstPlace + firstAdded + added),
        status: 'to begin',
      };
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

export const createCompanies = (now: () => Date): Company[] =>
  facts.map((one, index) => company(one, index, now));

/**
 * The firm itself, as the company of its staff. They start with payroll, and then search for the
 * client whose payroll they run.
 */
export const createFirm = (now: () => Date): Company =>
  Object.assign(
    company(
      {
        caid: 'A00001',
        displayId: 'INTERNAL',
        name: 'Client services',
        products: ['PAYROLL'],
        headcount: 0,
        states: ['OHIO'],
      },
      0,
      now,
    ),
    { clientId: '1', ceid: 'E0001' },
  );
