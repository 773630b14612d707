import { useController } from '@vandrel/framework/controller';
import { DrawerBase } from '@vandrel/framework/drawer-base';
import { EditDrawer } from '@vandrel/framework/edit-drawer';
import { QelButton } from '@vandrel/framework/kit/button';
import { useDates } from '@vandrel/framework/kit/dates';
import { DrawerFrame } from '@vandrel/framework/kit/drawer-frame';
import { EditDrawerFrame } from '@vandrel/framework/kit/edit-drawer-frame';
import { QelFigureField } from '@vandrel/framework/kit/figure-field';
import { QelCardList } from '@vandrel/framework/kit/rows';
import { QelStatusIndicator } from '@vandrel/framework/kit/status-indicator';
import { useText } from '@vandrel/framework/locale';
import { displayDuration, hoursInputMode, secondsIn } from '@vandrel/time/clock';
import { type CompTimeRequest, isGranted, isPending } from '@vandrel/time/time-cards';
import { hoursForInput, hoursIn } from '@vandrel/time/time-off';
import { observer } from 'mobx-react-lite';
import { compTimeRequestSave } from './comp-time-request';
import { openCompTimeRequest, type TimeCardRangeDrawerContext } from './range-drawers';
import type { Key } from './texts/en';

declare module '@vandrel/framework/drawers' {
  interface DrawerContexts {
    'vandrel.app.time.employee.drawers.CompTimeAddDrawer': TimeCardRangeDrawerContext;
    'vandrel.app.time.employee.drawers.CompTimeDetailDrawer': TimeCardRangeDrawerContext;
  }
}

const requestDrawer = () => {
  let request: ReturnType<typeof compTimeRequestSave>;
  return new EditDrawer<{ hours: string }, TimeCardRangeDrawerContext>({
    open: (card) => {
      request = compTimeRequestSave(card);
      return { hours: '' };
    },
    save: async ({ hours }, { reloadCurrentTimeCard }) => {
      await request.save(secondsIn(hours)!);
      await reloadCurrentTimeCard();
    },
    toast: () => {
      // The result is shown at the top of the time card, which may be out of sight.
      document.getElementById('timecard-title-div')?.scrollIntoView({ block: 'nearest' });
      return 'app.time.comp.saved';
    },
    onLeave: ({ cause }, { reloadCurrentTimeCard }) => {
      if (cause !== 'saved' && request.isInDoubt) void reloadCurrentTimeCard();
    },
  });
};

/** Requests time off instead of pay for overtime. */
export const CompTimeAddDrawer = observer(function CompTimeAddDrawer() {
  const text = useText<Key>();
  const edit = useController(requestDrawer);
  const draw = () => {
    const { compTime, preference } = edit.context!;
    const availableSeconds = compTime?.availableSeconds ?? 0;
    const availableHours = hoursForInput(availableSeconds, preference);
    const readHours = (typed: string) => {
      const seconds = secondsIn(typed, preference);
      return seconds && seconds <= availableSeconds ? seconds : undefined;
    };
    return (
      <>
        <p>{text('app.time.comp.text')}</p>
        <p>{text('app.time.comp.available', availableHours)}</p>
        <QelFigureField
          {...edit.field('hours')}
          label="app.time.comp.hours"
          required
          error={text('app.time.comp.hoursWrong', availableHours)}
          read={readHours}
          inputMode={hoursInputMode(preference)}
          autoId="compTime.hours"
        />
      </>
    );
  };
  return (
    <EditDrawerFrame edit={edit} title="app.time.comp.title" save="app.time.comp.ask">
      {draw}
    </EditDrawerFrame>
  );
});

function statusOf(request: CompTimeRequest): { statusType: string; statusText: Key } {
  if (isGranted(request)) return { statusType: 'SUCCESS', statusText: 'app.time.comp.granted' };
  if (isPending(request)) return { statusType: 'WARNING', statusText: 'app.time.comp.waiting' };
  return { statusType: 'ERROR', statusText: 'app.time.comp.denied' };
}

/** Lists the requests of a range with their status. */
export const CompTimeDetailDrawer = observer(function CompTimeDetailDrawer() {
  const text = useText<Key>();
  const dates = useDates();
  const card = useController(() => new DrawerBase<TimeCardRangeDrawerContext>()).context;
  const { requests = [], availableSeconds = 0 } = card?.compTime ?? {};
  const requestButton = card?.isOpen && hoursIn(availableSeconds) > 0 && (
    <QelButton
      text="app.time.comp.ask"
      autoId="compTime.more"
      onClick={() => openCompTimeRequest(card)}
    />
  );
  return (
    <DrawerFrame
      title="app.time.comp.title"
      subtitle={card && dates.period({ startDate: card.range.start, endDate: card.range.end })}
      actions={requestButton}
    >
      <QelCardList>
        {requests.map((request) => {
          const { statusType, statusText } = statusOf(request);
          return (
            <li key={request.CompTimeRequestID}>
              <span>
                {displayDuration(request.SecsToConvert, card!.preference)}{' '}
                {text('app.time.card.hours')}
              </span>
              <QelStatusIndicator statusType={statusType} text={statusText} />
            </li>
          );
        })}
      </QelCardList>
    </DrawerFrame>
  );
});
