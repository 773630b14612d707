import { dayOf } from '@vandrel/core/day';
import { autoIdProps } from '@vandrel/framework/auto-id';
import { useDates } from '@vandrel/framework/kit/dates';
import { QelCheck, QelField, QelRadios } from '@vandrel/framework/kit/field';
import { QelSkeleton } from '@vandrel/framework/kit/skeleton';
import { useText } from '@vandrel/framework/locale';
import { isEqual } from 'es-toolkit';
import { observer } from 'mobx-react-lite';
import { allEntriesId } from '../data/codes';
import type { UnitChoice } from '../data/records';
import type { Control } from './controls';
import type { OptionsController } from './options-controller';
import { ChosenCount, type Option, SelectorField } from './selector-field';
import { allChoicesIn, dependentChanges, listValueOf } from './submission';
import type { Key } from './texts/en';
import { isUnseen, visibleValuesOf } from './unseen';

interface OptionFieldProps<C = Control> {
  options: OptionsController;
  option: string;
  control: C;
}
type FieldProps<Kind extends Control['kind']> = OptionFieldProps<Extract<Control, { kind: Kind }>>;

export const OptionField = observer(function OptionField({
  options,
  option,
  control,
}: OptionFieldProps) {
  const { edit, inputs } = options;
  if (control.isShown?.(edit.value) === false) return null;
  const isDisabled = control.disabled?.when(edit.value) ?? false;
  const change = (value: unknown) =>
    edit.change({ [option]: value, ...dependentChanges(option, value) });
  const common = {
    name: option,
    label: control.text,
    disabled: isDisabled,
    autoId: `reporting.options.${option}`,
  };
  const value = edit.value[option];
  switch (control.kind) {
    case 'radios':
      return <Radios options={options} option={option} control={control} />;
    case 'menu':
      return (
        <QelField
          {...common}
          value={`${value}`}
          options={control.values.map(([one, text]) => [`${one}`, text])}
          onChange={change}
        />
      );
    case 'flag':
      if (isUnseen(option, control.on, inputs, edit.value.clients)) return null;
      return (
        <QelCheck
          {...common}
          value={isEqual(value, control.on)}
          onChange={(on) => change(on ? control.on : control.off)}
        />
      );
    case 'text':
      return (
        <QelField {...common} value={`${value ?? ''}`} onChange={change}>
          {(field) => <input {...field} maxLength={control.maxLength} />}
        </QelField>
      );
    case 'layout':
      return (
        inputs.layouts &&
        inputs.layouts.length > 0 && (
          <QelField
            {...common}
            value={`${value ?? ''}`}
            empty={value === undefined ? 'reports.options.layout.usual' : undefined}
            options={inputs.layouts.map(({ id, displayName }) => [id, displayName])}
            onChange={(id) => change(id || undefined)}
          />
        )
      );
    case 'checks':
      return <Checks options={options} option={option} control={control} />;
    case 'list':
      return <List options={options} option={option} control={control} />;
  }
});

const Radios = observer(function Radios({
  options: { edit, inputs },
  option,
  control,
}: FieldProps<'radios'>) {
  const text = useText<Key>();
  const { values, disabled, hint } = control;
  const codeOf = (value: unknown) => [value].flat().join('.');
  const visibleValues = visibleValuesOf(option, values, inputs, edit.value.clients);
  return (
    <fieldset className="reports-option" disabled={disabled?.when(edit.value)}>
      <QelRadios
        name={option}
        label={control.text}
        value={codeOf(edit.value[option])}
        options={visibleValues.map(([value, label]) => [codeOf(value), label])}
        autoId={`reporting.options.${option}`}
        onChange={(code) => {
          const [value] = values.find(([one]) => codeOf(one) === code)!;
          edit.change({ [option]: value, ...dependentChanges(option, value) });
        }}
      />
      {hint && <small className="reports-option-hint">{text(hint)}</small>}
    </fieldset>
  );
});

const Checks = observer(function Checks({
  options: { edit, inputs },
  option,
  control,
}: FieldProps<'checks'>) {
  const text = useText<Key>();
  const chosenValues = edit.value[option] as readonly string[];
  const visibleValues = visibleValuesOf(option, control.values, inputs, edit.value.clients);
  const check = (changed: string, isChecked: boolean) => {
    const nowChecked = control.values.filter(([value, , parent]) => {
      if (value === changed) return isChecked;
      // Unchecking a value also unchecks those below it.
      const isParentUnchecked = parent === changed && !isChecked;
      return chosenValues.includes(value) && !isParentUnchecked;
    });
    edit.change({ [option]: nowChecked.map(([value]) => value) });
  };
  return (
    <fieldset
      className="reports-option"
      disabled={control.disabled?.when(edit.value)}
      {...autoIdProps(`reporting.options.${option}`)}
    >
      <legend>{text(control.text)}</legend>
      {visibleValues.map(([value, label, parent]) => (
        <QelCheck
          key={value}
          name={`${option}.${value}`}
          className={parent && 'reports-option-below'}
          label={label}
          value={chosenValues.includes(value)}
          disabled={parent !== undefined && !chosenValues.includes(parent)}
          autoId={`reporting.options.${option}.${value}`}
          onChange={(isChecked) => check(value, isChecked)}
        />
      ))}
    </fieldset>
  );
});

const List = observer(function List({
  options: { edit, inputs, inputsLoad, isLoadingInputs },
  option,
  control,
}: FieldProps<'list'>) {
  const text = useText<Key>();
  const dates = useDates();
  const secondaryTextOf = (choice: Record<string, any>): string | undefined => {
    const { ssn, number, startDateMs, endDateMs } = choice;
    const dayText = (moment: number) => dates.day(dayOf(moment, 'UTC'));
    if (control.of === 'employees') return text('reports.options.ssnOf', ssn || '—');
    if (startDateMs && endDateMs)
      return text('reports.options.policies.to', dayText(startDateMs), dayText(endDateMs));
    return startDateMs ? text('reports.options.policies.from', dayText(startDateMs)) : number;
  };
  // The field is hidden while the lists of other companies are loading, because the old entries
  // would no longer be valid.
  if (isLoadingInputs) return inputsLoad.state === 'loading' && <QelSkeleton rows={1} />;
  const optionOf = (choice: UnitChoice): Option => ({
    id: choice.id,
    displayName: choice.displayName ?? choice.id,
    secondaryText: secondaryTextOf(choice),
    ...(choice.children && { children: choice.children.map(optionOf) }),
  });
  const offered: readonly UnitChoice[] = inputs[control.of] ?? [];
  const allChoices = allChoicesIn(offered);
  const chosenIds = edit.value[option] as readonly string[];
  const chosenEntries = chosenIds.includes(allEntriesId)
    ? allChoices
    : allChoices.filter(({ id }) => chosenIds.includes(id));
  return (
    <SelectorField
      name={option}
      label={control.text}
      required={control.isRequired}
      multiple
      disabled={control.disabled?.when(edit.value)}
      options={offered.map(optionOf)}
      value={chosenEntries.map(optionOf)}
      hint={<ChosenCount chosen={chosenEntries.length} total={allChoices.length} />}
      autoId={`reporting.options.${option}`}
      onApply={(selection) => {
        const ids = selection.map(({ id }) => `${id}`);
        edit.change({ [option]: listValueOf(ids, allChoices) });
      }}
    />
  );
});
