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
  /** False if payroll lacks the rules by which it creates appointments from a schedule. */
  hasAppointmentRules: boolean;
}

const placeOf = ({ caid, cltAcctNbr: cltacctnbrs }: Company) => ({ caid, cltacctnbrs });

async function appointmentRulesExist(company: Company): Promise<boolean> {
  const [rules] = await scheduleService.appointmentRules(placeOf(company));
  return rules?.appointmentRuleId !== undefined;
}

export async function schedulesOf(company: Company): Promise<CompanySchedules> {
  const [schedules, hasAppointmentRules] = await Promise.all([
    scheduleService.schedules(placeOf(company)),
    // The schedules are useful without the rules. The next save checks again whether they exist.
    appointmentRulesExist(company).catch(() => false),
  ]);
  return { schedules, hasAppointmentRules };
}

export const previewOf = (company: Company, schedule: PaySchedule) =>
  scheduleService.preview(placeOf(company), schedule);

/**
 * Saves a new or changed pay schedule. Its frequency, its dates and the appointment rules are
 * separate records. Even if a response is lost, none of them is created twice.
 */
export class ScheduleEditor {
  private hasAppointmentRules = false;
  private sent: PaySchedule | undefined = undefined;
  /**
   * True if the stored schedule comes from another user or window, and this user hasn't seen it.
   */
  private isOthers = false;
  private readonly known: KnownRecord<PaySchedule | undefined>;
  private readonly parts = setupMultiPartSave(() => this.now());

  constructor(
    private readonly company: Company,
    /** Missing for a new schedule. */
    private stored?: StoredSchedule,
    /** The company's other schedules, which this editor doesn't change. */
    private readonly others: readonly StoredSchedule[] = [],
  ) {
    this.known = new KnownRecord<PaySchedule | undefined>(stored);
  }

  /**
   * Loads the stored schedule. Call it before each save, because it may have been changed in
   * another window.
   */
  async now(): Promise<StoredSchedule | undefined> {
    const [schedules, hasAppointmentRules] = await Promise.all([
      scheduleService.schedules(placeOf(this.company)),
      appointmentRulesExist(this.company),
    ]);
    this.hasAppointmentRules = hasAppointmentRules;
    this.stored = schedules.find((one) => this.isIt(one));
    this.isOthers = !this.known.possible.some((one) => isSame(one, this.stored));
    this.known.latest = this.stored;
    return this.stored;
  }
  private isIt(one: StoredSchedule): boolean {
    if (this.stored) return one.scheduleId === this.stored.scheduleId;
    if (this.others.length === 0) return true;
    return (
      !this.others.some(({ scheduleId }) => scheduleId === one.scheduleId) && isSame(one, this.sent)
    );
  }

  async save(schedule: PaySchedule): Promise<void> {
    // The dates only make sense together, so the changes of two users can't be merged.
    if (this.isOthers && !isSame(this.stored, schedule)) throw changedMeanwhileError();
    this.sent = schedule;
    await this.known.send(schedule, () =>
      measured(
        'CO_Save Payroll Schedule and Frequency',
        { category: 'CsoPayrollApp', tags: ['view', 'save', 'paySchedule'] },
        () => this.parts.store([this.howOften(schedule), this.dates(schedule), this.rules()]),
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
          ? scheduleService.changeSchedule(
              { ...place, payScheduleId: this.stored.scheduleId },
              schedule,
            )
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
        await scheduleService.addAppointmentRules(placeOf(this.company), {
          payScheduleId: this.stored!.scheduleId,
        });
        this.hasAppointmentRules = true;
      },
    };
  }
}

/** A service may leave out members that are false. */
const datesOf = ({ frequency, checkDateAdjustment, scheduleDetails = [] }: PaySchedule) => [
  frequency,
  checkDateAdjustment,
  ...scheduleDetails.map((one) => [
    one.initialStartDate,
    one.initialCalculatedCheckDate,
    Boolean(one.forceEndOfMonthCheckDateRule),
  ]),
];
const isSame = (one: PaySchedule | undefined, other: PaySchedule | undefined) =>
  isEqual(one && datesOf(one), other && datesOf(other));
