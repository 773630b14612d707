import { sandboxOnly } from '@vandrel/sandbox/area';
import type { Company, World } from '@vandrel/sandbox/world';
import { groupBy, range } from 'es-toolkit';
import { StateGeoAreaType } from '../../src/geo-areas/geo-areas';
import type {
  CompanyJob,
  EntityKey,
  RateType,
  Shift,
  TaxLocal,
  TaxLocalGroup,
  TaxState,
  WorkersCompClassCode,
} from '../../src/records/records';
import { sentDate } from '../days';
import type { Refusal } from '../messages';
import { inDays, longAgo } from '../places/places';

function shiftsOf(company: Company): Shift[] {
  const shift = (
    name: string,
    amount: Shift['differentialAmount'],
    type: Shift['differentialType'] = 'CURRENCY',
  ): Omit<Shift, 'primaryId'> => ({
    name,
    startDate: longAgo,
    differentialType: type,
    differentialAmount: amount,
  });
  const usual = [shift('Day', '0'), shift('Night', '1.50')];
  const isLarge =
    company.products.includes('JOB_COSTING') || company.products.includes('LABOR_DISTRIBUTION');
  const rotations = range(55).map((index) => {
    const name = `Rotation ${`${index + 1}`.padStart(3, '0')}`;
    return index % 2 === 0 ? shift(name, '2.5', 'PERCENTAGE') : shift(name, `${0.25 + index / 20}`);
  });
  const many = [
    shift('Weekend', '10', 'PERCENTAGE'),
    ...rotations,
    { ...shift('Summer evenings', '1.25'), startDate: inDays(company, 60) },
  ];
  const shifts = isLarge ? [...usual, ...many] : usual;
  return shifts.map((one, index) => ({ primaryId: { entityKey: `S${index + 1}` }, ...one }));
}

const classes =
  'Carpentry,Roofing,Masonry,Electrical,Plumbing,Clerical,Retail store,Driving,Bakery,Cleaning'.split(
    ',',
  );
/** The number of class codes by state. States that aren't listed have a single code. */
const classCounts: Readonly<Record<string, number>> = {
  KENTUCKY: 70,
  PENNSYLVANIA: 130,
  COLORADO: 12,
};
/** The last code is the same as the one before it, but has a suffix. */
function classCodesIn(state: string): WorkersCompClassCode[] {
  const count = classCounts[state] ?? 1;
  return range(count).map((index) => {
    const hasSuffix = index > 99 && index === count - 1;
    const className = classes[index % classes.length]!;
    const classNumber = Math.floor(index / classes.length) + 1;
    return {
      classcode: {
        entityId: { entityKey: `C-${state}-${index + 1}` },
        state: { id: state },
        code: `${5400 + index - Number(hasSuffix)}`,
        ...(hasSuffix && { suffix: '01' }),
      },
      ...sandboxOnly({
        description: classNumber === 1 ? className : `${className}, class ${classNumber}`,
      }),
    };
  });
}

type JobOrAssignmentFields = Pick<
  CompanyJob,
  'startDate' | 'endDate' | 'shift' | 'taxStates' | 'taxLocals' | 'workerCompClassCode'
>;
export interface FieldFault<Field extends string> {
  field?: Field;
  refusal: Refusal;
}

/**
 * Finds a record by the key that was sent. Returns null if none was sent, and undefined if the
 * record was deleted meanwhile.
 */
export const findByKey = <T extends { primaryId: EntityKey }>(
  all: readonly T[],
  sentRecord: { primaryId?: EntityKey } | null | undefined,
): T | null | undefined =>
  sentRecord
    ? all.find(({ primaryId }) => primaryId.entityKey === sentRecord.primaryId?.entityKey)
    : null;

const stateOf = (id: string | undefined) => StateGeoAreaType.find((state) => state.id === id);

/** The choices for jobs and labor assignments that affect how pay is charged. */
export class JobOrAssignmentChoices {
  readonly shifts: readonly Shift[];
  readonly classCodes: readonly WorkersCompClassCode[];
  private readonly classCodesByState: Readonly<Record<string, readonly WorkersCompClassCode[]>>;
  readonly rateTypes: readonly RateType[] = [
    { reportCode: '1', name: 'The employee’s pay rate' },
    { reportCode: '2', name: 'Minimum wage' },
  ];

  constructor(
    private readonly company: Company,
    private readonly world: World,
  ) {
    this.shifts = shiftsOf(company);
    this.classCodes = company.states.flatMap(classCodesIn);
    this.classCodesByState = groupBy(this.classCodes, ({ classcode }) => classcode.state.id);
  }

  classCodesOf = (state: string): readonly WorkersCompClassCode[] =>
    this.classCodesByState[state] ?? [];
  /** Returns the abbreviation of a state, such as "OH". */
  codeOf = (state: string): string => stateOf(state)?.abbreviation ?? '';

  /** The states in which payroll withholds taxes for the company. */
  get taxStates(): TaxState[] {
    return this.taxAreas.map(({ state }) => ({ stateType: { id: state } }));
  }
  get taxLocals(): TaxLocalGroup[] {
    return this.taxAreas
      .filter(({ locals }) => locals.length > 0)
      .map(({ state, locals }) => ({
        id: state,
        displayValue: stateOf(state)!.name,
        children: locals.map((name) => ({ id: `${state} ${name}`, displayValue: name })),
      }));
  }
  private get taxAreas() {
    return this.world.book('payroll', this.company).taxAreas;
  }

  /**
   * Returns the sent data with the company's own records in place of the sent choices, and
   * everything that is wrong with it.
   */
  read(sent: JobOrAssignmentFields): {
    fields: JobOrAssignmentFields;
    faults: FieldFault<keyof JobOrAssignmentFields>[];
  } {
    const faults: FieldFault<keyof JobOrAssignmentFields>[] = [];
    /** Returns the company's own record. If there is none any more, this is a fault. */
    const ownRecord = <T>(
      field: keyof JobOrAssignmentFields,
      found: T | null | undefined,
      name: string | undefined,
    ): T | null => {
      if (found === undefined)
        faults.push({ field, refusal: { id: 'GONE201', args: [name ?? ''] } });
      return found ?? null;
    };
    const { shift, taxStates: state, workerCompClassCode: classCode } = sent;
    const foundState = state
      ? this.taxStates.find(({ stateType }) => stateType.id === state.stateType?.id)
      : null;
    const locals = this.taxLocals.flatMap(({ children }) => children);
    const classCodeKey = classCode?.classcode?.entityId?.entityKey;
    const foundClassCode = classCode
      ? this.classCodes.find(({ classcode }) => classcode.entityId.entityKey === classCodeKey)
      : null;
    const fields = {
      ...dates(sent),
      shift: ownRecord('shift', findByKey(this.shifts, shift), shift?.name),
      taxStates: ownRecord('taxStates', foundState, stateOf(state?.stateType?.id)?.name),
      taxLocals: (sent.taxLocals ?? []).flatMap(({ id, displayValue }): TaxLocal[] => {
        const found = locals.find((local) => local.id === id);
        const local = ownRecord('taxLocals', found, displayValue);
        return local ? [local] : [];
      }),
      workerCompClassCode: ownRecord(
        'workerCompClassCode',
        foundClassCode,
        classCode?.classcode?.code,
      ),
    };
    const { startDate, endDate } = fields;
    if (startDate && endDate && endDate.day < startDate.day)
      faults.push({ field: 'endDate', refusal: { id: 'DAY204' } });
    const { name: shiftName = '', startDate: shiftStart } = fields.shift ?? {};
    if (shiftStart && startDate && startDate.day < shiftStart.day)
      faults.push({
        field: 'startDate',
        refusal: { id: 'SHIFT205', args: [shiftName, shiftStart] },
      });
    return { fields, faults };
  }
}

function dates(sent: JobOrAssignmentFields): Pick<JobOrAssignmentFields, 'startDate' | 'endDate'> {
  const startDate = sentDate(sent.startDate);
  const endDate = sentDate(sent.endDate);
  return { ...(startDate && { startDate }), ...(endDate && { endDate }) };
}

const earliestDay = '0000';
const latestDay = '9999';
/** Returns whether both are valid on at least one common day. */
export const overlap = (one: JobOrAssignmentFields, other: JobOrAssignmentFields) =>
  (one.startDate?.day ?? earliestDay) <= (other.endDate?.day ?? latestDay) &&
  (other.startDate?.day ?? earliestDay) <= (one.endDate?.day ?? latestDay);

/**
 * Returns a key of everything that decides how pay is charged. Records with the same key charge in
 * the same way.
 */
export const shiftAndTaxKeyOf = ({
  shift,
  taxStates,
  taxLocals = [],
  workerCompClassCode,
}: JobOrAssignmentFields): string =>
  [
    shift?.primaryId.entityKey,
    taxStates?.stateType.id,
    ...taxLocals.map(({ id }) => id).toSorted(),
    workerCompClassCode?.classcode.entityId.entityKey,
  ].join('|');
