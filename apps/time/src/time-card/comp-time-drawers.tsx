import { useController } from '@vandrel/framework/controller';
import { DrawerBase } from '@vandrel/framework/drawer-base';
import { EditDrawer } from '@vandrel/framework/edit-drawer';
import { QelButton } from '@vandrel/framework/kit/button';
import { useDates } from '@vandrel/framework/kit/dates';
import { DrawerFrame } from '@vandrel/framework/kit/drawer-area';
import { EditFrame } from '@vandrel/framework/kit/edit-frame';
import { QelField } from '@vandrel/framework/kit/field';
import { QelRows } from '@vandrel/framework/kit/rows';
import { QelStatusIndicator } from '@vandrel/framework/kit/status-indicator';
import { useText } from '@vandrel/framework/locale';
import type { Place } from '@vandrel/framework/place';
import { displayDuration, startOf } from '@vandrel/time/clock';
import { type CompTimeRequest, isGranted, isPending } from '@vandrel/time/time-cards';
import { observer } from 'mobx-react-lite';
import { askForCompTime, type OpenedCard } from './opened-card';
import type { Key } from './texts/en';

declare module '@vandrel/framework/drawers' {
  interface DrawerContexts {
    'vandrel.app.time.employee.drawers.CompTimeAddDrawer': OpenedCard;
    'vandrel.app.time.employee.drawers.CompTimeDetailDrawer': OpenedCard;
  }
}

/** The last full hundredth of an hour: more would be refused. */
const hoursIn = (seconds: number) => Math.floor(seconds / 36) / 100;

const requestDrawer = () => {
  let card: OpenedCard | undefined;
  const edit = new EditDrawer<{ hours: string }, OpenedCard>({
    open: (context) => {
      card = context;
      return { hours: '' };
    },
    save: async ({ hours }, { account, range, reloadCurrentTimeCard }) => {
      const dates = { StartDate: startOf(range.start), EndDate: startOf(range.end) };
      await account.call('EMPLOYEE.COMPTIME.ADD_COMP_TIME_REQUEST', { ...dates, SecsToConvert: Math.round(Number(hours) * 3600) });
      void reloadCurrentTimeCard();
    },
    toast: 'app.time.comp.saved' satisfies Key,
  });
  return { edit, card: () => card!, connect: edit.connect };
};

/** Asks for overtime to become time off. */
export const CompTimeAddDrawer = observer(function CompTimeAddDrawer() {
  const text = useText<Key>();
  const { edit, card } = useController(requestDrawer);
  const draw = () => {
    const most = hoursIn(card().compTime?.available ?? 0);
    return (
      <>
        <p>{text('app.time.comp.text')}</p>
        <p>{text('app.time.comp.available', most)}</p>
        <QelField
          {...edit.field('hours')}
          label={text('app.time.comp.hours')}
          required
          error={text('app.time.comp.hoursWrong', most)}
          autoId="compTime.hours"
        >
          {(control) => <input {...control} type="number" min={0.01} max={most} step={0.01} />}
        </QelField>
      </>
    );
  };
  return (
    <EditFrame edit={edit} title={text('app.time.comp.title')} save={text('app.time.comp.ask')}>
      {draw}
    </EditFrame>
  );
});

const statusOf = (request: CompTimeRequest): readonly [statusType: string, text: Key] => {
  if (isGranted(request)) return ['SUCCESS', 'app.time.comp.granted'];
  return isPending(request) ? ['WARNING', 'app.time.comp.waiting'] : ['ERROR', 'app.time.comp.denied'];
};

class RequestsController {
  readonly drawer = new DrawerBase<OpenedCard>();
  connect({ id }: Place) {
    void this.drawer.register(this, { id });
  }
}

/** What has become of the requests of a range. */
export const CompTimeDetailDrawer = observer(function CompTimeDetailDrawer() {
  const text = useText<Key>();
  const dates = useDates();
  const { drawer } = useController(() => new RequestsController());
  const card = drawer.context;
  const { requests = [], available = 0 } = card?.compTime ?? {};
  const more = card?.isOpen && hoursIn(available) > 0 && (
    <QelButton text={text('app.time.comp.ask')} autoId="compTime.more" onClick={() => askForCompTime(card)} />
  );
  return (
    <DrawerFrame
      title={text('app.time.comp.title')}
      subtitle={card && dates.period({ startDate: card.range.start, endDate: card.range.end })}
      actions={more}
    >
      <QelRows>
        {requests.map((request) => {
          const [statusType, status] = statusOf(request);
          return (
            <li key={request.CompTimeRequestID}>
              <span>
                {displayDuration(request.SecsToConvert, card!.preference)} {text('app.time.card.hours')}
              </span>
              <QelStatusIndicator statusType={statusType} text={text(status)} />
            </li>
          );
        })}
      </QelRows>
    </DrawerFrame>
  );
});
