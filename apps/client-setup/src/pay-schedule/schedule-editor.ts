import type { WorkingCompany } from '@vandrel/company/identity';
import type { PartToSave } from '@vandrel/company/multi-part-save';
import { isRefusal } from '@vandrel/framework/errors';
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
  /** False if payroll lacks the rules by which it creates appointments from a schedule. */
  hasAppointmentRules: boolean;
}

const idsOf = ({ caid, cltAcctNbr }: Company) => ({ caid, cltacctnbrs: cltAcctNbr });

async function appointmentRulesExist(company: Company): Promise<boolean> {
  const found = await scheduleService.appointmentRules(idsOf(company)).catch((error) => {
    // Some services refuse this request until the company has rules.
    if (isRefusal(error)) return [];
    throw error;
  });
  return found[0]?.appointmentRuleId !== undefined;
}

export async function loadCompanySchedules(company: Company): Promise<CompanySchedules> {
  const [schedules, hasAppointmentRules] = await Promise.all([
    scheduleService.schedules(idsOf(company)),
    // The schedules are useful without the rules. The next save checks again whether they exist.
    appointmentRulesExist(company).catch(() => false),
  ]);
  return { schedules, hasAppointmentRules };
}

export const loadPayPeriods = (company: Company, schedule: PaySchedule) =>
  scheduleService.preview(idsOf(company), schedule);

/**
 * Saves a new or changed pay schedule. Its frequency, its dates and the appointment rules are
 * separate records. Even if a response is lost, none of them is created twice.
 */
export class ScheduleEditor {
  private hasAppointmentRules = false;
  private sentSchedule: PaySchedule | undefined = undefined;
  /** True if the schedule was changed in another window, and this user hasn't seen it. */
  private isChangedElsewhere = false;
  private readonly knownSchedule: KnownRecord<PaySchedule | undefined>;
  private readonly parts = setupMultiPartSave(() => this.read());

  constructor(
    private readonly company: Company,
    /** Missing for a new schedule. */
    private storedSchedule?: StoredSchedule,
    /** The company's other schedules, which this editor doesn't change. */
    private readonly others: readonly StoredSchedule[] = [],
  ) {
    this.knownSchedule = new KnownRecord<PaySchedule | undefined>(storedSchedule);
  }

  /**
   * Loads the stored schedule. Call it before each save, because it may have been changed in
   * another window.
   */
  async read(): Promise<StoredSchedule | undefined> {
    const [schedules, hasAppointmentRules] = await Promise.all([
      scheduleService.schedules(idsOf(this.company)),
      appointmentRulesExist(this.company),
    ]);
    this.hasAppointmentRules = hasAppointmentRules;
    this.storedSchedule = schedules.find((schedule) => this.isEdited(schedule));
    this.isChangedElsewhere = !this.knownSchedule.possible.some((known) =>
      isSame(known, this.storedSchedule),
    );
    this.knownSchedule.latest = this.storedSchedule;
    return this.storedSchedule;
  }
  /** Returns whether this is the schedule that the user edits, and not one of the others. */
  private isEdited(schedule: StoredSchedule): boolean {
    if (this.storedSchedule) return schedule.scheduleId === this.storedSchedule.scheduleId;
    if (this.others.length === 0) return true;
    const isOther = this.others.some(({ scheduleId }) => scheduleId === schedule.scheduleId);
    return !isOther && isSame(schedule, this.sentSchedule);
  }

  async save(schedule: PaySchedule): Promise<void> {
    // The dates only make sense together, so the changes of two users can't be merged.
    if (this.isChangedElsewhere && !isSame(this.storedSchedule, schedule))
      throw changedMeanwhileError();
    this.sentSchedule = schedule;
    await this.knownSchedule.send(schedule, () =>
      measured(
        'CO_Save Payroll Schedule and Frequency',
        { category: 'CsoPayrollApp', tags: ['view', 'save', 'paySchedule'] },
        () =>
          this.parts.store([
            this.frequencyPart(schedule),
            this.datesPart(schedule),
            this.rulesPart(),
          ]),
      ),
    );
  }

  private frequencyPart({ frequency }: PaySchedule): Part {
    return {
      text: 'setup.schedule.part.frequency',
      isStored: () => this.knownSchedule.possible.every((known) => known?.frequency === frequency),
      store: () => scheduleService.saveFrequency({ ...idsOf(this.company), frequency }),
    };
  }
  private datesPart(schedule: PaySchedule): Part {
    return {
      text: 'setup.schedule.part.dates',
      isStored: () => isSame(this.storedSchedule, schedule),
      store: async () => {
        const ids = idsOf(this.company);
        const payScheduleId = this.storedSchedule?.scheduleId;
        const scheduleId = payScheduleId
          ? await scheduleService.changeSchedule({ ...ids, payScheduleId }, schedule)
          : await scheduleService.addSchedule(ids, schedule);
        this.storedSchedule = { ...schedule, scheduleId };
      },
    };
  }
  private rulesPart(): Part {
    return {
      text: 'setup.schedule.part.rules',
      isStored: () => this.hasAppointmentRules,
      store: async () => {
        await scheduleService.addAppointmentRules(idsOf(this.company), {
          payScheduleId: this.storedSchedule!.scheduleId,
        });
        this.hasAppointmentRules = true;
      },
    };
  }
}

/** The values to compare. The service may leave out members that are false. */
const comparable = ({ frequency, checkDateAdjustment, scheduleDetails = [] }: PaySchedule) => [
  frequency,
  checkDateAdjustment,
  ...scheduleDetails.map((cycle) => [
    cycle.initialStartDate,
    cycle.initialCalculatedCheckDate,
    Boolean(cycle.forceEndOfMonthCheckDateRule),
  ]),
];
const isSame = (one: PaySchedule | undefined, other: PaySchedule | undefined) =>
  isEqual(one && comparable(one), other && comparable(other));
