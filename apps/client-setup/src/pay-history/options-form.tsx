import { type Day, quarterOf, today, yearOf } from '@vandrel/core/day';
import { useController } from '@vandrel/framework/controller';
import { EditForm } from '@vandrel/framework/edit-form';
import { UserCancellationError } from '@vandrel/framework/errors';
import { QelButton } from '@vandrel/framework/kit/button';
import { EditFields } from '@vandrel/framework/kit/edit-fields';
import { QelField } from '@vandrel/framework/kit/field';
import { QelVisualPickerGroup } from '@vandrel/framework/kit/visual-picker-group';
import { useText } from '@vandrel/framework/locale';
import { agreedTo } from '@vandrel/framework/notifications';
import { useState } from 'react';
import { firmTimeZone } from '../codes';
import { StepCard } from '../steps/step-card';
import {
  fieldsOf,
  historyOf,
  type OptionFields,
  optionsOn,
  quarterStartDates,
  yearOfHistory,
} from './history-options';
import {
  historyService,
  type PayHistory,
  type PayHistoryOption,
  payHistoryOptions,
} from './history-service';
import type { Key } from './texts/en';

const id = 'vandrel.cso.payroll.priorPayrollView';

interface OptionsFormProps {
  caid: string;
  savedHistory: PayHistory | undefined;
  /** The first payday with the firm. Empty if it isn't known. */
  payday: Day;
  /** Missing if there is no saved answer to return to. */
  onCancel?: () => void;
  onSaved(): void;
}

/** Asks what the company has already paid this year, and when the firm should take over. */
export function OptionsForm({ caid, savedHistory, payday, onCancel, onSaved }: OptionsFormProps) {
  const text = useText<Key>();
  const [now] = useState(() => today(firmTimeZone));
  const edit = useController(() => optionsForm(caid, savedHistory, now, onSaved));
  /** The saved answer keeps its year. */
  const yearFor = (option: PayHistoryOption) =>
    option === savedHistory?.option ? yearOfHistory(savedHistory, now) : yearOf(now);
  const isRecommended = (option: PayHistoryOption) =>
    option === payHistoryOptions.PAY_WILL_NOT_USE &&
    payday !== '' &&
    yearOf(payday) > yearFor(option);
  const headerOf = (option: PayHistoryOption) => {
    const name = text(`setup.history.${option}`, yearFor(option), yearFor(option) + 1);
    return isRecommended(option) ? text('setup.history.recommended', name) : name;
  };
  const quarters = quarterStartDates(now, savedHistory?.quarterStartDate);
  return (
    <EditFields
      edit={edit}
      save="qel.core.label.continue"
      actions={
        onCancel && <QelButton kind="tertiary" text="qel.core.label.cancel" onClick={onCancel} />
      }
    >
      {({ option }) => (
        <StepCard>
          <fieldset className="setup-fields">
            <legend>{text('setup.history.choose')}</legend>
            <QelVisualPickerGroup
              {...edit.field('option')}
              columns={1}
              required
              error="setup.history.optionMissing"
              options={optionsOn(now, savedHistory?.option).map((value) => ({
                value,
                header: headerOf(value),
                description: text(
                  `setup.history.${value}.text`,
                  yearFor(value),
                  yearFor(value) + 1,
                ),
                autoId: `${id}.option.${value}`,
              }))}
            />
          </fieldset>
          {option === payHistoryOptions.PAY_WILL_USE_CURRENT && quarters.length > 1 && (
            <QelField
              {...edit.field('quarterStartDate')}
              label="setup.history.quarter"
              required
              error="setup.history.quarterMissing"
              empty=""
              options={quarters.map((start) => [
                start,
                text('setup.history.quarterOf', quarterOf(start), yearOf(start)),
              ])}
            />
          )}
        </StepCard>
      )}
    </EditFields>
  );
}

function optionsForm(
  caid: string,
  savedHistory: PayHistory | undefined,
  now: Day,
  onSaved: () => void,
) {
  let isConfirmed = false;
  const start = fieldsOf(savedHistory, now);
  const edit = new EditForm<OptionFields>({
    start,
    loadCurrent: async () => {
      const present = await historyService.options({ caid });
      return present?.option ? fieldsOf(present, now) : undefined;
    },
    save: async ({ option, quarterStartDate }) => {
      const history = historyOf(option as PayHistoryOption, quarterStartDate, now);
      if (savedHistory) {
        if (edit.isDirty()) await historyService.changeOptions({ caid }, history);
      } else {
        isConfirmed ||= await askToConfirm();
        if (!isConfirmed) throw new UserCancellationError('Another option may be better.');
        await historyService.addOptions({ caid }, history);
      }
      onSaved();
    },
  });
  return edit;
}

/** The firm starts to work on the answer immediately, so the user has to confirm it. */
const askToConfirm = () =>
  agreedTo({
    id: `${id}.confirmPrompt`,
    header: 'setup.history.confirm',
    text: 'setup.history.confirm.text',
    yes: 'setup.history.confirm.yes',
    status: 'INFORMATION',
  });
