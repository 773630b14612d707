import { useController } from '@vandrel/framework/controller';
import { QelAlert } from '@vandrel/framework/kit/alert';
import { QelButton } from '@vandrel/framework/kit/button';
import { useDates } from '@vandrel/framework/kit/dates';
import { EditFields, SaveButton } from '@vandrel/framework/kit/edit-fields';
import { QelField } from '@vandrel/framework/kit/field';
import { QelLoad } from '@vandrel/framework/kit/load';
import { useText } from '@vandrel/framework/locale';
import { AdjustmentFigure, AdjustmentTotalLine } from '@vandrel/time/adjustment-fields';
import { ShiftBookingFields } from '@vandrel/time/segments-editor';
import { observer } from 'mobx-react-lite';
import { useLayoutEffect, useRef } from 'react';
import { NoteField } from '../person-records/note-field';
import type { AdjustmentEditor } from './adjustment-editor';
import { askForDays } from './repeat-dialog';
import { adjustmentTestIds as ids } from './test-ids';
import type { Key } from './texts/en';

const textPrefix = 'vandrel.app.time.card.adjustments';

interface AdjustmentFormProps {
  editor: AdjustmentEditor;
  /** Asks the user first if changes would be lost. */
  onCancel(): unknown;
}

export const AdjustmentForm = observer(function AdjustmentForm({
  editor,
  onCancel,
}: AdjustmentFormProps) {
  useController(() => editor);
  const text = useText<Key>();
  const dates = useDates();
  const form = useRef<HTMLDivElement>(null);
  const { edit, options, host, row, choices, chosenOption, formula, copies, dayFault } = editor;
  const { kind, context, rights } = host;
  useLayoutEffect(() => {
    const frame = requestAnimationFrame(() => {
      form.current?.querySelector<HTMLElement>('input, select')?.focus({ preventScroll: true });
      form.current?.scrollIntoView({ block: 'nearest' });
    });
    return () => cancelAnimationFrame(frame);
  }, []);
  const chooseDays = async () => {
    const { day, repeat } = edit.value;
    const choice = await askForDays({ start: day, repeat });
    if (choice) edit.change({ repeat: choice.repeat });
  };
  const copiesText =
    copies.length > 0
      ? text(
          `${textPrefix}.repeated`,
          copies.length,
          copies.map((one) => dates.day(one, 'shortWeekday')).join('; '),
        )
      : text('vandrel.app.time.card.repeat.noDays');
  const day = dates.day(edit.value.day || context.period.from, 'shortWeekday');
  return (
    <div ref={form} data-testid={ids.form}>
      <EditFields
        edit={edit}
        save={undefined}
        actions={
          <>
            <QelButton
              kind="tertiary"
              text="qel.core.label.cancel"
              waiting={edit.isSending}
              onClick={() => void onCancel()}
            />
            <SaveButton
              edit={edit}
              text="qel.core.label.save"
              disabled={!dayFault && options.value === undefined}
            />
          </>
        }
      >
        {(entry) => (
          <div className="person-record-fields">
            <QelField
              {...edit.field('day')}
              label={`${textPrefix}.day`}
              required
              error={`${textPrefix}.dayFault.${dayFault ?? 'missing'}` satisfies Key}
              isWrong={dayFault !== undefined}
              type="date"
            />
            {!dayFault && (
              <QelLoad
                load={options}
                className="person-record-options"
                header={`${textPrefix}.optionsFailed`}
              >
                {({ levels, rateOn }) => {
                  const unit =
                    entry.details.LaborLevelDetailID || levels.usualWorkDetails.LaborLevelDetailID;
                  return (
                    <>
                      {choices.length === 0 && (
                        <QelAlert
                          status="WARNING"
                          text={text(`${textPrefix}.noTypes`, day)}
                          className="person-record-wide"
                        />
                      )}
                      {choices.length > 0 && entry.type && !chosenOption && (
                        <QelAlert
                          status="WARNING"
                          text={text(`${textPrefix}.notEffective`, day)}
                          className="person-record-wide"
                        />
                      )}
                      <QelField
                        {...edit.field('type')}
                        label={`${textPrefix}.type`}
                        required
                        error={`${textPrefix}.typeMissing`}
                        empty={`${textPrefix}.choose`}
                        value={chosenOption?.id ?? ''}
                        options={choices.map(({ id, label }) => [id, label])}
                      />
                      <AdjustmentFigure {...edit.field('entered')} formula={formula} />
                      <NoteField
                        {...edit.field('note')}
                        label={`${textPrefix}.note`}
                        required={row !== undefined && rights.isNoteRequired}
                        error={`${textPrefix}.noteWrong`}
                      />
                      <ShiftBookingFields
                        levels={levels}
                        preference={context.preference}
                        autoId="payAdjustment"
                        details={entry.details}
                        onChange={(details) => edit.change({ details })}
                      />
                      {formula && (
                        <AdjustmentTotalLine
                          formula={formula}
                          entered={entry.entered}
                          overrideRate={rights.canSeeRates ? rateOn(unit) : undefined}
                        />
                      )}
                      {kind.canCopy && (
                        <div className="person-record-wide person-record-repeat">
                          <QelButton
                            kind="tertiary"
                            icon="time-repeat"
                            text={`${textPrefix}.repeat`}
                            autoId={ids.repeat}
                            onClick={() => void chooseDays()}
                          />
                          {entry.repeat && <span role="status">{copiesText}</span>}
                        </div>
                      )}
                    </>
                  );
                }}
              </QelLoad>
            )}
          </div>
        )}
      </EditFields>
    </div>
  );
});
