import type { Day } from '@vandrel/core/day';

/** A part of a company, from the whole of it down to a single department. */
export interface Unit {
  id: number;
  name: string;
  /** The one that it belongs to. The company itself belongs to none. */
  above?: Unit;
  /** 1 is the company itself. */
  level: number;
  /** Left out, it has always been there. */
  firstDay?: Day;
  /** Left out, it goes on. */
  lastDay?: Day;
}

/** From the company down to a part of it, with both. */
export const pathTo = (unit: Unit): Unit[] => (unit.above ? [...pathTo(unit.above), unit] : [unit]);

const firstId = 100;

/** Two shops, in which everybody is found at once. */
function small(name: string): Unit[] {
  const unit = (id: number, of: string, above?: Unit): Unit => ({ id, name: of, above, level: (above?.level ?? 0) + 1 });
  const company = unit(firstId, name);
  const main = unit(110, 'Main Street', company);
  const harbor = unit(120, 'Harbor Market', company);
  return [
    company,
    main,
    ...['Bakery', 'Deliveries', 'Shop', 'Office'].map((part, at) => unit(111 + at, part, main)),
    harbor,
    ...['Bakery', 'Shop'].map((part, at) => unit(121 + at, part, harbor)),
  ];
}

/** Of a company that has told nothing else yet. */
function one(name: string): Unit[] {
  const company = { id: firstId, name, level: 1 };
  return [company, { id: 110, name: 'Main office', above: company, level: 2 }];
}

/** What every list has to bear. */
export const awkwardNames = [
  '<img src=x onerror=alert(1)>',
  'Łódź & “Sons”',
  '{0} %s',
  'Reconstruction-of-the-Old-Harbormaster’s-House-and-Its-Outbuildings',
];
const below = ['Section', 'Aisle', 'Rack', 'Shelf', 'Row', 'Bin', 'Slot'];
const number = (at: number) => `${at + 1}`.padStart(3, '0');

/** Some two thousand: more branches than fit on a page, more departments in the first one, and eleven levels in each. */
function large(name: string, branch: string): Unit[] {
  const all: Unit[] = [];
  const add = (of: string, above?: Unit): Unit => {
    const unit = { id: firstId + all.length, name: of, above, level: (above?.level ?? 0) + 1 };
    all.push(unit);
    return unit;
  };
  const company = add(name);
  for (let at = 0; at < 64; at += 1) {
    const one = add(`${branch} ${number(at)}`, company);
    const [shop] = ['Shop', 'Office', 'Deliveries', 'Bakery'].map((part) => add(part, one));
    let [first] = [1, 2, 3].map((place) => add(`Counter ${place}`, shop));
    for (const part of below) [first] = [1, 2, 3].map((place) => add(`${part} ${place}`, first));
    if (at === 0) for (let place = 0; place < 60; place += 1) add(`Team ${number(place)}`, one);
  }
  for (const one of awkwardNames) add(one, company);
  return all;
}

/** Where somebody belongs who does a department's work. */
export type UnitFinder = (department: string, at: number, isInOtherShop?: boolean) => Unit;

/** Large companies have their people in most branches. */
export function unitFinder(units: readonly Unit[]): UnitFinder {
  const branches = units.filter(({ level }) => level === 2);
  const departments = new Map(units.map((unit) => [`${unit.above?.id} ${unit.name}`, unit]));
  return (department, at, isInOtherShop) => {
    const branch = branches.length > 2 ? branches[at % 60]! : branches[isInOtherShop ? 1 : 0]!;
    return departments.get(`${branch.id} ${department}`) ?? branch;
  };
}

/** Whoever charges work to something has many of them. */
export function createUnits({ name, products, isNew }: { name: string; products: readonly string[]; isNew?: true }): Unit[] {
  if (isNew) return one(name);
  if (products.includes('JOB_COSTING')) return large(name, 'Crew');
  return products.includes('LABOR_DISTRIBUTION') ? large(name, 'Branch') : small(name);
}
