import { addDays } from '@vandrel/core/day';
import { CalendarDate } from '@vandrel/framework/calendar-date';
import { peopleAndStartersOf } from '@vandrel/sandbox/companies';
import { pathTo, type Unit } from '@vandrel/sandbox/units';
import type { Company } from '@vandrel/sandbox/world';
import { countBy, groupBy, omitBy } from 'es-toolkit';
import {
  customPayRateId,
  type OrganizationDetail,
  type OrganizationSummary,
  type OrganizationUnit,
} from '../../src/organizations/organizations';
import type { JobOrAssignmentChoices } from '../charges/charges';
import { dayIn } from '../days';
import type { Refusal } from '../messages';
import { keyOf, longAgo, type Places } from '../places/places';

const levels = 'Shop,Department,Counter,Section,Aisle,Rack,Shelf,Row,Bin,Slot'.split(',');
/** The first id of an added unit. It is higher than all ids that exist from the start. */
const firstAddedId = 10_001;

/** The details of a unit that only the settings show. */
type UnitDetails = Pick<
  OrganizationDetail,
  'displayName' | 'number' | 'payRateId' | 'customPayRateAmount'
>;
type UnitData = Pick<Unit, 'name' | 'above' | 'firstDay' | 'lastDay'> & UnitDetails;

export interface SummaryOptions {
  /** Adds the number of employees to each unit. */
  withCounts: boolean;
  /** Includes units that have ended. */
  withEnded?: boolean;
}

/**
 * Manages the units of a company. They have start and end dates, and all sample services read them
 * from `company.units`.
 */
export class Organizations {
  private readonly detailsById = new Map<number, UnitDetails>();
  private readonly lowestLevel: number;

  constructor(
    private readonly company: Company,
    private readonly places: Places,
    private readonly jobOrAssignmentChoices: JobOrAssignmentChoices,
  ) {
    this.lowestLevel = Math.max(...company.units.map(({ level }) => level));
    // Companies with many units identify them by numbers.
    if (!company.products.includes('LABOR_DISTRIBUTION')) return;
    for (const { id, above } of company.units)
      if (above) this.detailsById.set(id, { number: `${id}` });
  }

  private readonly detailsOf = ({ id }: Unit): UnitDetails => this.detailsById.get(id) ?? {};

  /** Returns the units as a tree. */
  summary({ withCounts, withEnded = true }: SummaryOptions): OrganizationSummary {
    const { products, today } = this.company;
    const units = this.company.units.filter(({ lastDay = today }) => withEnded || lastDay >= today);
    const counts = countBy(peopleAndStartersOf(this.company), ({ unit }) => unit.id);
    const unitsByParent = groupBy(units, ({ above }) => above?.id ?? 0);
    const unitRecord = (unit: Unit): OrganizationUnit => {
      const { number, ...details } = this.detailsOf(unit);
      return {
        primaryId: keyOf(unit),
        level: unit.level - 1,
        name: unit.name,
        startDate: unit.firstDay ? CalendarDate.of(unit.firstDay) : longAgo,
        ...(unit.lastDay && { endDate: CalendarDate.of(unit.lastDay) }),
        referenceNumber: number,
        ...details,
        ...(unit.above && { parent: keyOf(unit.above), type: levels[unit.level - 2] }),
        ...(withCounts && { workerCount: counts[unit.id] ?? 0 }),
        children: (unitsByParent[unit.id] ?? []).map(unitRecord),
      };
    };
    return {
      summary: unitRecord(units[0]!),
      types: levels
        .slice(0, this.lowestLevel - 1)
        .map((name, index) => ({ level: index + 1, name })),
      hasOrgs: units.length > 1,
      hasSimpleLabor: products.includes('LABOR_DISTRIBUTION'),
    };
  }
  detailOf(unit: Unit): OrganizationDetail {
    return {
      primaryId: keyOf(unit),
      ...(unit.above && { parent: keyOf(unit.above), type: levels[unit.level - 2] }),
      name: unit.name,
      startDate: unit.firstDay ? CalendarDate.of(unit.firstDay) : longAgo,
      ...(unit.lastDay && { endDate: CalendarDate.of(unit.lastDay) }),
      ...this.detailsOf(unit),
    };
  }

  add(sent: OrganizationDetail): Unit | Refusal {
    const data = this.dataIn(sent);
    if ('id' in data) return data;
    const { above, name } = data;
    const refusal = this.refusalOf(data);
    if (refusal) return refusal;
    const lastId = Math.max(...this.company.units.map((unit) => unit.id));
    const id = Math.max(firstAddedId, lastId + 1);
    const added: Unit = { id, name, above, level: above!.level + 1 };
    this.company.units = [...this.company.units, added];
    this.update(added, { ...data, firstDay: data.firstDay ?? this.company.today });
    return added;
  }

  save(unit: Unit, sent: OrganizationDetail): Unit | Refusal {
    const data = this.dataIn({ ...sent, parent: sent.parent ?? keyOf(unit.above!) });
    if ('id' in data) return data;
    const refusal = this.refusalOf(data, unit);
    if (refusal) return refusal;
    this.update(unit, data);
    return unit;
  }

  /**
   * Ends a unit yesterday. If it hasn't started before today and never had employees, it is
   * deleted.
   */
  remove(unit: Unit): void {
    const { today, everybody, units } = this.company;
    const hasHadEmployees = everybody.some((person) => person.unit === unit);
    if (unit.firstDay && unit.firstDay >= today && !hasHadEmployees)
      this.company.units = units.filter((one) => one !== unit);
    else this.update(unit, { ...unit, ...this.detailsOf(unit), lastDay: addDays(today, -1) });
  }

  private dataIn({
    name,
    number,
    displayName,
    parent,
    payRateId,
    customPayRateAmount,
    startDate,
    endDate,
  }: OrganizationDetail): UnitData | Refusal {
    const above = parent ? this.places.unitByKey(parent.entityKey) : this.company.units[0];
    if (!above) return { id: 'GONE202', field: 'parent' };
    const firstDay = dayIn(startDate);
    const lastDay = dayIn(endDate);
    return withoutUndefined({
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
    { name, above, firstDay, lastDay, payRateId, customPayRateAmount }: UnitData,
    unit?: Unit,
  ): Refusal | undefined {
    const parent = above!;
    const isBelow = (one: Unit) => unit !== undefined && pathTo(one).includes(unit);
    const levelsBelow = unit
      ? Math.max(...this.company.units.filter(isBelow).map(({ level }) => level)) - unit.level
      : 0;
    const rateIds = [
      customPayRateId,
      ...this.jobOrAssignmentChoices.rateTypes.map(({ reportCode }) => reportCode),
    ];
    const isKnownRate = rateIds.includes(payRateId ?? customPayRateId);
    const checks: [isWrong: unknown, refusal: Refusal][] = [
      [!name, { id: 'UNIT234', field: 'name' }],
      [
        isBelow(parent) || parent.level + 1 + levelsBelow > this.lowestLevel,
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

  private update(
    unit: Unit,
    {
      name,
      above,
      firstDay,
      lastDay,
      number,
      displayName,
      payRateId,
      customPayRateAmount,
    }: UnitData,
  ) {
    Object.assign(unit, { name, above, firstDay, lastDay });
    for (const one of this.company.units) one.level = pathTo(one).length;
    const details = { number, displayName, payRateId, customPayRateAmount };
    this.detailsById.set(unit.id, withoutUndefined(details));
    this.company.units = [...this.company.units];
  }
}

const withoutUndefined = <T extends object>(record: T): T =>
  omitBy(record, (value) => value === undefined) as T;
