import type { WorkingCompany } from '@vandrel/company/identity';
import type { PartToSave } from '@vandrel/company/multi-part-save';
import { changedMeanwhileError, KnownRecord } from '@vandrel/framework/known-record';
import { measured } from '@vandrel/framework/measured';
import type { PaySchedule } from '@vandrel/payroll/pay-schedule';
import { isEqual } from 'es-toolkit';
import { setupMultiPartSave } from '../steps/storing/setup-multi-part-save';
import { type StoredSchedule, scheduleService } from './schedule-service';
import type { Key } from './texts/en';

type Company = Pick<WorkingCompany, 'caid' | 'cltAcctNbr'>;
type Part = PartToSave<Key>;

export interface CompanySchedules {
  schedules: StoredSchedule[];
  /** Without them payroll makes no appointments out of a schedule. */
  hasAppointmentRules: boolean;
}

const placeOf = ({ caid, cltAcctNbr: cltacctnbrs }: Company) => ({ caid, cltacctnbrs });

export async function schedulesOf(company: Company): Promise<CompanySchedules> {
  const [schedules, [rules]] = await Promise.all([
    scheduleService.schedules(placeOf(company)),
    // Whoever can't tell makes sure of them.
    scheduleService.appointmentRules(placeOf(company)).catch(() => []),
  ]);
  return { schedules, hasAppointmentRules: rules?.appointmentRuleId !== undefined };
}

export const previewOf = (company: Company, schedule: PaySchedule) => scheduleService.preview(placeOf(company), schedule);

/**
 * A schedule that somebody enters or changes: how often, when, and the rules by which payroll makes appointments of it, each a record of
 * its own. Whatever gets lost, there is one of each.
 */
export class ScheduleEditor {
  private hasAppointmentRules = false;
  private sent: PaySchedule | undefined = undefined;
  /** Nobody here has seen what is stored. */
  private isOthers = false;
  private readonly known: KnownRecord<PaySchedule | undefined>;
  private readonly parts = setupMultiPartSave(() => this.now());

  constructor(
    private readonly company: Company,
    /** Left out for a new one. */
    private stored?: StoredSchedule,
    /** Those that stay as they are. */
    private readonly others: readonly StoredSchedule[] = [],
  ) {
    this.known = new KnownRecord<PaySchedule | undefined>(stored);
  }

  /** To be asked before each save: somebody may have entered or changed it meanwhile, in another window. */
  async now(): Promise<StoredSchedule | undefined> {
    const { schedules, hasAppointmentRules } = await schedulesOf(this.company);
    this.hasAppointmentRules = hasAppointmentRules;
    this.stored = schedules.find((one) => this.isIt(one));
    this.isOthers = !this.known.possible.some((one) => isSame(one, this.stored));
    this.known.latest = this.stored;
    return this.stored;
  }
  private isIt(one: StoredSchedule): boolean {
    if (this.stored) return one.scheduleId === this.stored.scheduleId;
    if (this.others.length === 0) return true;
    return !this.others.some(({ scheduleId }) => scheduleId === one.scheduleId) && isSame(one, this.sent);
  }

  async save(schedule: PaySchedule): Promise<void> {
    // Its dates belong together: those of two people would make a schedule that neither has seen.
    if (this.isOthers && !isSame(this.stored, schedule)) throw changedMeanwhileError();
    this.sent = schedule;
    await this.known.send(schedule, () =>
      measured('CO_Save Payroll Schedule and Frequency', { category: 'CsoPayrollApp', tags: ['view', 'save', 'paySchedule'] }, () =>
        this.parts.store([this.howOften(schedule), this.dates(schedule), this.rules()]),
      ),
    );
  }

  private howOften({ frequency }: PaySchedule): Part {
    return {
      text: 'setup.schedule.part.frequency',
      isStored: () => this.known.possible.every((one) => one?.frequency === frequency),
      store: () => scheduleService.saveFrequency({ ...placeOf(this.company), frequency }),
    };
  }
  private dates(schedule: PaySchedule): Part {
    return {
      text: 'setup.schedule.part.dates',
      isStored: () => isSame(this.stored, schedule),
      store: async () => {
        const place = placeOf(this.company);
        const scheduleId = await (this.stored
          ? scheduleService.changeSchedule({ ...place, payScheduleId: this.stored.scheduleId }, schedule)
          : scheduleService.addSchedule(place, schedule));
        this.stored = { ...schedule, scheduleId };
      },
    };
  }
  private rules(): Part {
    return {
      text: 'setup.schedule.part.rules',
      isStored: () => this.hasAppointmentRules,
      store: async () => {
        await scheduleService.addAppointmentRules(placeOf(this.company), { payScheduleId: this.stored!.scheduleId });
        this.hasAppointmentRules = true;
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
const isSame = (one: PaySchedule | undefined, other: PaySchedule | undefined) => isEqual(one && datesOf(one), other && datesOf(other));
