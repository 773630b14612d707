import { addDays } from '@vandrel/core/day';
import { CalendarDate } from '@vandrel/framework/calendar-date';
import { peopleAndStartersOf } from '@vandrel/sandbox/companies';
import { type Unit as Part, pathTo } from '@vandrel/sandbox/units';
import type { Company } from '@vandrel/sandbox/world';
import { countBy, groupBy, omitBy } from 'es-toolkit';
import {
  customPayRateId,
  type OrganizationDetail,
  type OrganizationSummary,
  type OrganizationUnit,
} from '../../src/organizations/organizations';
import type { ChargeDetails } from '../charges/charges';
import { dayIn } from '../days';
import type { Refusal } from '../messages';
import { keyOf, longAgo, type Places } from '../places/places';

const levels = 'Shop,Department,Counter,Section,Aisle,Rack,Shelf,Row,Bin,Slot'.split(',');
/** The first id of an added unit. It is higher than all ids that exist from the start. */
const firstAdded = 10_001;

/** The details of a unit that only the settings show. */
type Facts = Pick<
  OrganizationDetail,
  'displayName' | 'number' | 'payRateId' | 'customPayRateAmount'
>;
type Wished = Pick<Part, 'name' | 'above' | 'firstDay' | 'lastDay'> & Facts;

/**
 * Manages the units of a company. They have start and end dates, and all sample services read them
 * from `company.units`.
 */
export class Organizations {
  private readonly facts = new Map<number, Facts>();
  private readonly deepest: number;

  constructor(
    private readonly company: Company,
    private readonly places: Places,
    private readonly charges: ChargeDetails,
  ) {
    this.deepest = Math.max(...company.units.map(({ level }) => level));
    // Companies with many units identify them by numbers.
    if (company.products.includes('LABOR_DISTRIBUTION'))
      for (const { id, above } of company.units) if (above) this.facts.set(id, { number: `${id}` });
  }

  private readonly factsOf = ({ id }: Part): Facts => this.facts.get(id) ?? {};

  /** Returns the units as a tree. With `isWhole`, it includes those that have ended. */
  summary(withCounts: boolean, isWhole = true): OrganizationSummary {
    const { products } = this.company;
    const on = this.company.today;
    const units = isWhole
      ? this.company.units
      : this.company.units.filter(({ lastDay = on }) => lastDay >= on);
    const counts = countBy(peopleAndStartersOf(this.company), ({ unit }) => unit.id);
    const below = groupBy(units, (part) => part.above?.id ?? 0);
    const unitOf = (part: Part): OrganizationUnit => {
      const { number, ...facts } = this.factsOf(part);
      return {
        primaryId: keyOf(part),
        level: part.level - 1,
        name: part.name,
        startDate: part.firstDay ? CalendarDate.of(part.firstDay) : longAgo,
        ...(part.lastDay && { endDate: CalendarDate.of(part.lastDay) }),
        referenceNumber: number,
        ...facts,
        ...(part.above && { parent: keyOf(part.above), type: levels[part.level - 2] }),
        ...(withCounts && { workerCount: counts[part.id] ?? 0 }),
        children: (below[part.id] ?? []).map(unitOf),
      };
    };
    return {
      summary: unitOf(units[0]!),
      types: levels.slice(0, this.deepest - 1).map((name, index) => ({ level: index + 1, name })),
      hasOrgs: units.length > 1,
      hasSimpleLabor: products.includes('LABOR_DISTRIBUTION'),
    };
  }
  detailOf(part: Part): OrganizationDetail {
    return {
      primaryId: keyOf(part),
      ...(part.above && { parent: keyOf(part.above), type: levels[part.level - 2] }),
      name: part.name,
      startDate: part.firstDay ? CalendarDate.of(part.firstDay) : longAgo,
      ...(part.lastDay && { endDate: CalendarDate.of(part.lastDay) }),
      ...this.factsOf(part),
    };
  }

  add(sent: OrganizationDetail): Part | Refusal {
    const wished = this.read(sent);
    if ('id' in wished) return wished;
    const { above, name } = wished;
    const refusal = this.refusalOf(wished);
    if (refusal) return refusal;
    const id = Math.max(firstAdded - 1, ...this.company.units.map((one) => one.id)) + 1;
    const added: Part = { id, name, above, level: above!.level + 1 };
    this.company.units = [...this.company.units, added];
    this.write(added, { ...wished, firstDay: wished.firstDay ?? this.company.today });
    return added;
  }

  save(part: Part, sent: OrganizationDetail): Part | Refusal {
    const wished = this.read({ ...sent, parent: sent.parent ?? keyOf(part.above!) });
    if ('id' in wished) return wished;
    const refusal = this.refusalOf(wished, part);
    if (refusal) return refusal;
    this.write(part, wished);
    return part;
  }

  /**
   * Ends a unit yesterday. If it hasn't started before today and never had employees, it is
   * deleted.
   */
  remove(part: Part): void {
    const on = this.company.today;
    const hasHadSomebody = this.company.everybody.some(({ unit }) => unit === part);
    if (part.firstDay && part.firstDay >= on && !hasHadSomebody)
      this.company.units = this.company.units.filter((one) => one !== part);
    else this.write(part, { ...part, ...this.factsOf(part), lastDay: addDays(on, -1) });
  }

  private read({
    name,
    number,
    displayName,
    parent,
    payRateId,
    customPayRateAmount,
    startDate,
    endDate,
  }: OrganizationDetail): Wished | Refusal {
    const above = parent ? this.places.unitByKey(parent.entityKey) : this.company.units[0];
    if (!above) return { id: 'GONE202', field: 'parent' };
    const firstDay = dayIn(startDate);
    const lastDay = dayIn(endDate);
    return written({
      name: `${name ?? ''}`.trim(),
      above,
      number: number?.trim() || undefined,
      displayName: displayName?.trim() || undefined,
      payRateId,
      customPayRateAmount: payRateId === customPayRateId ? customPayRateAmount : undefined,
      firstDay: firstDay === longAgo.day ? undefined : firstDay,
      lastDay: lastDay?.startsWith('9999') ? undefined : lastDay,
    });
  }

  private refusalOf(
    { name, above, firstDay, lastDay, payRateId, customPayRateAmount }: Wished,
    part?: Part,
  ): Refusal | undefined {
    const parent = above!;
    const isBelow = (one: Part) => part !== undefined && pathTo(one).includes(part);
    const height = part
      ? Math.max(...this.company.units.filter(isBelow).map(({ level }) => level)) - part.level
      : 0;
    const isKnownRate = [
      customPayRateId,
      ...this.charges.rateTypes.map(({ reportCode }) => reportCode),
    ].includes(payRateId ?? customPayRateId);
    const checks: [isWrong: unknown, refusal: Refusal][] = [
      [!name, { id: 'UNIT234', field: 'name' }],
      [
        isBelow(parent) || parent.level + 1 + height > this.deepest,
        { id: 'UNIT236', args: [parent.name], field: 'parent' },
      ],
      [firstDay && lastDay && lastDay < firstDay, { id: 'DAY204', field: 'endDate' }],
      [
        parent.firstDay && (firstDay ?? '') < parent.firstDay,
        {
          id: 'LABOR213',
          args: [parent.name, CalendarDate.of(parent.firstDay ?? longAgo.day)],
          field: 'startDate',
        },
      ],
      [
        parent.lastDay && (lastDay ?? '9999') > parent.lastDay,
        { id: 'UNIT240', args: [parent.name], field: 'endDate' },
      ],
      [!isKnownRate, { id: 'GONE201', args: [`${payRateId}`], field: 'payRateId' }],
      [
        payRateId === customPayRateId && !(Number(customPayRateAmount) > 0),
        { id: 'LABOR214', args: [`${customPayRateAmount ?? ''}`], field: 'customPayRateAmount' },
      ],
    ];
    return checks.find(([isWrong]) => isWrong)?.[1];
  }

  private write(
    part: Part,
    { name, above, firstDay, lastDay, number, displayName, payRateId, customPayRateAmount }: Wished,
  ) {
    Object.assign(part, { name, above, firstDay, lastDay });
    for (const one of this.company.units) one.level = pathTo(one).length;
    this.facts.set(part.id, written({ number, displayName, payRateId, customPayRateAmount }));
    this.company.units = [...this.company.units];
  }
}

/** Removes undefined members. */
const written = <T extends object>(record: T): T =>
  omitBy(record, (value) => value === undefined) as T;
