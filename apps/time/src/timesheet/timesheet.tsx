import './timesheet.css';
import { useController } from '@vandrel/framework/controller';
import { QelAlert } from '@vandrel/framework/kit/alert';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelLoad } from '@vandrel/framework/kit/load';
import { useText } from '@vandrel/framework/locale';
import { useNarrow } from '@vandrel/framework/narrow';
import { displayDuration } from '@vandrel/time/clock';
import type { AutofillResult } from '@vandrel/time/timesheets';
import { isDOMLocated } from '@vandrel/zarnet/component-utils';
import { observer } from 'mobx-react-lite';
import { useLayoutEffect, useRef } from 'react';
import type { TimesheetProps } from '../time-card/timesheet-editing';
import { chooseAutofill } from './autofill-dialog';
import { DayList } from './day-list';
import { Grid } from './grid';
import type { Sheet } from './sheet';
import type { Key } from './texts/en';
import { TimesheetController } from './timesheet-controller';

/** The width that a row needs, in pixels. */
const rowWidth = 800;

/** Edits the hours of a range, with a row for each entry. On phones, each day opens in a drawer. */
export const Timesheet = observer(function Timesheet({ host, card, isReload }: TimesheetProps) {
  const controller = useController(() => new TimesheetController(host, card, { isReload }));
  const container = useRef<HTMLDivElement>(null);
  const isNarrow = useNarrow(container, rowWidth);
  const { sheet, isBusy, sending, isDirty, submit } = controller;
  useLayoutEffect(() => {
    // The clicked button has disappeared or is hidden, so the focus has to move.
    const { activeElement, body } = document;
    if (!activeElement || activeElement === body || !isDOMLocated(activeElement))
      container.current?.focus({ preventScroll: true });
  }, []);
  const send = async () => {
    await submit();
    container.current?.querySelector<HTMLElement>('[aria-invalid="true"], [data-faulty]')?.focus();
  };
  return (
    <div
      ref={container}
      tabIndex={-1}
      className="timesheet"
      data-vndlautoid="vandrel.app.time.employee.timesheetgrid"
    >
      <QelLoad load={sheet} header="app.time.timesheet.failed">
        {(loaded) => (
          <div className="timesheet-content">
            <Summary controller={controller} sheet={loaded} />
            <div inert={isBusy} aria-busy={isBusy}>
              {isNarrow === true && <DayList controller={controller} sheet={loaded} />}
              {isNarrow === false && <Grid controller={controller} sheet={loaded} />}
            </div>
          </div>
        )}
      </QelLoad>
      <div className="time-card-actions timesheet-actions">
        <QelButton
          kind="tertiary"
          text="app.time.timesheet.cancel"
          autoId="timesheet.cancel"
          onClick={() => void host.cancelEditing()}
        />
        <QelButton
          kind="primary"
          text="app.time.timesheet.submit"
          autoId="timesheet.submit"
          loading={sending.isRunning}
          disabled={!isDirty}
          onClick={() => void send()}
        />
      </div>
    </div>
  );
});

interface PartProps {
  controller: TimesheetController;
  sheet: Sheet;
}

const Summary = observer(function Summary({ controller, sheet }: PartProps) {
  const text = useText<Key>();
  const { card, lastAutofill, filling } = controller;
  return (
    <>
      <div className="timesheet-head">
        <p>
          {text('app.time.timesheet.total')}{' '}
          <strong>
            {displayDuration(sheet.seconds, card.preference)}{' '}
            {text('app.time.timesheet.hoursShort')}
          </strong>
        </p>
        {!sheet.canOnlyChangeEntries && (
          <QelButton
            size="small"
            text="app.time.employee.timesheet.autofill"
            autoId="timesheet.autofill"
            loading={filling.isRunning}
            onClick={() => void chooseAutofill(controller)}
          />
        )}
      </div>
      {lastAutofill && <AutofillNotice result={lastAutofill} />}
    </>
  );
});

/** Shows the result of autofill, and what it couldn't fill in. */
function AutofillNotice({ result }: { result: AutofillResult }) {
  const text = useText<Key>();
  const {
    autofillShifts,
    hasApprovedOrNonWorkShifts,
    skippedNonWork,
    invalidPayType,
    hasInvalidLaborLevel,
  } = result;
  const area = 'app.time.employee.timesheet.autofill';
  const lines = [
    text(autofillShifts.length > 0 ? `${area}.done` : `${area}.none`),
    hasApprovedOrNonWorkShifts && text(`${area}.kept`),
    skippedNonWork && text(`${area}.nonWork`),
    invalidPayType && text(`${area}.payType`),
    hasInvalidLaborLevel && text(`${area}.levels`),
  ];
  const isWarning = invalidPayType || hasInvalidLaborLevel;
  return (
    <QelAlert
      status={isWarning ? 'WARNING' : 'INFORMATION'}
      text={lines.filter(Boolean).join(' ')}
      autoId="timesheet.filled"
    />
  );
}
