import type { WorkingCompany } from '@vandrel/company/identity';
import type { StoredPart } from '@vandrel/company/stored-parts';
import { measured } from '@vandrel/framework/measured';
import type { PaySchedule } from '@vandrel/payroll/pay-schedule';
import { isEqual } from 'es-toolkit';
import { storedParts } from '../steps/storing/parts';
import { type StoredSchedule, scheduleService } from './schedule-service';
import type { Key } from './texts/en';

type Company = Pick<WorkingCompany, 'caid' | 'cltAcctNbr'>;
type Part = StoredPart<Key>;

export interface KeptSchedules {
  schedules: StoredSchedule[];
  /** Without them payroll makes no appointments out of a schedule. */
  hasRules: boolean;
}

const placeOf = ({ caid, cltAcctNbr: cltacctnbrs }: Company) => ({ caid, cltacctnbrs });

export async function schedulesOf(company: Company): Promise<KeptSchedules> {
  const [schedules, [rules]] = await Promise.all([
    scheduleService.schedules(placeOf(company)),
    // Whoever can't tell makes sure of them.
    scheduleService.appointmentRules(placeOf(company)).catch(() => []),
  ]);
  return { schedules, hasRules: rules?.appointmentRuleId !== undefined };
}

export const previewOf = (company: Company, schedule: PaySchedule) => scheduleService.preview(placeOf(company), schedule);

/**
 * A schedule that somebody enters or changes: how often, when, and the rules by which payroll makes appointments of it, each a record of
 * its own. Whatever gets lost, there is one of each.
 */
export class ScheduleEntry {
  private scheduleId: string | undefined;
  private stored: StoredSchedule | undefined;
  private frequency: string | undefined;
  private sent: PaySchedule | undefined = undefined;
  /** Nobody here has seen what is stored. */
  private isOthers = false;
  private readonly parts = storedParts(() => this.read());

  constructor(
    private readonly company: Company,
    private kept: KeptSchedules,
    /** Left out for a new one. */
    former?: StoredSchedule,
    /** Those that stay as they are. */
    private readonly others: readonly StoredSchedule[] = [],
  ) {
    this.scheduleId = former?.scheduleId;
    this.stored = former;
    this.frequency = former?.frequency;
  }

  async now(): Promise<StoredSchedule | undefined> {
    const before = this.stored;
    await this.read();
    const { stored } = this;
    this.isOthers = stored !== undefined && !isSame(stored, before) && !isSame(stored, this.sent);
    // Whoever has changed it has also saved how often.
    if (this.isOthers) this.frequency = stored!.frequency;
    return stored;
  }
  /** Its dates belong together: those of two people would make a schedule that neither has seen. */
  isOverruled(schedule: PaySchedule): boolean {
    return this.isOthers && !isSame(this.stored, schedule);
  }

  async save(schedule: PaySchedule): Promise<void> {
    await measured(
      'CO_Save Payroll Schedule and Frequency',
      { category: 'CsoPayrollApp', tags: ['view', 'save', 'paySchedule'] },
      async () => {
        // Somebody may have entered it meanwhile, in another window.
        if (!this.scheduleId) await this.read();
        await this.parts.store([this.howOften(schedule), this.dates(schedule), this.rules()]);
      },
    );
  }

  private async read() {
    this.kept = await schedulesOf(this.company);
    const found = this.kept.schedules.find((one) => this.isIt(one));
    this.scheduleId = found?.scheduleId;
    this.stored = found;
    this.frequency ??= found?.frequency;
  }
  private isIt(one: StoredSchedule): boolean {
    if (this.scheduleId) return one.scheduleId === this.scheduleId;
    if (this.others.length === 0) return true;
    return !this.others.some(({ scheduleId }) => scheduleId === one.scheduleId) && isSame(one, this.sent);
  }

  private howOften({ frequency }: PaySchedule): Part {
    return {
      text: 'setup.schedule.part.frequency',
      isStored: () => this.frequency === frequency,
      store: async () => {
        // Until it answers, nobody knows which one is stored.
        this.frequency = '';
        await scheduleService.saveFrequency({ ...placeOf(this.company), frequency });
        this.frequency = frequency;
      },
    };
  }
  private dates(schedule: PaySchedule): Part {
    return {
      text: 'setup.schedule.part.dates',
      isStored: () => isSame(this.stored, schedule),
      store: async () => {
        this.sent = schedule;
        const place = placeOf(this.company);
        this.scheduleId = await (this.scheduleId
          ? scheduleService.changeSchedule({ ...place, payScheduleId: this.scheduleId }, schedule)
          : scheduleService.addSchedule(place, schedule));
        this.stored = { ...schedule, scheduleId: this.scheduleId };
      },
    };
  }
  private rules(): Part {
    return {
      text: 'setup.schedule.part.rules',
      isStored: () => this.kept.hasRules,
      store: async () => {
        await scheduleService.addAppointmentRules(placeOf(this.company), { payScheduleId: this.scheduleId! });
        this.kept.hasRules = true;
      },
    };
  }
}

/** A service may leave out what is not so. */
const datesOf = ({ frequency, checkDateAdjustment, scheduleDetails = [] }: PaySchedule) => [
  frequency,
  checkDateAdjustment,
  ...scheduleDetails.map((one) => [one.initialStartDate, one.initialCalculatedCheckDate, Boolean(one.forceEndOfMonthCheckDateRule)]),
];
const isSame = (one: PaySchedule | undefined, other: PaySchedule | undefined) =>
  one !== undefined && other !== undefined && isEqual(datesOf(one), datesOf(other));
