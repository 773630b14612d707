import './calendar.css';
import type { Day } from '@vandrel/core/day';
import { useController } from '@vandrel/framework/controller';
import { openDrawer } from '@vandrel/framework/drawers';
import { QelAlert } from '@vandrel/framework/kit/alert';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelCard } from '@vandrel/framework/kit/card';
import { QelDatePicker } from '@vandrel/framework/kit/date-picker';
import { QelLoad } from '@vandrel/framework/kit/load';
import { useText } from '@vandrel/framework/locale';
import { usePlace } from '@vandrel/framework/place';
import { MonthGrid } from '@vandrel/schedule-grid/month-grid';
import { uniq } from 'es-toolkit';
import { observer } from 'mobx-react-lite';
import type { ComponentType } from 'react';
import { hasProduct } from '../data/products';
import type { EventError } from '../data/records';
import { eventKindDetails, morePeopleCountIn, personEventKinds } from '../events/day-events';
import { EventLine } from '../events/event-line';
import { HrHeader } from '../stage/header';
import { useStage } from '../stage/hr-stage';
import type { Key } from '../texts/en';
import { CalendarController } from './calendar-controller';
import { EventKindFilter } from './event-kind-filter';

export const EventsCalendar: ComponentType = observer(function EventsCalendar() {
  const text = useText<Key>();
  const stage = useStage();
  const { company } = usePlace();
  const calendar = useController(() => new CalendarController());
  const { load, month, linesByDay, isLoading, errors, canAdd } = calendar;
  const openNotes = () =>
    openDrawer('vandrel.app.humanresources.drawers.hlAdminNoteListDrawer', {
      ssoCaid: company!.caid,
    });
  const linesOn = (day: Day) => linesByDay.get(day) ?? [];
  const moreText = (hiddenLineCount: number, day: Day) => {
    const [, month, dayOfMonth] = day.split('-').map(Number);
    return (
      <span data-vndlautoid={`${month}.${dayOfMonth}.more.3`}>
        {text('hr.calendar.more', hiddenLineCount + morePeopleCountIn(linesOn(day)))}
      </span>
    );
  };
  return (
    <>
      <HrHeader
        titleKey="hr.calendar.title"
        actions={
          <>
            {stage.audience === 'employees' && (
              <>
                <QelButton
                  kind="tertiary"
                  text="assessments.employee"
                  onClick={() => void stage.open('prEmployeeView')}
                />
                {company && hasProduct(company, 'HR') && (
                  <QelButton kind="tertiary" text="notes.own" onClick={openNotes} />
                )}
              </>
            )}
            {canAdd && (
              <QelButton
                kind="primary"
                text="hr.event.add"
                autoId="hr.calendar.add"
                onClick={calendar.addEvent}
              />
            )}
          </>
        }
      />
      <QelCard>
        <h2 className="sr-only">{text('hr.calendar.byMonth')}</h2>
        {/* Shows only errors. The month below stays while others load, so that it keeps the focus. */}
        <QelLoad load={load} header="hr.calendar.failed" autoId="events-calendar-drawer-error">
          {() => null}
        </QelLoad>
        {errors.length > 0 && <MissingEventKinds errors={errors} />}
        {load.state !== 'failed' && (
          <MonthGrid
            label={text('hr.calendar.title')}
            month={month}
            onMonthChange={calendar.turnTo}
            weekStart={0}
            items={linesOn}
            render={(line) => <EventLine line={line} />}
            maxItems={4}
            moreText={moreText}
            onOpen={calendar.openDay}
            isLoading={isLoading}
          >
            <div className="hr-calendar-tools">
              {/* biome-ignore lint/a11y/noLabelWithoutControl: the picker has one. */}
              <label>
                {text('hr.calendar.pick')}
                <QelDatePicker
                  typing={false}
                  value={new Date(`${month}-01T00:00`)}
                  onChange={calendar.pick}
                  autoId="hr.calendar.pick"
                />
              </label>
              <EventKindFilter calendar={calendar} />
            </div>
          </MonthGrid>
        )}
      </QelCard>
    </>
  );
});

/** Returns the event type as users know it, such as "Birthdays". Unknown types stay unchanged. */
function useEventKindText(): (kind: string) => string {
  const text = useText<Key>();
  return (kind) => {
    const known = personEventKinds.find((one) => one === kind);
    return known ? text(eventKindDetails[known].plural) : kind;
  };
}

/** Names the event types that couldn't be loaded. All others are still visible. */
function MissingEventKinds({ errors }: { errors: readonly EventError[] }) {
  const text = useText<Key>();
  const kindText = useEventKindText();
  const kinds = uniq(errors.map(({ eventType = '' }) => eventType));
  const [first = '', second = ''] = kinds.map(kindText);
  const namesText = () => {
    if (kinds.length > 2) return text('hr.calendar.missing.several', first, second);
    return kinds.length > 1 ? text('hr.calendar.missing.two', first, second) : first;
  };
  return (
    <QelAlert
      status="WARNING"
      text={text('hr.calendar.missing', namesText())}
      autoId="events-calendar-drawer-error-inline"
    />
  );
}
