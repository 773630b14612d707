import { addDays, type Day, dayOf } from '@vandrel/core/day';
import { memoize, once, partition } from 'es-toolkit';
import { generatedPeople, namedPeople, type Person, personIdsAt } from './people';
import { createUnits, type Unit, unitFinder } from './units';

interface CompanyFacts {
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

export interface Company extends Omit<CompanyFacts, 'weekStartsOn'> {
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
  add(person: NewPerson): Person;
  /** Hires a former employee again. They keep their ids. */
  rehire(person: Person, change: Partial<NewPerson>): void;
  /** Adds a product. Users see it when they load the portal again. */
  buy(product: string): void;
  /** Sets the number of employees. Existing ones are kept. */
  setHeadcount(headcount: number): void;
}
type NewPerson = Omit<Person, keyof ReturnType<typeof personIdsAt> | 'status'>;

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

const bakery: CompanyFacts = {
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
const caterer: CompanyFacts = {
  caid: 'A10088',
  displayId: '0088 1720',
  name: 'Finch Street Catering',
  products: ['PAYROLL'],
  headcount: 6,
  pays: 'WEEKLY',
  states: ['WASHINGTON'],
};
type Range = readonly [from: number, to: number];
/**
 * Companies whose employees have fixed names. The numbers are positions in the list of these
 * people.
 */
const namedPeopleRanges: Readonly<Record<string, { current?: Range; inactive?: Range }>> = {
  [bakery.caid]: { current: [0, 24], inactive: [30, 32] },
  [caterer.caid]: { current: [24, 30] },
  A10150: { inactive: [32, 33] },
  // At first, this company only has its owners.
  A10170: { current: [33, 35] },
};
const noRange: Range = [0, 0];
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

const allFacts: readonly CompanyFacts[] = [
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
    (town, index): CompanyFacts => ({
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
  ...searchableClients(),
];

/**
 * Returns many clients that only staff can find, by searching. They have a list of payrolls, but no
 * other data.
 */
function searchableClients(): CompanyFacts[] {
  const firstWords =
    'Amber Birch Cedar Dove Elm Fern Garnet Hickory Indigo Jasper Kestrel Lilac Maple Nutmeg Opal Plover Quartz Robin Sorrel Thistle'.split(
      ' ',
    );
  const trades = 'Books Cycles Dairy Farms Garage Gardens Hotel Press Tailors Tools'.split(' ');
  return firstWords.flatMap((firstWord, wordIndex) =>
    trades.map((trade, tradeIndex) => ({
      caid: `A${20000 + wordIndex * 10 + tradeIndex}`,
      displayId: `${2110 + wordIndex * 10 + tradeIndex} ${4111 + wordIndex * 13 + tradeIndex}`,
      name: `${firstWord} ${trade}`,
      products: ['PAYROLL'],
      headcount: 0,
      pays: 'WEEKLY' as const,
      states: ['OHIO'] as const,
    })),
  );
}

/** The number of positions that are reserved for the people of each company. */
const positionsPerCompany = 10_000;
/** Where the former employees begin among these positions, and the people who are added later. */
const firstInactivePosition = 5000;
const firstAddedPosition = 8000;
const inactiveStatuses = ['left', 'on leave', 'moved', 'left'] as const;

function createCompany(
  { weekStartsOn = 1, ...facts }: CompanyFacts,
  index: number,
  now: () => Date,
): Company {
  const { caid, states } = facts;
  const clientId = caid.slice(1);
  const firstPosition = (index + 1) * positionsPerCompany;
  /**
   * The units that the employees belong to at first, even if the company changes its units later.
   * Created when they are first used.
   */
  const initial = once(() => {
    const initialUnits = createUnits(facts);
    return { units: initialUnits, unitFor: unitFinder(initialUnits) };
  });
  let { headcount } = facts;
  let units: readonly Unit[] | undefined;
  let people: readonly Person[] | undefined;
  let inactivePeople: readonly Person[] | undefined;
  let addedCount = 0;
  /** People who have been hired, and become employees on their first day. */
  let starters: readonly Person[] = [];
  const zone = zones[states.at(-1)!];
  /** Cached, as this is called very often, and time zones are slow to calculate. */
  const dayAt = memoize((minute: number): Day => dayOf(minute * 60_000, zone));
  const today = () => dayAt(Math.floor(now().getTime() / 60_000));
  const startersFirstDay = once(() => addDays(today(), 14));
  let haveInitialStartersBegun = false;
  /** Makes starters whose first day has come current employees. */
  function activateStarters(company: Company): void {
    if (!haveInitialStartersBegun && now() >= new Date(startersFirstDay())) {
      haveInitialStartersBegun = true;
      const initialStarters = company.inactivePeople.filter(
        ({ status, firstDay }) => status === 'to begin' && !firstDay,
      );
      for (const person of initialStarters) person.firstDay = startersFirstDay();
      starters = [...starters, ...initialStarters];
    }
    if (starters.length === 0) return;
    const [begun, later] = partition(starters, ({ firstDay = today() }) => firstDay <= today());
    starters = later;
    if (begun.length === 0) return;
    for (const person of begun) person.status = 'active';
    inactivePeople = company.inactivePeople.filter((person) => !begun.includes(person));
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
      return units ?? initial().units;
    },
    set units(newUnits) {
      units = newUnits;
    },
    get headcount() {
      return people?.length ?? headcount;
    },
    get people() {
      activateStarters(this);
      people ??= this.initialPeople().map((person, position) =>
        withoutRate[caid]?.includes(position)
          ? { ...person, pay: { ...person.pay, rate: '' } }
          : person,
      );
      return people;
    },
    set people(newPeople) {
      people = newPeople;
    },
    get inactivePeople() {
      activateStarters(this);
      if (inactivePeople) return inactivePeople;
      const { unitFor } = initial();
      const named = namedPeople(...(namedPeopleRanges[caid]?.inactive ?? noRange), unitFor);
      const generated = generatedPeople(
        firstInactivePosition,
        firstInactivePosition + Math.floor(headcount / 40),
        firstPosition,
        unitFor,
      );
      for (const [position, person] of generated.entries())
        person.status = inactiveStatuses[position % inactiveStatuses.length]!;
      inactivePeople = [...named, ...generated, ...starters];
      return inactivePeople;
    },
    set inactivePeople(newInactivePeople) {
      inactivePeople = newInactivePeople;
    },
    get startersFirstDay() {
      return startersFirstDay();
    },
    get everybody() {
      return [...this.people, ...this.inactivePeople];
    },

    initialPeople() {
      const { unitFor } = initial();
      const range = namedPeopleRanges[caid]?.current ?? noRange;
      const named = namedPeople(...range, unitFor).slice(0, headcount);
      return [...named, ...generatedPeople(0, headcount - named.length, firstPosition, unitFor)];
    },
    add(newPerson) {
      const person: Person = {
        ...newPerson,
        ...personIdsAt(firstPosition + firstAddedPosition + addedCount),
        status: 'to begin',
      };
      addedCount += 1;
      this.inactivePeople = [...this.inactivePeople, person];
      starters = [...starters, person];
      activateStarters(this);
      return person;
    },
    rehire(person, change) {
      Object.assign(person, change, { status: 'to begin' });
      this.inactivePeople = [...this.inactivePeople];
      starters = [...starters, person];
      activateStarters(this);
    },
    buy(product) {
      if (this.products.includes(product)) return;
      this.products = [...this.products, product];
      this.lastPurchaseAt = Date.now();
    },
    setHeadcount(newHeadcount) {
      const kept = this.people.slice(0, newHeadcount);
      headcount = newHeadcount;
      people = [...kept, ...this.initialPeople().slice(kept.length)];
      inactivePeople = undefined;
    },
  };
}

export const createCompanies = (now: () => Date): Company[] =>
  allFacts.map((facts, index) => createCompany(facts, index, now));

/**
 * The firm itself, as the company of its staff. They start with payroll, and then search for the
 * client whose payroll they run.
 */
export const createFirm = (now: () => Date): Company =>
  Object.assign(
    createCompany(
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
