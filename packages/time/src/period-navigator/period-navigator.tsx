import './period-navigator.css';
import { dayOf, daysBetween } from '@vandrel/core/day';
import { type DialogProps, IVandrelDialogService } from '@vandrel/framework/dialogs';
import { inject } from '@vandrel/framework/injector';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelDatePicker } from '@vandrel/framework/kit/date-picker';
import { useDates } from '@vandrel/framework/kit/dates';
import { DialogFrame } from '@vandrel/framework/kit/dialog-frame';
import { IconButton } from '@vandrel/framework/kit/icon-button';
import { useText } from '@vandrel/framework/locale';
import { ToastFactory } from '@vandrel/framework/toasts';
import { Tracker } from '@vandrel/framework/tracking';
import { ZrtInputContainer } from '@vandrel/zarnet/react/input-container';
import { parseISO } from 'date-fns';
import { type ReactNode, useRef, useState } from 'react';
import type { TimeAccount } from '../account/account';
import type { Key } from '../texts/en';
import { neighbourOf, type PeriodSelection, presentPeriod, type ShownPeriod } from './neighbours';

export * from './neighbours';

const own = 'vandrel.app.time.shared.period';
const selections: readonly PeriodSelection[] = ['PayPeriod', 'Week', 'CustomDates'];

interface PeriodNavigatorProps {
  account: TimeAccount;
  period: ShownPeriod;
  /** Of days that are chosen freely. */
  longest: number;
  /** Something runs that is about the present period. */
  waiting?: boolean;
  /** For tests and automation. */
  autoId: string;
  onChange(period: ShownPeriod): void;
  children?: ReactNode;
}

/** Back and forth through pay periods, weeks or days of one's own choice. */
export function PeriodNavigator({ account, period, longest, waiting, autoId, onChange, children }: PeriodNavigatorProps) {
  const text = useText<Key>();
  const dates = useDates();
  const coming = useRef<Promise<ShownPeriod>>(undefined);
  const [isMoving, setIsMoving] = useState(false);

  /** Whoever presses twice goes two steps, also while the first one is on its way. */
  const go = async (step: (from: ShownPeriod) => PromiseLike<ShownPeriod>) => {
    if (waiting) return;
    const target = (coming.current ?? Promise.resolve(period)).then(step);
    coming.current = target;
    setIsMoving(true);
    try {
      const found = await target;
      if (coming.current === target) onChange(found);
    } catch (error) {
      if (coming.current !== target) return;
      Tracker.errors.log(error);
      void inject(ToastFactory).showSimpleToast(`${own}.failed` satisfies Key);
    } finally {
      if (coming.current === target) {
        coming.current = undefined;
        setIsMoving(false);
      }
    }
  };
  const select = async (selection: PeriodSelection) => {
    if (selection !== 'CustomDates') return go(() => presentPeriod(account, selection));
    const chosen = await chooseDays({ period, longest, autoId });
    if (chosen) onChange(chosen);
  };
  return (
    <div className="time-periods" aria-busy={isMoving} data-vndlautoid={autoId}>
      <div className="time-periods-steps">
        <IconButton
          icon="chevron-left"
          label={text(`${own}.previous`)}
          aria-disabled={waiting}
          data-vndlautoid={`${autoId}.previous`}
          onClick={() => void go((from) => neighbourOf(from, -1, account))}
        />
        <h2 aria-live="polite">{dates.period({ startDate: period.from, endDate: period.to })}</h2>
        <IconButton
          icon="chevron-right"
          label={text(`${own}.next`)}
          aria-disabled={waiting}
          data-vndlautoid={`${autoId}.next`}
          onClick={() => void go((from) => neighbourOf(from, 1, account))}
        />
      </div>
      <ZrtInputContainer>
        <select
          aria-label={text(`${own}.selection`)}
          value={period.selection}
          disabled={waiting}
          data-vndlautoid={`${autoId}.selection`}
          onChange={({ target }) => void select(target.value as PeriodSelection)}
        >
          {selections.map((selection) => (
            <option key={selection} value={selection}>
              {text(`${own}.${selection}`)}
            </option>
          ))}
        </select>
      </ZrtInputContainer>
      {period.selection === 'CustomDates' ? (
        <QelButton
          kind="tertiary"
          text={text(`${own}.change`)}
          autoId={`${autoId}.change`}
          waiting={waiting}
          onClick={() => void select('CustomDates')}
        />
      ) : (
        <QelButton
          kind="tertiary"
          text={text(`${own}.current`)}
          autoId={`${autoId}.current`}
          waiting={waiting}
          onClick={() => void select(period.selection)}
        />
      )}
      {children}
    </div>
  );
}

type Asked = Pick<PeriodNavigatorProps, 'period' | 'longest' | 'autoId'>;

async function chooseDays(data: Asked): Promise<ShownPeriod | undefined> {
  const dialog = inject(IVandrelDialogService).open<ShownPeriod | '$closeButton'>({
    view: DaysDialog,
    data,
    width: 400,
    closeByEscape: true,
  });
  const { value } = await dialog.closePromise;
  return typeof value === 'object' ? value : undefined;
}

function DaysDialog({ data: { period, longest, autoId }, hide }: DialogProps<Asked, ShownPeriod>) {
  const text = useText<Key>();
  const [from, setFrom] = useState<Date | null>(parseISO(period.from));
  const [to, setTo] = useState<Date | null>(parseISO(period.to));
  const length = from && to ? daysBetween(dayOf(from), dayOf(to)) + 1 : undefined;
  const isReversed = length !== undefined && length < 1;
  const isTooLong = length !== undefined && length > longest;
  const show = () => {
    if (from && to && !isReversed && !isTooLong) hide({ from: dayOf(from), to: dayOf(to), selection: 'CustomDates' });
  };
  const error = (isReversed && text(`${own}.reversed`)) || (isTooLong && text(`${own}.tooLong`, longest)) || undefined;
  return (
    <DialogFrame
      title={text(`${own}.choose`)}
      autoId={`${autoId}.days`}
      actions={
        <>
          <QelButton kind="tertiary" text="qel.core.label.cancel" autoId={`${autoId}.days.cancel`} onClick={() => hide()} />
          <QelButton
            kind="primary"
            text={text(`${own}.show`)}
            autoId={`${autoId}.days.show`}
            disabled={!length || error !== undefined}
            onClick={show}
          />
        </>
      }
    >
      <div className="time-periods-days">
        <QelDatePicker label={text(`${own}.from`)} value={from} required autoId={`${autoId}.days.from`} onChange={setFrom} />
        <QelDatePicker label={text(`${own}.to`)} value={to} required error={error} autoId={`${autoId}.days.to`} onChange={setTo} />
      </div>
    </DialogFrame>
  );
}
