import { type Day, type DayRange, isDay } from '@vandrel/core/day';
import { Action } from '@vandrel/framework/action';
import { EditForm } from '@vandrel/framework/edit-form';
import { UserCancellationError } from '@vandrel/framework/errors';
import { IdempotentRequest } from '@vandrel/framework/idempotent-requests';
import { IdempotentSave } from '@vandrel/framework/idempotent-save';
import { dates } from '@vandrel/framework/kit/dates';
import { Load } from '@vandrel/framework/load';
import { codeText, translator } from '@vandrel/framework/locale';
import { typedFigure } from '@vandrel/framework/money';
import { observed } from '@vandrel/framework/observed';
import { toast } from '@vandrel/framework/toasts';
import { deleteUnlessChanged, findCurrentRecord, undefinedIfMissing } from '@vandrel/time/account';
import { dayEndWallClock, dayIn, dayStartWallClock } from '@vandrel/time/clock';
import type {
  PointsException,
  PointsTrackingRecord,
  PointsTrackingRule,
} from '@vandrel/time/points';
import type { UserId, WallClock } from '@vandrel/time/records';
import type { MeasuredStep } from '@vandrel/time/step';
import { orderBy } from 'es-toolkit';
import { actionBound, computed, makeObservable } from 'mobx';
import {
  type OpenPersonRecords,
  PersonRecords,
  type RecordEditor,
} from '../person-records/person-records';
import type { Key } from './texts/en';

const textOf = translator<Key>();

const textPrefix = 'vandrel.app.time.card.points';

/** The user's rights on the time card that the points belong to. */
export interface PointsRights {
  edit: boolean;
  isNoteRequired: boolean;
}

const readPoints = async (
  { account, person }: OpenPersonRecords,
  { from, to }: DayRange,
  step?: MeasuredStep,
) => {
  const request = {
    UserID: person.UserID,
    FromDate: dayStartWallClock(from),
    ToDate: dayEndWallClock(to),
  };
  const { PointsTrackingDataList } = await account.call('ADMIN.TIMECARD.GET_POINTS', request, step);
  // Some services leave out empty texts.
  return (PointsTrackingDataList ?? []).map((one) => ({ ...one, Note: one.Note ?? '' }));
};

/**
 * Returns the name of the source of the points. Services also send sources without a translation.
 */
export const sourceNameOf = ({
  PointsSource: source,
}: Pick<PointsTrackingRecord, 'PointsSource'>): string | undefined =>
  source && codeText(`${textPrefix}.source.`, source);

/** A notification has the same id as the points that caused it, so it needs its own key. */
export const keyOf = ({
  IsNotificationRecord,
  PointsTrackingDataID,
  PointsTrackingDetailID,
}: PointsTrackingRecord) =>
  IsNotificationRecord ? `notification${PointsTrackingDetailID}` : PointsTrackingDataID;

export const readCurrentPoints = (
  context: OpenPersonRecords,
  record: PointsTrackingRecord,
): Promise<PointsTrackingRecord | undefined> =>
  findCurrentRecord(
    context.period,
    (days) => readPoints(context, days),
    (one) => keyOf(one) === keyOf(record),
  );

/** Loads and changes the attendance points of one employee after another. */
export class Points extends PersonRecords<readonly PointsTrackingRecord[] | null, PointsEditor> {
  protected readonly area = 'timeCard.points';
  protected readonly loadingStep = {
    transaction: 'ADMIN_POINTS_TRACKING_GET_POINTS',
    tags: ['admin', 'timecard', 'Loadpoints'],
  };
  readonly acknowledging = new Action(
    (exception: PointsException) => this.acknowledge(exception),
    this.failurePlace,
  );
  readonly deleting = new Action(
    (record: PointsTrackingRecord) => this.remove(record),
    this.failurePlace,
  );
  /** Sorts by date, the earliest first. */
  isAscending = true;

  constructor(readonly rights: PointsRights) {
    super();
    makeObservable(this, { isAscending: true, rows: computed, reverseOrder: actionBound });
  }

  /** `null` if the company's service doesn't support points. */
  protected async read(
    context: OpenPersonRecords,
    step: MeasuredStep,
  ): Promise<readonly PointsTrackingRecord[] | null> {
    const records = await readPoints(context, context.period, step).catch(undefinedIfMissing);
    return records ?? null;
  }

  get rows(): readonly PointsTrackingRecord[] {
    return orderBy(this.list.value ?? [], ['ApplyToDate'], [this.isAscending ? 'asc' : 'desc']);
  }

  readonly canEdit = ({ ApplyToDate, IsNotificationRecord }: PointsTrackingRecord): boolean =>
    this.rights.edit && !IsNotificationRecord && !this.context!.lockOn(dayIn(ApplyToDate));

  reverseOrder(): void {
    this.isAscending = !this.isAscending;
  }

  openEditor(record?: PointsTrackingRecord): Promise<void> {
    return this.edit(() => new PointsEditor(this, record));
  }

  /** The service decides how many points count afterwards. */
  async excuse(
    { PointsTrackingDataID }: PointsTrackingRecord,
    { isExcused, note }: { isExcused: boolean; note: string },
  ): Promise<void> {
    const { account } = this.context!;
    const request = { PointsTrackingDataID, IsExcused: isExcused, Note: note };
    await this.change(
      'ADMIN_POINTS_TRACKING_EXCUSE',
      ['admin', 'timecard', 'Excusepoints'],
      (step) => account.call('EXCUSE_UNEXCUSE_POINTS', request, step),
    );
  }

  private async acknowledge({
    TimeSlicePostExceptionDetailID,
    IsAcknowledged,
  }: PointsException): Promise<void> {
    const { account, person } = this.context!;
    const request = {
      UserID: person.UserID,
      IsAcknowledge: !IsAcknowledged,
      TimeSlicePostExceptionDetailIDs: [TimeSlicePostExceptionDetailID],
    };
    await this.change(
      'ADMIN_POINTS_TRACKING_ACKNOWLEDGE',
      ['admin', 'timecard', 'Acknowledgeexception'],
      (step) => account.call('UPDATE_EXCEPTION_ACKNOWLEDGEMENT', request, step),
    );
    await toast(IsAcknowledged ? `${textPrefix}.unacknowledged` : `${textPrefix}.acknowledged`);
  }

  private async remove(record: PointsTrackingRecord): Promise<void> {
    const context = this.context!;
    const { PointsTrackingDataID } = record;
    const readCurrent = () => readCurrentPoints(context, record);
    await this.change(
      'DELETE_POINTS_TRACKING_DATA',
      ['admin', 'timecard', 'Deletepoints'],
      (step) =>
        deleteUnlessChanged(record, readCurrent, () =>
          context.account.call('DELETE_POINTS', { PointsTrackingDataID }, step),
        ),
    );
    this.close();
    await toast(`${textPrefix}.deleted`);
  }
}

export interface PointsEntry {
  day: Day;
  /** The id of a rule group. */
  rule: string;
  points: string;
  note: string;
}

/**
 * Returns the points as they were entered. Excused points count as 0, but keep their number in
 * `ActualPoints`.
 */
const pointsOf = ({ IsExcused, ActualPoints, Points }: PointsTrackingRecord) =>
  IsExcused ? ActualPoints : Points;

const entryOf = (record: PointsTrackingRecord): PointsEntry => ({
  day: dayIn(record.ApplyToDate),
  rule: '',
  points: `${pointsOf(record)}`,
  note: record.Note ?? '',
});

const maxPoints = 99;
/** Returns the points if they are valid. Negative points reward good attendance. */
export function pointsIn(text: string): number | undefined {
  const typed = typedFigure(text);
  if (typed === undefined) return undefined;
  const points = Math.round(Number(typed) * 100) / 100;
  return points !== 0 && Math.abs(points) <= maxPoints ? points : undefined;
}

interface PointsToSave {
  UserID: UserId;
  ApplyToDate: Day | WallClock;
  PointsTrackingRuleID?: number;
  Points: number;
  Note: string;
  /** The name of the rule group. */
  rule: string | undefined;
}
const isAsSent = (one: PointsTrackingRecord, { rule, Points, Note }: PointsToSave) =>
  !one.IsNotificationRecord &&
  one.Note === Note &&
  one.RuleName === rule &&
  pointsOf(one) === Points;

/** Edits one points record. If a rule created the record, its day and rule can't be changed. */
export class PointsEditor implements RecordEditor {
  readonly edit: EditForm<PointsEntry>;
  readonly rules: Load<readonly PointsTrackingRule[], [Day]>;
  /** Points can cost an employee the job, so retries must never add them twice. */
  private readonly newPointsSave = new IdempotentSave<
    PointsToSave,
    PointsTrackingRecord | undefined
  >({
    create: (sent, requestId) => this.send(0, sent, requestId),
    find: (sent) => this.readDayOf(sent),
    idOf: ({ PointsTrackingDataID }) => PointsTrackingDataID,
    isIt: isAsSent,
    change: ({ PointsTrackingDataID }, sent) => this.send(PointsTrackingDataID, sent),
  });
  private step: MeasuredStep | undefined;
  /** The employee that the record belongs to, even if the screen already shows another one. */
  private readonly context: OpenPersonRecords;

  constructor(
    private readonly points: Points,
    /** The record as it was last loaded. Undefined for a new one. */
    public record?: PointsTrackingRecord,
  ) {
    this.context = points.context!;
    const { account, person } = this.context;
    this.rules = new Load(async (day) => {
      const request = { ApplyToDate: day, UserID: person.UserID };
      const answer = await account.call('GET_POINTSTRACKING_RULE_FOR_USER', request);
      return answer.PointsTrackingRuleList ?? [];
    });
    this.edit = new EditForm<PointsEntry>({
      start: record ? entryOf(record) : { day: '', rule: '', points: '', note: '' },
      loadCurrent: () => this.readCurrent(),
      save: async (entry) => {
        await this.save(entry);
        points.end();
      },
      toast: () => {
        const { day } = this.edit.value;
        const { from, to } = this.context.period;
        // If the list doesn't show that day, the message names it.
        if (day < from || day > to)
          return textOf(`${textPrefix}.savedFor`, dates.day(day, 'weekday'));
        return record
          ? (`${textPrefix}.changed` satisfies Key)
          : (`${textPrefix}.added` satisfies Key);
      },
      about: `${textPrefix}.about`,
    });
    observed(this);
  }

  connect() {
    return this.rules.startFor(() => this.isManual && !this.dayFault && [this.edit.value.day]);
  }

  get id(): number | undefined {
    return this.record?.PointsTrackingDataID;
  }
  /** True if the points were entered by hand. */
  get isManual(): boolean {
    return this.record === undefined || this.record.PointsSource === 'MANUAL_ENTRY';
  }
  get dayFault(): 'missing' | 'closed' | 'locked' | undefined {
    const { day } = this.edit.value;
    return isDay(day) ? this.context.lockOn(day) : 'missing';
  }
  /**
   * Returns the chosen rule. The rule of the saved record applies only on its own day, because rule
   * groups can differ from day to day.
   */
  get rule(): PointsTrackingRule | undefined {
    const { rule, day } = this.edit.value;
    const isOfRecord = (one: PointsTrackingRule) =>
      this.record !== undefined &&
      day === dayIn(this.record.ApplyToDate) &&
      one.PointsTrackingRuleGroupName === this.record.RuleName;
    return this.rules.value?.find((one) =>
      rule ? `${one.PointsTrackingRuleID}` === rule : isOfRecord(one),
    );
  }
  get isNoteRequired(): boolean {
    return this.points.rights.isNoteRequired;
  }

  /** Loads the current version. If the record was deleted, the service reports it on saving. */
  private async readCurrent(): Promise<PointsEntry | undefined> {
    const current = this.record && (await readCurrentPoints(this.context, this.record));
    if (current) this.record = current;
    return current && entryOf(current);
  }

  private async save(entry: PointsEntry): Promise<void> {
    const { points, record, isManual, rule, context } = this;
    if (isManual && !rule) throw new UserCancellationError('There is no rule group yet.');
    const pointsToSave: PointsToSave = {
      UserID: context.person.UserID,
      Points: pointsIn(entry.points)!,
      Note: entry.note.trim(),
      ApplyToDate: isManual ? entry.day : (record!.ApplyToDate ?? ''),
      ...(isManual && { PointsTrackingRuleID: rule!.PointsTrackingRuleID }),
      rule: isManual ? rule!.PointsTrackingRuleGroupName : record!.RuleName,
    };
    const tags = ['admin', 'timecard', record ? 'Editpoints' : 'Addpoints'];
    await points.change('EDIT_POINTS_TRACKING_DATA', tags, async (step) => {
      this.step = step;
      if (!record) {
        await this.newPointsSave.save(pointsToSave);
        return;
      }
      const { PointsTrackingDataID: id } = record;
      const hasArrived = async () => {
        const records = await this.readDayOf(pointsToSave);
        return records.some(
          (one) => one.PointsTrackingDataID === id && isAsSent(one, pointsToSave),
        );
      };
      await new IdempotentRequest().send(() => this.send(id, pointsToSave), hasArrived);
    });
  }

  private async send(
    PointsTrackingDataID: number,
    { rule: _, ...request }: PointsToSave,
    requestId?: string,
  ): Promise<undefined> {
    await this.context.account.call(
      'ADD_UPDATE_POINTS',
      { ...request, PointsTrackingDataID },
      { ...this.step, requestId },
    );
  }
  private readDayOf({ ApplyToDate }: PointsToSave) {
    const day = dayIn(ApplyToDate);
    return readPoints(this.context, { from: day, to: day });
  }
}
