import type { Day } from '@vandrel/core/day';

/** A unit of a company: the whole company, a branch, a department and so on. */
export interface Unit {
  id: number;
  name: string;
  /** The parent unit. Missing for the company itself. */
  above?: Unit;
  /** 1 is the company itself. */
  level: number;
  /** If missing, the unit has always existed. */
  firstDay?: Day;
  /** If missing, the unit has no end. */
  lastDay?: Day;
}

/** Returns all units from the company down to this one. */
export const pathTo = (unit: Unit): Unit[] => (unit.above ? [...pathTo(unit.above), unit] : [unit]);

const firstId = 100;

/** The units of a small company with two shops. */
function small(name: string): Unit[] {
  const unit = (id: number, of: string, above?: Unit): Unit => ({
    id,
    name: of,
    above,
    level: (above?.level ?? 0) + 1,
  });
  const company = unit(firstId, name);
  const main = unit(110, 'Main Street', company);
  const harbor = unit(120, 'Harbor Market', company);
  return [
    company,
    main,
    ...['Bakery', 'Deliveries', 'Shop', 'Office'].map((part, index) =>
      unit(111 + index, part, main),
    ),
    harbor,
    ...['Bakery', 'Shop'].map((part, index) => unit(121 + index, part, harbor)),
  ];
}

/** The units of a new client that hasn't entered any yet. */
function one(name: string): Unit[] {
  const company = { id: firstId, name, level: 1 };
  return [company, { id: 110, name: 'Main office', above: company, level: 2 }];
}

/** Difficult names, to test that every list can show them. */
export const awkwardNames = [
  '<img src=x onerror=alert(1)>',
  'Łódź & “Sons”',
  '{0} %s',
  'Reconstruction-of-the-Old-Harbormaster’s-House-and-Its-Outbuildings',
];
const below = ['Section', 'Aisle', 'Rack', 'Shelf', 'Row', 'Bin', 'Slot'];
const number = (at: number) => `${at + 1}`.padStart(3, '0');

/**
 * The units of a large company, about two thousand. There are more branches than fit on a page,
 * many departments in the first one, and up to eleven levels.
 */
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

/** Returns the unit for a person who works in this department. */
export type UnitFinder = (department: string, at: number, isInOtherShop?: boolean) => Unit;

/** In large companies, employees are spread over the first 60 branches. */
export function unitFinder(units: readonly Unit[]): UnitFinder {
  const branches = units.filter(({ level }) => level === 2);
  const departments = new Map(units.map((unit) => [`${unit.above?.id} ${unit.name}`, unit]));
  return (department, at, isInOtherShop) => {
    const branch = branches.length > 2 ? branches[at % 60]! : branches[isInOtherShop ? 1 : 0]!;
    return departments.get(`${branch.id} ${department}`) ?? branch;
  };
}

/** Companies with job costing or labor distribution have many units. */
export function createUnits({
  name,
  products,
  isNew,
}: {
  name: string;
  products: readonly string[];
  isNew?: true;
}): Unit[] {
  if (isNew) return one(name);
  if (products.includes('JOB_COSTING')) return large(name, 'Crew');
  return products.includes('LABOR_DISTRIBUTION') ? large(name, 'Branch') : small(name);
}
