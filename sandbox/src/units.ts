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
function unitsOfSmallCompany(companyName: string): Unit[] {
  const unit = (id: number, name: string, above?: Unit): Unit => ({
    id,
    name,
    above,
    level: (above?.level ?? 0) + 1,
  });
  const company = unit(firstId, companyName);
  const main = unit(110, 'Main Street', company);
  const harbor = unit(120, 'Harbor Market', company);
  return [
    company,
    main,
    unit(111, 'Bakery', main),
    unit(112, 'Deliveries', main),
    unit(113, 'Shop', main),
    unit(114, 'Office', main),
    harbor,
    unit(121, 'Bakery', harbor),
    unit(122, 'Shop', harbor),
  ];
}

/** The units of a new client that hasn't entered any yet. */
function unitsOfNewClient(companyName: string): Unit[] {
  const company = { id: firstId, name: companyName, level: 1 };
  return [company, { id: 110, name: 'Main office', above: company, level: 2 }];
}

/** Difficult names, to test that every list can show them. */
export const awkwardNames = [
  '<img src=x onerror=alert(1)>',
  'Łódź & “Sons”',
  '{0} %s',
  'Reconstruction-of-the-Old-Harbormaster’s-House-and-Its-Outbuildings',
];
const levelsBelowShop = ['Counter', 'Section', 'Aisle', 'Rack', 'Shelf', 'Row', 'Bin', 'Slot'];
const numberText = (index: number) => `${index + 1}`.padStart(3, '0');

/**
 * The units of a large company, about two thousand. There are more branches than fit on a page,
 * many departments in the first one, and up to eleven levels.
 */
function unitsOfLargeCompany(companyName: string, branchName: string): Unit[] {
  const units: Unit[] = [];
  const add = (name: string, above?: Unit): Unit => {
    const unit = { id: firstId + units.length, name, above, level: (above?.level ?? 0) + 1 };
    units.push(unit);
    return unit;
  };
  const company = add(companyName);
  for (let branchIndex = 0; branchIndex < 64; branchIndex += 1) {
    const branch = add(`${branchName} ${numberText(branchIndex)}`, company);
    const shop = add('Shop', branch);
    for (const department of ['Office', 'Deliveries', 'Bakery']) add(department, branch);
    // Each level has three units, and only the first of them has units below it.
    let above = shop;
    for (const name of levelsBelowShop) {
      const first = add(`${name} 1`, above);
      add(`${name} 2`, above);
      add(`${name} 3`, above);
      above = first;
    }
    if (branchIndex === 0)
      for (let index = 0; index < 60; index += 1) add(`Team ${numberText(index)}`, branch);
  }
  for (const name of awkwardNames) add(name, company);
  return units;
}

/** Returns the unit for a person who works in this department. */
export type UnitFinder = (department: string, personIndex: number, isInOtherShop?: boolean) => Unit;

/** In large companies, employees are spread over the first 60 branches. */
export function unitFinder(units: readonly Unit[]): UnitFinder {
  const branches = units.filter(({ level }) => level === 2);
  const departments = new Map(units.map((unit) => [`${unit.above?.id} ${unit.name}`, unit]));
  return (department, personIndex, isInOtherShop) => {
    const indexInSmallCompany = isInOtherShop ? 1 : 0;
    const branch = branches[branches.length > 2 ? personIndex % 60 : indexInSmallCompany]!;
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
  if (isNew) return unitsOfNewClient(name);
  if (products.includes('JOB_COSTING')) return unitsOfLargeCompany(name, 'Crew');
  if (products.includes('LABOR_DISTRIBUTION')) return unitsOfLargeCompany(name, 'Branch');
  return unitsOfSmallCompany(name);
}
