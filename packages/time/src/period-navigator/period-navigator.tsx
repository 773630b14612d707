import './period-navigator.css';
import { type Day, today } from '@vandrel/core/day';
import { useController } from '@vandrel/framework/controller';
import { type DialogProps, openDialog } from '@vandrel/framework/dialogs';
import { EditForm } from '@vandrel/framework/edit-form';
import { QelButton } from '@vandrel/framework/kit/button';
import { useDates } from '@vandrel/framework/kit/dates';
import { isValidDayRange, QelDayRange } from '@vandrel/framework/kit/day-range';
import { EditDialog } from '@vandrel/framework/kit/edit-dialog';
import { IconButton } from '@vandrel/framework/kit/icon-button';
import { useText } from '@vandrel/framework/locale';
import { toast } from '@vandrel/framework/toasts';
import { Tracker } from '@vandrel/framework/tracking';
import { ZrtInputContainer } from '@vandrel/zarnet/react/input-container';
import { observer } from 'mobx-react-lite';
import { type ReactNode, useRef, useState } from 'react';
import type { TimeAccount } from '../account/account';
import type { UserId } from '../records/records';
import type { Key } from '../texts/en';
import {
  loadNeighbour,
  loadPeriodContaining,
  type PeriodSelection,
  type ShownPeriod,
} from './neighbours';

export * from './neighbours';

const textPrefix = 'vandrel.app.time.shared.period';
const selections: readonly PeriodSelection[] = ['PayPeriod', 'Week', 'CustomDates'];

const dayWithin = ({ from, to }: ShownPeriod): Day =>
  from <= today() && today() <= to ? today() : from;

interface PeriodNavigatorProps {
  account: TimeAccount;
  period: ShownPeriod;
  /** The person whose pay periods are used. If missing, those of the company. */
  userId?: UserId;
  /** The maximum length of a custom range. */
  maxDays: number;
  /** True while a request for the shown period is running. Then the period can't be changed. */
  isBusy?: boolean;
  /** The prefix of the ids that tests and automation use. */
  autoId: string;
  onChange(period: ShownPeriod): void;
  children?: ReactNode;
}

/**
 * Buttons to go to the previous or next period, and to choose a pay period, a week or custom dates.
 */
export function PeriodNavigator({
  account,
  period,
  userId,
  maxDays,
  isBusy,
  autoId,
  onChange,
  children,
}: PeriodNavigatorProps) {
  const text = useText<Key>();
  const dates = useDates();
  const { selection } = period;
  /** The period that is being loaded. */
  const nextPeriod = useRef<Promise<ShownPeriod>>(undefined);
  const [isMoving, setIsMoving] = useState(false);

  /** Two quick clicks move two periods, even if the first one is still loading. */
  const go = async (load: (from: ShownPeriod) => PromiseLike<ShownPeriod>) => {
    if (isBusy) return;
    const startPeriod = nextPeriod.current ?? Promise.resolve(period);
    const target = startPeriod.then(load);
    nextPeriod.current = target;
    setIsMoving(true);
    // False if the user has clicked again. Then only the last click counts.
    const isLatest = () => nextPeriod.current === target;
    try {
      const loadedPeriod = await target;
      if (isLatest()) onChange(loadedPeriod);
    } catch (error) {
      if (!isLatest()) return;
      Tracker.errors.log(error);
      void toast(`${textPrefix}.failed`);
    } finally {
      if (isLatest()) {
        nextPeriod.current = undefined;
        setIsMoving(false);
      }
    }
  };
  const select = async (newSelection: PeriodSelection) => {
    // The new period contains the days that the user is looking at, not today.
    if (newSelection !== 'CustomDates')
      return go((shown) => loadPeriodContaining(account, newSelection, userId, dayWithin(shown)));
    const chosenPeriod = await chooseDays({ period, maxDays, autoId });
    if (chosenPeriod) return go(async () => chosenPeriod);
  };
  return (
    <div className="time-periods" aria-busy={isMoving} data-vndlautoid={autoId}>
      <div className="time-periods-steps">
        <IconButton
          icon="chevron-left"
          label={text(`${textPrefix}.previous`)}
          aria-disabled={isBusy}
          data-vndlautoid={`${autoId}.previous`}
          onClick={() => void go((from) => loadNeighbour(from, -1, account, userId))}
        />
        <h2 aria-live="polite">{dates.period({ startDate: period.from, endDate: period.to })}</h2>
        <IconButton
          icon="chevron-right"
          label={text(`${textPrefix}.next`)}
          aria-disabled={isBusy}
          data-vndlautoid={`${autoId}.next`}
          onClick={() => void go((from) => loadNeighbour(from, 1, account, userId))}
        />
      </div>
      <ZrtInputContainer>
        <select
          aria-label={text(`${textPrefix}.selection`)}
          value={selection}
          disabled={isBusy}
          data-vndlautoid={`${autoId}.selection`}
          onChange={({ target }) => void select(target.value as PeriodSelection)}
        >
          {selections.map((one) => (
            <option key={one} value={one}>
              {text(`${textPrefix}.${one}`)}
            </option>
          ))}
        </select>
      </ZrtInputContainer>
      {selection === 'CustomDates' ? (
        <QelButton
          kind="tertiary"
          text={`${textPrefix}.change`}
          autoId={`${autoId}.change`}
          waiting={isBusy}
          onClick={() => void select('CustomDates')}
        />
      ) : (
        <QelButton
          kind="tertiary"
          text={`${textPrefix}.current`}
          autoId={`${autoId}.current`}
          waiting={isBusy}
          onClick={() => void go(() => loadPeriodContaining(account, selection, userId))}
        />
      )}
      {children}
    </div>
  );
}

type DaysDialogData = Pick<PeriodNavigatorProps, 'period' | 'maxDays' | 'autoId'>;

/** Asks for custom dates. Returns `undefined` if the user cancels. */
export const chooseDays = (data: DaysDialogData) => openDialog(DaysDialog, data, { width: 400 });

const daysForm = ({ data: { period }, hide }: DialogProps<DaysDialogData, ShownPeriod>) =>
  new EditForm({
    start: { from: period.from, to: period.to },
    save: (days) => hide({ ...days, selection: 'CustomDates' }),
  });

const DaysDialog = observer(function DaysDialog(props: DialogProps<DaysDialogData, ShownPeriod>) {
  const { maxDays, autoId } = props.data;
  const edit = useController(() => daysForm(props));
  return (
    <EditDialog
      edit={edit}
      title={`${textPrefix}.choose`}
      save={`${textPrefix}.show`}
      canSave={isValidDayRange(edit.value, maxDays)}
      autoId={`${autoId}.days`}
      onCancel={props.cancel}
    >
      {(days) => (
        <QelDayRange
          value={days}
          mostDays={maxDays}
          autoId={`${autoId}.days`}
          onChange={edit.change}
        />
      )}
    </EditDialog>
  );
});
