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
import { loadMissingPunches } from '@vandrel/time/insights';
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
  addablePunchTypes,
  buildShiftSummary,
  canSave,
  employeePunchesRequest,
  hasSuggestions,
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

const textPrefix = 'vandrel.app.time.missingPunches';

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
  chosenWorker: TimePerson | undefined = undefined;
  /** Employees whose days are all saved. */
  readonly resolvedWorkerIds = observable.set<UserId>();
  openDayId: string | undefined = undefined;
  readonly savedDayIds = observable.set<string>();
  /** True if managers still have to review what was sent. */
  isPending = false;
  private formId: string | undefined = undefined;
  /** Returns the same object for each try to save a day, so that it is saved only once. */
  private readonly idempotentSaveOf = memoize((day: MissingPunchDay) => this.createSave(day), {
    getCacheKey: ({ insightId }) => insightId,
  });

  constructor(
    private readonly company: Place['company'],
    /** The context, if a page hosts this component. A drawer gets its context when it opens. */
    private readonly hostContext?: WorkerDayDrawerContext,
  ) {
    observed(this);
  }

  connect({ id }: Place) {
    const init = () =>
      void (this.context.workers ? this.workers.clearAndLoad() : this.days.clearAndLoad());
    if (this.hostContext) init();
    else void this.drawer.register(this, { id, init });
    return [this.days.end, this.workers.end];
  }

  get context(): WorkerDayDrawerContext {
    return this.hostContext ?? this.drawer.context ?? {};
  }
  get worker(): TimePerson | undefined {
    return this.chosenWorker ?? this.context.worker;
  }
  /** True if users add their own punches. */
  private get isOwn(): boolean {
    return !this.context.worker && !this.context.workers;
  }
  /** A page has no time card below it. */
  get canEditCard(): boolean {
    return !this.hostContext || this.hostContext.onEditCard !== undefined;
  }

  async chooseWorker(worker: TimePerson) {
    const hasLeftDays = await this.showDaysOf(worker);
    if (hasLeftDays) void this.days.clearAndLoad();
  }
  async returnToWorkers() {
    await this.showDaysOf(undefined);
  }
  /** Returns false if the user stays to keep unsaved changes. */
  private async showDaysOf(worker: TimePerson | undefined): Promise<boolean> {
    try {
      await this.mayLeave();
    } catch {
      return false;
    }
    runInAction(() => {
      this.chosenWorker = worker;
      this.openDayId = undefined;
      this.formId = undefined;
    });
    return true;
  }

  async toggle(insightId: string) {
    try {
      await this.mayLeave();
    } catch {
      return;
    }
    runInAction(() => {
      this.openDayId = this.openDayId === insightId ? undefined : insightId;
      this.formId = undefined;
    });
  }

  readonly load = async () => {
    const { day, onEditCard } = this.context;
    const insights = await this.readInsights();
    const [preference, days] = await Promise.all([
      timeAccount(this.company).preference(),
      Promise.all(insights.map(({ insightId }) => this.read(insightId))).catch((error) => {
        if (!onEditCard) throw error;
        // On the time card, punches can be added without more data about the day.
        void this.editCard(day ?? insights[0]!.date);
        return [];
      }),
    ]);
    const firstDay = days.find(({ date }) => date === day) ?? days[0];
    this.openDayId = firstDay?.insightId;
    return { preference, days };
  };

  private async readInsights() {
    const { worker } = this;
    const { ssoCaid: caid } = timeAccount(this.company);
    if (!worker) return loadMissingPunches(caid);
    const insights = MissingPunchInsightService.ofWorker({ caid, userId: worker.UserID });
    if (!this.context.workers) return insights;
    // Not every company uses this service. Without it, only the time card can be corrected.
    const foundInsights = await insights.catch(undefinedIfMissing);
    return foundInsights ?? [];
  }

  edit(day: MissingPunchDay) {
    const edit = new EditForm<{ entries: readonly MissingPunchEntry[] }>({
      start: { entries: initialMissingPunchEntries(day) },
      save: ({ entries }) => this.save(day, entries),
      toast: `${textPrefix}.added`,
    });
    this.formId = edit.formId;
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
      await this.idempotentSaveOf(day).save(entries);
    } catch (error) {
      if (!isRefusal(error)) throw error;
      const hasNoneMissing = await this.read(insightId).then(isComplete, () => false);
      if (!hasNoneMissing) throw error;
      void onSaved?.();
      throw objection(`${textPrefix}.overtaken`);
    }
    if (isOwn) sendNotice('EMPLOYEE_HAS_PUNCHED', undefined);
    runInAction(() => {
      if (this.isPending) timeAccount(this.company).sentPunches.set(day.date, entries.map(timeOf));
      this.savedDayIds.add(insightId);
      const areAllSaved = this.days.value?.days.every((one) => this.savedDayIds.has(one.insightId));
      if (worker && areAllSaved) this.resolvedWorkerIds.add(worker.UserID);
      this.openDayId = undefined;
      this.formId = undefined;
    });
    void onSaved?.();
  }

  /**
   * An employee's own suggestions wait for a manager, and can be sent again. A manager's punches
   * complete the day.
   */
  private createSave(day: MissingPunchDay) {
    const { isOwn } = this;
    const create = async (entries: readonly MissingPunchEntry[]) => {
      await this.send(day, entries);
      return undefined;
    };
    return new IdempotentSave<readonly MissingPunchEntry[], MissingPunchDay | undefined>({
      create,
      find: async () => [await this.read(day.insightId)],
      isIt: (current, entries) => {
        if (!isOwn) return isComplete(current);
        const hasArrived = hasSuggestions(current, entries);
        if (hasArrived) this.isPending = true;
        return hasArrived;
      },
      ...(isOwn
        ? { change: (_, entries) => create(entries) }
        : { refuse: () => objection(`${textPrefix}.overtaken`) }),
    });
  }

  private async send(seenDay: MissingPunchDay, entered: readonly MissingPunchEntry[]) {
    const { ssoCaid: caid } = timeAccount(this.company);
    const day = await this.read(seenDay.insightId);
    // A colleague may have added some of these punches. Sending them again would duplicate them.
    const entries = stillMissing(entered, { seenDay, currentDay: day });
    if (isComplete(day) || entries.length === 0) throw objection(`${textPrefix}.overtaken`);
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
    if (this.formId) await inject(FormManager).dirtyPrompt(this.formId);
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
    <DrawerFrame title={`${textPrefix}.title`} subtitle={nameOf(stage.worker)}>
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
      <QelUnifiedHeader titleKey={`${textPrefix}.title`} information={nameOf(stage.worker)} />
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
  const { context, chosenWorker } = stage;
  if (context.workers && !chosenWorker) return <Workers stage={stage} />;
  return (
    <>
      {chosenWorker && (
        <QelButton
          kind="tertiary"
          icon="arrow-line-left"
          text={`${textPrefix}.everybody`}
          onClick={() => void stage.returnToWorkers()}
        />
      )}
      {stage.isPending && <p role="status">{text(`${textPrefix}.pending`)}</p>}
      <QelLoad load={stage.days}>
        {({ days, preference }) => {
          if (days.length === 0 && chosenWorker)
            return (
              <>
                <p>{text(`${textPrefix}.nothing`)}</p>
                {context.onEditCard && (
                  <QelButton
                    text={`${textPrefix}.editCard`}
                    onClick={() => void stage.editCard()}
                  />
                )}
              </>
            );
          if (days.length === 0) return <QelEmptyStateMessage title={`${textPrefix}.none`} />;
          return (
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
          );
        }}
      </QelLoad>
    </>
  );
});

const Workers = observer(function Workers({ stage }: { stage: WorkerDays }) {
  return (
    <QelLoad load={stage.workers}>
      {(workers) =>
        workers.length === 0 ? (
          <QelEmptyStateMessage title={`${textPrefix}.none`} />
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
        onClick={() => void stage.chooseWorker(worker)}
      >
        <span>
          {nameOf(worker)}
          {stage.resolvedWorkerIds.has(worker.UserID) && (
            <small>{text(`${textPrefix}.added`)}</small>
          )}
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
  const isSaved = stage.savedDayIds.has(day.insightId);
  const isOpen = stage.openDayId === day.insightId && !isSaved;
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
          {isSaved && <small>{text(`${textPrefix}.added`)}</small>}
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
    start: text(`${textPrefix}.start`),
    end: text(`${textPrefix}.end`),
  });
  return (
    <div data-testid="missingTimePunch.form">
      <EditFields edit={edit}>
        {({ entries }) => {
          const change = (entry: MissingPunchEntry) =>
            edit.change({ entries: entries.map((one) => (one.id === entry.id ? entry : one)) });
          return (
            <>
              {entries.length === 0 && <p>{text(`${textPrefix}.nothing`)}</p>}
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
                    options={addablePunchTypes.map((type) => [type, punchName(type)!])}
                    onChange={(type) => {
                      const retyped = { ...entry, punchType: Number(type) as PunchType };
                      change(withTime(retyped, entry.time, day));
                    }}
                  />
                  <TimeField
                    name={`${entry.id}.time`}
                    label="vandrel.app.time.card.entry.time"
                    value={entry.time}
                    preference={preference}
                    earlierTime={timeOfDay(previousPunchTime(entry, day))}
                    required
                    onChange={(time) => change(withTime(entry, time, day))}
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
                    error={`${textPrefix}.noteMissing`}
                    onChange={(note) => change({ ...entry, note })}
                  >
                    {(control) => <input {...control} maxLength={longestNote} />}
                  </QelField>
                </fieldset>
              ))}
              <ShiftDetailsSummary entries={summary} preference={preference} />
              {day.date <= (stage.context.lockedThru ?? '') && (
                <p>{text(`${textPrefix}.locked`)}</p>
              )}
              <div className="missing-actions">
                {stage.canEditCard && (
                  <QelButton
                    text={`${textPrefix}.editCard`}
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
  const timesText = ({ times, missing }: ShiftSummaryEntry) => {
    const parts = times.flatMap((at) => (at ? [displayTime(at, preference)] : []));
    const missingText = text(`${textPrefix}.missing`);
    if (missing === 'left') parts.unshift(missingText);
    if (missing === 'right') parts.push(missingText);
    return parts.join(' – ');
  };
  return (
    <details
      className="missing-summary"
      open={isOpen}
      data-testid="missingTimePunch.shiftSummary"
      onToggle={({ currentTarget }) => setIsOpen(currentTarget.open)}
    >
      <summary>{text(`${textPrefix}.details`)}</summary>
      <dl>
        {entries.map((entry, index) => (
          <div
            key={index}
            data-missing={entry.missing}
            data-testid={`missingTimePunch.shiftSummary.row.${entry.label}`}
          >
            <dt>{entry.label}</dt>
            <dd>{timesText(entry)}</dd>
          </div>
        ))}
      </dl>
    </details>
  );
}
