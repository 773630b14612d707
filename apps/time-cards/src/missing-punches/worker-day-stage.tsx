import './missing-punches.css';
import type { Day } from '@vandrel/core/day';
import { standardFormatName } from '@vandrel/core/person-name';
import { useController } from '@vandrel/framework/controller';
import { DrawerBase } from '@vandrel/framework/drawer-base';
import { EditForm } from '@vandrel/framework/edit-form';
import { isRefusal, objection } from '@vandrel/framework/errors';
import { FormManager } from '@vandrel/framework/forms';
import { IdempotentSave } from '@vandrel/framework/idempotent-save';
import { inject } from '@vandrel/framework/injector';
import { QelButton } from '@vandrel/framework/kit/button';
import { useDates } from '@vandrel/framework/kit/dates';
import { DrawerFrame } from '@vandrel/framework/kit/drawer-frame';
import { EditFields } from '@vandrel/framework/kit/edit-fields';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { QelField } from '@vandrel/framework/kit/field';
import { QelIcon } from '@vandrel/framework/kit/icon';
import { QelLoad } from '@vandrel/framework/kit/load';
import { QelUnifiedHeader } from '@vandrel/framework/kit/unified-header';
import { Load } from '@vandrel/framework/load';
import { useText } from '@vandrel/framework/locale';
import { observed } from '@vandrel/framework/observed';
import { type Place, usePlace } from '@vandrel/framework/place';
import { userInfo } from '@vandrel/framework/user';
import { withLazyloadBoundary } from '@vandrel/quon/view/lazyload-boundary';
import { timeAccount, undefinedIfMissing } from '@vandrel/time/account';
import { displayTime, timeOfDay } from '@vandrel/time/clock';
import type { PunchType } from '@vandrel/time/codes';
import { missingPunches } from '@vandrel/time/insights';
import {
  type MissingPunchDay,
  MissingPunchInsightService,
  readMissingPunchDay,
} from '@vandrel/time/missing-punches';
import { sendNotice } from '@vandrel/time/notices';
import type { TimePerson, TimePreference, UserId } from '@vandrel/time/records';
import { TimeField } from '@vandrel/time/time-field';
import { longestNote } from '@vandrel/time/timesheets';
import { memoize } from 'es-toolkit';
import { observable, runInAction } from 'mobx';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { type PunchTextKey, punchName } from '../details/punch-names';
import type { Key as CardKey } from '../details/texts/en';
import type { Key } from './texts/en';
import {
  buildShiftSummary,
  canSave,
  employeePunchesRequest,
  forgettable,
  hasArrived,
  initialMissingPunchEntries,
  isComplete,
  type MissingPunchEntry,
  managerPunchesRequest,
  previousPunchTime,
  type ShiftSummaryEntry,
  stillMissing,
  timeOf,
  withTime,
} from './worker-day';

const idPrefix = 'vandrel.app.time.missingPunches';

export interface WorkerDayDrawerContext {
  /** Defaults to the user. */
  worker?: TimePerson;
  /** Loads the employees, if the user can choose one after another. */
  workers?(): PromiseLike<readonly TimePerson[]>;
  /** The day that opens first. */
  day?: Day;
  /**
   * The last locked day. Its payroll may have already run, so punches that are added up to this day
   * may have to be paid in the next payroll.
   */
  lockedThru?: Day;
  /** Opens the whole time card. By default, it is the card below the drawer. */
  onEditCard?(day: Day | undefined, worker?: TimePerson): unknown;
  onSaved?(): unknown;
}

/** The days on which an employee has missing punches. One day is open at a time. */
class WorkerDays {
  readonly drawer = new DrawerBase<WorkerDayDrawerContext>({ askToLeave: () => this.mayLeave() });
  readonly days = new Load(() => this.load());
  readonly workers = new Load(async () => this.context.workers!());
  /** The employee that the user has chosen, if there are several. */
  chosen: TimePerson | undefined = undefined;
  /** Employees whose days are all saved. */
  readonly resolved = observable.set<UserId>();
  open: string | undefined = undefined;
  readonly saved = observable.set<string>();
  /** True if managers still have to review what was sent. */
  isPending = false;
  private form: string | undefined = undefined;
  private readonly record = memoize((day: MissingPunchDay) => this.punchesOf(day), {
    getCacheKey: ({ insightId }) => insightId,
  });

  constructor(
    private readonly company: Place['company'],
    /** The context, if a page hosts this component. A drawer gets its context when it opens. */
    private readonly given?: WorkerDayDrawerContext,
  ) {
    observed(this);
  }

  connect({ id }: Place) {
    const init = () => void (this.context.workers ? this.workers.run() : this.days.run());
    if (this.given) init();
    else void this.drawer.register(this, { id, init });
    return [this.days.end, this.workers.end];
  }

  get context(): WorkerDayDrawerContext {
    return this.given ?? this.drawer.context ?? {};
  }
  get worker(): TimePerson | undefined {
    return this.chosen ?? this.context.worker;
  }
  private get isOwn(): boolean {
    return !this.context.worker && !this.context.workers;
  }
  /** A page has no time card below it. */
  get leadsToCard(): boolean {
    return !this.given || this.given.onEditCard !== undefined;
  }

  /** Without an employee, returns to the list. */
  async choose(worker?: TimePerson) {
    try {
      await this.mayLeave();
    } catch {
      return;
    }
    runInAction(() => {
      this.chosen = worker;
      this.open = undefined;
      this.form = undefined;
    });
    if (worker) void this.days.run();
  }

  async toggle(insightId: string) {
    try {
      await this.mayLeave();
    } catch {
      return;
    }
    runInAction(() => {
      this.open = this.open === insightId ? undefined : insightId;
      this.form = undefined;
    });
  }

  readonly load = async () => {
    const account = timeAccount(this.company);
    const { worker } = this;
    const { day, workers, onEditCard } = this.context;
    const ofWorker = async ({ UserID: userId }: TimePerson) => {
      const asked = MissingPunchInsightService.ofWorker({ caid: account.ssoCaid, userId });
      // Not every company uses this service. Without it, only the time card can be corrected.
      return workers ? ((await asked.catch(undefinedIfMissing)) ?? []) : asked;
    };
    const found = await (worker ? ofWorker(worker) : missingPunches(account.ssoCaid));
    const [preference, days] = await Promise.all([
      account.preference(),
      Promise.all(found.map(({ insightId }) => this.read(insightId))).catch((error) => {
        if (!onEditCard) throw error;
        // On the time card, punches can be added without more data about the day.
        void this.editCard(day ?? found[0]!.date);
        return [];
      }),
    ]);
    this.open = (days.find(({ date }) => date === day) ?? days[0])?.insightId;
    return { preference, days };
  };

  edit(day: MissingPunchDay) {
    const edit = new EditForm<{ entries: readonly MissingPunchEntry[] }>({
      start: { entries: initialMissingPunchEntries(day) },
      save: ({ entries }) => this.save(day, entries),
      toast: `${idPrefix}.added`,
    });
    this.form = edit.formId;
    return edit;
  }

  async editCard(day?: Day) {
    const { worker } = this;
    const { onEditCard } = this.context;
    await this.drawer.goBack();
    onEditCard?.(day, worker);
  }

  private async read(insightId: string): Promise<MissingPunchDay> {
    return readMissingPunchDay({ caid: timeAccount(this.company).ssoCaid, insightId });
  }

  private async save(day: MissingPunchDay, entries: readonly MissingPunchEntry[]) {
    const { isOwn, worker } = this;
    const { onSaved } = this.context;
    const { insightId } = day;
    try {
      await this.record(day).save(entries);
    } catch (error) {
      if (!isRefusal(error) || !(await this.read(insightId).then(isComplete, () => false)))
        throw error;
      void onSaved?.();
      throw objection(`${idPrefix}.overtaken`);
    }
    if (isOwn) sendNotice('EMPLOYEE_HAS_PUNCHED', undefined);
    runInAction(() => {
      if (this.isPending) timeAccount(this.company).sentPunches.set(day.date, entries.map(timeOf));
      this.saved.add(day.insightId);
      if (worker && this.days.value?.days.every((one) => this.saved.has(one.insightId)))
        this.resolved.add(worker.UserID);
      this.open = undefined;
      this.form = undefined;
    });
    void onSaved?.();
  }

  /**
   * An employee's own suggestions wait for a manager, and can be sent again. A manager's punches
   * complete the day.
   */
  private punchesOf(day: MissingPunchDay) {
    const { isOwn } = this;
    const create = async (entries: readonly MissingPunchEntry[]) =>
      void (await this.send(day, entries));
    return new IdempotentSave<readonly MissingPunchEntry[], MissingPunchDay | undefined>({
      create,
      find: async () => [await this.read(day.insightId)],
      isIt: (now, entries) => {
        const hasIt = hasArrived(now, entries, isOwn);
        if (hasIt && isOwn) this.isPending = true;
        return hasIt;
      },
      ...(isOwn
        ? { change: (_, entries) => create(entries) }
        : { refuse: () => objection(`${idPrefix}.overtaken`) }),
    });
  }

  private async send(seen: MissingPunchDay, entered: readonly MissingPunchEntry[]) {
    const { ssoCaid: caid } = timeAccount(this.company);
    const day = await this.read(seen.insightId);
    // A colleague may have added some of these punches. Sending them again would duplicate them.
    const entries = stillMissing(entered, seen, day);
    if (isComplete(day) || entries.length === 0) throw objection(`${idPrefix}.overtaken`);
    if (!this.isOwn) {
      const { guid } = userInfo();
      await MissingPunchInsightService.saveMissingTimePunch(
        {},
        managerPunchesRequest(day, entries, { caid, guid }),
      );
      return;
    }
    const answer = await MissingPunchInsightService.saveEmployeeMissingTimePunch(
      {},
      employeePunchesRequest(day, entries, caid),
    );
    this.isPending ||= answer?.pendingAdminReview ?? false;
  }

  private async mayLeave() {
    if (this.form) await inject(FormManager).dirtyPrompt(this.form);
  }
}

const nameOf = (worker: TimePerson | undefined) =>
  worker && standardFormatName(worker.FirstName, worker.LastName);

/**
 * Adds an employee's missing punches, day by day. The fields start with what the employee remembers
 * or what is likely.
 */
export const WorkerDayDrawer = observer(function WorkerDayDrawer() {
  const { company } = usePlace();
  const stage = useController(() => new WorkerDays(company));
  return (
    <DrawerFrame title={`${idPrefix}.title`} subtitle={nameOf(stage.worker)}>
      <Days stage={stage} />
    </DrawerFrame>
  );
});

const WorkerDayPage = observer(function WorkerDayPage({
  context,
}: {
  context: WorkerDayDrawerContext;
}) {
  const { company } = usePlace();
  const stage = useController(() => new WorkerDays(company, context));
  return (
    <>
      <QelUnifiedHeader titleKey={`${idPrefix}.title`} information={nameOf(stage.worker)} />
      <Days stage={stage} />
    </>
  );
});
/** The same component, hosted in a page. */
export const WorkerDayStage = withLazyloadBoundary(WorkerDayPage, {
  mapLoadToProps: (context: WorkerDayDrawerContext = {}) => ({ context }),
});

const Days = observer(function Days({ stage }: { stage: WorkerDays }) {
  const text = useText<Key>();
  const { context, chosen } = stage;
  if (context.workers && !chosen) return <Workers stage={stage} />;
  return (
    <>
      {chosen && (
        <QelButton
          kind="tertiary"
          icon="arrow-line-left"
          text={`${idPrefix}.everybody`}
          onClick={() => void stage.choose()}
        />
      )}
      {stage.isPending && <p role="status">{text(`${idPrefix}.pending`)}</p>}
      <QelLoad load={stage.days}>
        {({ days, preference }) =>
          days.length === 0 && chosen ? (
            <>
              <p>{text(`${idPrefix}.nothing`)}</p>
              {context.onEditCard && (
                <QelButton text={`${idPrefix}.editCard`} onClick={() => void stage.editCard()} />
              )}
            </>
          ) : days.length === 0 ? (
            <QelEmptyStateMessage title={`${idPrefix}.none`} />
          ) : (
            <ul className="missing-days">
              {days.map((day) => (
                <MissingPunchDayRow
                  key={day.insightId}
                  stage={stage}
                  day={day}
                  preference={preference}
                />
              ))}
            </ul>
          )
        }
      </QelLoad>
    </>
  );
});

const Workers = observer(function Workers({ stage }: { stage: WorkerDays }) {
  return (
    <QelLoad load={stage.workers}>
      {(workers) =>
        workers.length === 0 ? (
          <QelEmptyStateMessage title={`${idPrefix}.none`} />
        ) : (
          <ul className="missing-days">
            {workers.map((worker) => (
              <MissingPunchWorkerRow key={worker.UserID} stage={stage} worker={worker} />
            ))}
          </ul>
        )
      }
    </QelLoad>
  );
});

const MissingPunchWorkerRow = observer(function MissingPunchWorkerRow({
  stage,
  worker,
}: {
  stage: WorkerDays;
  worker: TimePerson;
}) {
  const text = useText<Key>();
  const testId = `missingTimePunch.workerRow.${worker.UserID}`;
  return (
    <li data-testid={testId}>
      <button
        type="button"
        className="missing-day"
        data-testid={`${testId}.toggle`}
        onClick={() => void stage.choose(worker)}
      >
        <span>
          {nameOf(worker)}
          {stage.resolved.has(worker.UserID) && <small>{text(`${idPrefix}.added`)}</small>}
        </span>
        <QelIcon name="arrow-line-right" />
      </button>
    </li>
  );
});

interface DayProps {
  stage: WorkerDays;
  day: MissingPunchDay;
  preference: TimePreference;
}

const MissingPunchDayRow = observer(function MissingPunchDayRow(props: DayProps) {
  const text = useText<Key>();
  const dates = useDates();
  const { stage, day } = props;
  const testId = `missingTimePunch.dayRow.${day.insightId}`;
  const isSaved = stage.saved.has(day.insightId);
  const isOpen = stage.open === day.insightId && !isSaved;
  return (
    <li data-testid={testId}>
      <button
        type="button"
        className="missing-day"
        aria-expanded={isOpen}
        disabled={isSaved}
        data-testid={`${testId}.toggle`}
        onClick={() => void stage.toggle(day.insightId)}
      >
        <QelIcon name={isSaved ? 'notification-checked' : 'notification-exclamation-circle'} />
        <span>
          {dates.day(day.date, 'weekday')}
          {isSaved && <small>{text(`${idPrefix}.added`)}</small>}
        </span>
        {!isSaved && <QelIcon name={isOpen ? 'arrow-line-up' : 'arrow-line-down'} />}
      </button>
      {isOpen && <MissingPunchForm {...props} />}
    </li>
  );
});

function MissingPunchForm({ stage, day, preference }: DayProps) {
  const text = useText<Key | CardKey | PunchTextKey>();
  const dates = useDates();
  const edit = useController(() => stage.edit(day));
  const testId = `missingTimePunch.dayRow.${day.insightId}`;
  const summary = buildShiftSummary(day.dayData.timeCard?.TimeCardShifts ?? [], {
    start: text(`${idPrefix}.start`),
    end: text(`${idPrefix}.end`),
  });
  return (
    <div data-testid="missingTimePunch.form">
      <EditFields edit={edit}>
        {({ entries }) => {
          const put = (entry: MissingPunchEntry) =>
            edit.change({ entries: entries.map((one) => (one.id === entry.id ? entry : one)) });
          return (
            <>
              {entries.length === 0 && <p>{text(`${idPrefix}.nothing`)}</p>}
              {entries.map((entry) => (
                <fieldset key={entry.id} className="missing-punch">
                  <legend>
                    {text(punchName(entry.punchType) ?? 'vandrel.app.time.shared.punch.clockOut')}
                    {entry.aiTooltipText && <small>{entry.aiTooltipText}</small>}
                    {entry.employeeNote && (
                      <small>{`${entry.providerName ?? ''} “${entry.employeeNote}”`.trim()}</small>
                    )}
                  </legend>
                  <QelField
                    name={`${entry.id}.type`}
                    label="vandrel.app.time.card.entry.type"
                    value={`${entry.punchType}`}
                    options={forgettable.map((type) => [type, punchName(type)!])}
                    onChange={(type) =>
                      put(
                        withTime(
                          { ...entry, punchType: Number(type) as PunchType },
                          entry.time,
                          day,
                        ),
                      )
                    }
                  />
                  <TimeField
                    name={`${entry.id}.time`}
                    label="vandrel.app.time.card.entry.time"
                    value={entry.time}
                    preference={preference}
                    earlierTime={timeOfDay(previousPunchTime(entry, day))}
                    required
                    onChange={(time) => put(withTime(entry, time, day))}
                  />
                  {entry.day !== day.date && (
                    <p role="status" className="missing-punch-note">
                      {dates.day(entry.day, 'weekday')}
                    </p>
                  )}
                  <QelField
                    name={`${entry.id}.note`}
                    label="vandrel.app.time.card.entry.note"
                    value={entry.note}
                    required
                    className="missing-punch-note"
                    error={`${idPrefix}.noteMissing`}
                    onChange={(note) => put({ ...entry, note })}
                  >
                    {(control) => <input {...control} maxLength={longestNote} />}
                  </QelField>
                </fieldset>
              ))}
              <ShiftDetailsSummary entries={summary} preference={preference} />
              {day.date <= (stage.context.lockedThru ?? '') && <p>{text(`${idPrefix}.locked`)}</p>}
              <div className="missing-actions">
                {stage.leadsToCard && (
                  <QelButton
                    text={`${idPrefix}.editCard`}
                    autoId={`${testId}.secondary`}
                    onClick={() => void stage.editCard(day.date)}
                  />
                )}
                <QelButton
                  kind="primary"
                  type="submit"
                  text="qel.core.label.save"
                  autoId={`${testId}.primary`}
                  loading={edit.isSending}
                  disabled={!canSave(entries)}
                />
              </div>
            </>
          );
        }}
      </EditFields>
    </div>
  );
}

/** The entries that the day already has. */
function ShiftDetailsSummary({
  entries,
  preference,
}: {
  entries: readonly ShiftSummaryEntry[];
  preference: TimePreference;
}) {
  const text = useText<Key>();
  const [isOpen, setIsOpen] = useState(false);
  if (entries.length === 0) return null;
  const said = ({ times, missing }: ShiftSummaryEntry) => {
    const shown = times.flatMap((at) => (at ? [displayTime(at, preference)] : []));
    const word = text(`${idPrefix}.missing`);
    return (
      missing === 'left' ? [word, ...shown] : missing === 'right' ? [...shown, word] : shown
    ).join(' – ');
  };
  return (
    <details
      className="missing-summary"
      open={isOpen}
      data-testid="missingTimePunch.shiftSummary"
      onToggle={({ currentTarget }) => setIsOpen(currentTarget.open)}
    >
      <summary>{text(`${idPrefix}.details`)}</summary>
      <dl>
        {entries.map((entry, index) => (
          <div
            key={index}
            data-missing={entry.missing}
            data-testid={`missingTimePunch.shiftSummary.row.${entry.label}`}
          >
            <dt>{entry.label}</dt>
            <dd>{said(entry)}</dd>
          </div>
        ))}
      </dl>
    </details>
  );
}
