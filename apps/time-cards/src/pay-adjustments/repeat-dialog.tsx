import { addDays, type Day, weekdayOf } from '@vandrel/core/day';
import { useController } from '@vandrel/framework/controller';
import { type DialogProps, openDialog } from '@vandrel/framework/dialogs';
import { EditForm } from '@vandrel/framework/edit-form';
import { dateFormat, useDates } from '@vandrel/framework/kit/dates';
import { EditDialog } from '@vandrel/framework/kit/edit-dialog';
import { QelField } from '@vandrel/framework/kit/field';
import { useText } from '@vandrel/framework/locale';
import { ZrtButton } from '@vandrel/zarnet/react/button';
import { range } from 'es-toolkit';
import { observer } from 'mobx-react-lite';
import {
  daysToRepeatOn,
  frequencies,
  hasWeekdays,
  maxCopies,
  maxDays,
  type Repeat,
  repeatFault,
} from './repeat';
import { repeatTestIds as ids } from './test-ids';
import type { Key } from './texts/en';

const textPrefix = 'vandrel.app.time.card.repeat';

interface RepeatDialogData {
  start: Day;
  /** The user's earlier choice. */
  repeat?: Repeat;
}
interface RepeatChoice {
  /** Undefined if the adjustment is no longer repeated. */
  repeat: Repeat | undefined;
}

/**
 * Asks on which further days the adjustment is repeated. Returns undefined if the user changes
 * nothing.
 */
export const askForDays = (data: RepeatDialogData) =>
  openDialog(RepeatDialog, data, { width: 480 });

const repeatForm = ({
  data: { start, repeat },
  hide,
}: DialogProps<RepeatDialogData, RepeatChoice>) =>
  new EditForm<Repeat>({
    start: repeat ?? {
      frequency: 'day',
      weekdays: [weekdayOf(start)],
      ends: 'on',
      lastDay: addDays(start, 1),
      count: '',
    },
    save: (chosen) => hide({ repeat: chosen }),
  });

const RepeatDialog = observer(function RepeatDialog(
  props: DialogProps<RepeatDialogData, RepeatChoice>,
) {
  const text = useText<Key>();
  const dates = useDates();
  const edit = useController(() => repeatForm(props));
  const { start, repeat } = props.data;
  const weekdayName = (weekday: number, format: 'short' | 'long') => {
    // March 1, 2026 is a Sunday, which is weekday 0.
    const date = new Date(2026, 2, 1 + weekday);
    return dateFormat({ weekday: format }).format(date);
  };
  return (
    <EditDialog
      edit={edit}
      title={`${textPrefix}.title`}
      save="qel.core.label.apply"
      canSave={repeatFault(start, edit.value) !== 'weekdays'}
      testId={ids.dialog}
      onCancel={props.cancel}
      actions={
        repeat && (
          <ZrtButton data-variant="tertiary" onClick={() => props.hide({ repeat: undefined })}>
            {text(`${textPrefix}.never`)}
          </ZrtButton>
        )
      }
    >
      {(entry) => {
        const { frequency, weekdays, ends } = entry;
        const fault = repeatFault(start, entry);
        const days = daysToRepeatOn(start, entry);
        const dayNames = days.map((day) => dates.day(day, 'shortWeekday')).join('; ');
        const daysText = text(`${textPrefix}.days`, days.length, dayNames);
        const noDaysText = text(
          fault === 'weekdays' ? `${textPrefix}.fault.weekdays` : `${textPrefix}.noDays`,
        );
        return (
          <>
            <QelField
              {...edit.field('frequency')}
              label={`${textPrefix}.frequency`}
              options={frequencies.map((one) => [one, text(`${textPrefix}.frequency.${one}`)])}
            />
            {hasWeekdays(frequency) && (
              <fieldset className="person-record-weekdays">
                <legend className="sr-only">{text(`${textPrefix}.weekdays`)}</legend>
                {range(7).map((day) => (
                  <ZrtButton
                    key={day}
                    data-variant="tertiary"
                    data-size="small"
                    data-testid={ids.weekday(day)}
                    aria-pressed={weekdays.includes(day)}
                    title={weekdayName(day, 'long')}
                    onClick={() => edit.member('weekdays', day).onChange(!weekdays.includes(day))}
                  >
                    {weekdayName(day, 'short')}
                  </ZrtButton>
                ))}
              </fieldset>
            )}
            <QelField
              {...edit.field('ends')}
              label={`${textPrefix}.ends`}
              options={[
                ['on', text(`${textPrefix}.ends.on`)],
                ['after', text(`${textPrefix}.ends.after`)],
              ]}
            />
            {ends === 'on' ? (
              <QelField
                {...edit.field('lastDay')}
                label={`${textPrefix}.last`}
                required
                error={text(
                  `${textPrefix}.fault.${fault === 'lastTooFar' ? fault : 'last'}`,
                  maxDays,
                )}
                isWrong={fault === 'last' || fault === 'lastTooFar'}
              >
                {(control) => (
                  <input
                    {...control}
                    type="date"
                    min={addDays(start, 1)}
                    max={addDays(start, maxDays)}
                  />
                )}
              </QelField>
            ) : (
              <QelField
                {...edit.field('count')}
                label={`${textPrefix}.count`}
                required
                error={text(
                  `${textPrefix}.fault.${fault === 'countTooHigh' ? fault : 'count'}`,
                  maxCopies(frequency),
                )}
                isWrong={fault === 'count' || fault === 'countTooHigh'}
              >
                {(control) => <input {...control} inputMode="numeric" />}
              </QelField>
            )}
            <p role="status">{days.length > 0 ? daysText : noDaysText}</p>
          </>
        );
      }}
    </EditDialog>
  );
});
