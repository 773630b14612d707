import { named, type Person, people } from './people';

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
  pays?: 'WEEKLY' | 'BI_WEEKLY';
  /** Where it is, and where some of its people work. */
  states: readonly [State, ...State[]];
  /** Its weeks and pay periods begin on Monday, unless they begin on Sunday. */
  weekStartsOn?: 0 | 1;
}
export type State = 'OHIO' | 'WASHINGTON' | 'KENTUCKY' | 'PENNSYLVANIA' | 'COLORADO';

export interface Company extends Omit<Facts, 'weekStartsOn'> {
  clientId: string;
  ceid: string;
  configurations: string[];
  weekStartsOn: 0 | 1;
  /** Of its clocks. */
  zone: string;
  /** Customer features that were switched on for it, or off. */
  features: Map<string, boolean>;
  readonly people: readonly Person[];
}

const zones: Record<State, string> = {
  OHIO: 'America/New_York',
  PENNSYLVANIA: 'America/New_York',
  WASHINGTON: 'America/Los_Angeles',
  KENTUCKY: 'America/New_York',
  COLORADO: 'America/Denver',
};

const bakery: Facts = {
  caid: 'A10071',
  displayId: '0071 4482',
  name: 'Juniper & Finch Bakery',
  products: ['PAYROLL', 'TIME', 'QUONTIME', 'TOA', 'HR', 'HRPP', 'RETIREMENT'],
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
/** Whose people are known by name. */
const crews: Readonly<Record<string, Person[]>> = { [bakery.caid]: named(24), [caterer.caid]: named(6, 24) };

const sisters = 'Ashland Berea Corbin Danville Elkton Frankfort Glasgow Hazard Irvine Jenkins Louisa'.split(' ');

const facts: readonly Facts[] = [
  bakery,
  caterer,
  {
    caid: 'A10120',
    displayId: '0120 3306',
    name: 'Larkspur Markets',
    products: [...bakery.products, 'LABOR_DISTRIBUTION'],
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
    products: ['PAYROLL', 'HR', 'PEO'],
    headcount: 12,
    pays: 'BI_WEEKLY',
    states: ['COLORADO'],
  },
  { caid: 'A10160', displayId: '0160 9071', name: 'Tern Street Clinic', products: ['HR'], headcount: 3, states: ['OHIO'] },
  { caid: 'A10170', displayId: '0170 6013', name: 'Quince & Rye', products: [], headcount: 2, states: ['OHIO'] },
  { caid: 'A10171', displayId: '0171 6024', name: 'Saltmarsh Foods', products: [], headcount: 600, states: ['PENNSYLVANIA'] },
  { caid: 'A10172', displayId: '0172 6035', name: 'Copperleaf Studio', products: [], headcount: 8, states: ['COLORADO'] },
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

const keysOfEach = 10_000;

function company({ weekStartsOn = 1, ...known }: Facts, at: number): Company {
  const clientId = known.caid.slice(1);
  let crew: readonly Person[] | undefined;
  return {
    ...known,
    clientId,
    ceid: `E${clientId.slice(1)}`,
    configurations: ['PAYROLL', 'TIME'].filter((product) => known.products.includes(product)),
    weekStartsOn,
    zone: zones[known.states.at(-1)!],
    features: new Map(),
    /** Made when somebody first asks, and anew when it has grown. */
    get people() {
      const first = crews[known.caid]?.slice(0, this.headcount) ?? [];
      if (crew?.length !== this.headcount) crew = [...first, ...people(this.headcount - first.length, (at + 1) * keysOfEach)];
      return crew;
    },
  };
}

export const companies = (): Company[] => facts.map(company);

/** Where the firm's own staff work from. They begin with payroll, and then search the client that they run it for. */
export const firm = (): Company => ({
  ...company({ caid: 'A00001', displayId: 'INTERNAL', name: 'Client services', products: ['PAYROLL'], headcount: 0, states: ['OHIO'] }, 0),
  clientId: '1',
  ceid: 'E0001',
});
