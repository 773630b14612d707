import './time-off.css';
import { useController } from '@vandrel/framework/controller';
import { QelAlert } from '@vandrel/framework/kit/alert';
import { useDates } from '@vandrel/framework/kit/dates';
import { EditDrawerFrame } from '@vandrel/framework/kit/edit-drawer-frame';
import { Fact, Facts } from '@vandrel/framework/kit/facts';
import { QelField } from '@vandrel/framework/kit/field';
import { QelLoad } from '@vandrel/framework/kit/load';
import { useText } from '@vandrel/framework/locale';
import type { Seconds } from '@vandrel/time/records';
import { hoursIn, unlimitedBalance } from '@vandrel/time/time-off';
import { observer } from 'mobx-react-lite';
import { Hours } from './hours';
import { NoteField } from './note-field';
import { TimeOffForm } from './request-form';
import { balanceAfter, forbids, type Objection } from './requested-days';
import { RequestedDays } from './requested-days-view';
import type { Key } from './texts/en';
import { TypeField } from './type-field';

/** Requests days off, and shows the remaining balance. */
export const PTOSubmitRequestDrawer = observer(function PTOSubmitRequestDrawer() {
  const form = useController(() => new TimeOffForm());
  const { edit, types, type, timeOffData, hasRange } = form;
  return (
    <EditDrawerFrame
      edit={edit}
      title="app.time.off.ask.title"
      save="app.time.off.ask.send"
      canSave={form.canSend}
    >
      {({ from }) => (
        <>
          <TypeField {...edit.field('type')} types={types} />
          <div className="time-off-range">
            <QelField
              {...edit.field('from')}
              label="app.time.off.ask.from"
              required
              error="app.time.off.ask.fromMissing"
              autoId="app.time.shared.pto.drawer.requestTimeOff.datepicker.from"
            >
              {(control) => <input {...control} type="date" max="9999-12-31" />}
            </QelField>
            <QelField
              {...edit.field('to')}
              label="app.time.off.ask.to"
              required
              error="app.time.off.ask.toWrong"
              autoId="app.time.shared.pto.drawer.requestTimeOff.datepicker.to"
            >
              {(control) => (
                <input {...control} type="date" min={from || undefined} max={form.lastDay} />
              )}
            </QelField>
          </div>
          {hasRange && (
            <>
              <QelLoad load={form.plan}>{() => <RequestedDays form={form} />}</QelLoad>
              {type && !type.HideBalanceOnEmpTOR && <Balance form={form} />}
              <Objections objections={form.objections} />
              <NoteField
                {...edit.field('note')}
                required={timeOffData!.preference.EmpNoteRequiredForTOR}
              />
            </>
          )}
        </>
      )}
    </EditDrawerFrame>
  );
});

const Balance = observer(function Balance({ form }: { form: TimeOffForm }) {
  const text = useText<Key>();
  const dates = useDates();
  const { from, to } = form.edit.value!;
  const { startingBalance, endingBalance, days = [], total, objections } = form;
  const isRemainderKnown = !objections.some(({ kind }) => kind === 'newYear');
  const failed = {
    header: text('app.time.off.ask.balanceFailed'),
    text: text('app.time.off.ask.balanceFailedText'),
  };
  const draw = (starting: Seconds, ending: Seconds) => (
    <div aria-live="polite" aria-atomic="true">
      <Facts align="end">
        <Fact label={text('app.time.off.ask.balanceOn', dates.day(from, 'shortWeekday'))}>
          <Hours seconds={starting} />
        </Fact>
        <Fact label="app.time.off.ask.total">
          <Hours seconds={-total} isChange />
        </Fact>
        {ending !== starting && (
          <Fact label={text('app.time.off.ask.meanwhile', dates.day(to, 'shortWeekday'))}>
            <Hours seconds={ending - starting} isChange />
          </Fact>
        )}
        {ending !== unlimitedBalance && isRemainderKnown && (
          <Fact label={text('app.time.off.ask.left', dates.day(to, 'shortWeekday'))} isTotal>
            <Hours seconds={balanceAfter(ending, days)} />
          </Fact>
        )}
      </Facts>
    </div>
  );
  return (
    <section className="time-off-balance" aria-label={text('app.time.off.ask.balance')}>
      <QelLoad load={startingBalance} {...failed}>
        {(starting) => (
          <QelLoad load={endingBalance} {...failed}>
            {(ending) => draw(starting, ending)}
          </QelLoad>
        )}
      </QelLoad>
    </section>
  );
});

const objectionTexts: Record<Objection['kind'], Key> = {
  late: 'app.time.off.ask.late',
  lateWarning: 'app.time.off.ask.lateWarning',
  newYear: 'app.time.off.ask.newYear',
  farAway: 'app.time.off.ask.farAway',
  nothing: 'app.time.off.ask.nothing',
  blackout: 'app.time.off.ask.onlyBlackout',
  negative:
    'app.time.employee.pto.drawer.PTOSubmitRequestDrawer.requestTimeOff.error.message.maxNegative',
};

function Objections({ objections }: { objections: readonly Objection[] }) {
  const text = useText<Key>();
  const dates = useDates();
  return objections.map((objection) => {
    const { kind, day, seconds = 0 } = objection;
    // The missing hours are rounded up. With fewer hours, the request would still exceed the
    // balance.
    const dayOrHours = day ? dates.day(day, 'shortWeekday') : -hoursIn(-seconds);
    const isEmptyRequest = kind === 'nothing' || kind === 'blackout';
    return (
      <QelAlert
        key={kind}
        status={forbids(objection) && !isEmptyRequest ? 'ERROR' : 'WARNING'}
        text={text(objectionTexts[kind], dayOrHours)}
      />
    );
  });
}
