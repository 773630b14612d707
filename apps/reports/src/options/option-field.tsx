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
import { dependentChanges, flat, listValueOf } from './submission';
import type { Key } from './texts/en';
import { isUnseen, offeredOf } from './unseen';

interface OptionFieldProps<C = Control> {
  options: OptionsController;
  option: string;
  control: C;
}
type Of<Kind extends Control['kind']> = OptionFieldProps<Extract<Control, { kind: Kind }>>;

export const OptionField = observer(function OptionField({
  options,
  option,
  control,
}: OptionFieldProps) {
  const { edit, inputs } = options;
  if (control.isShown?.(edit.value) === false) return null;
  const isClosed = control.closed?.when(edit.value) ?? false;
  const change = (value: unknown) =>
    edit.change({ [option]: value, ...dependentChanges(option, value) });
  const common = {
    name: option,
    label: control.text,
    disabled: isClosed,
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
          {(field) => <input {...field} maxLength={control.mostLetters} />}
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
}: Of<'radios'>) {
  const text = useText<Key>();
  const { values, closed, hint } = control;
  const codeOf = (value: unknown) => [value].flat().join('.');
  return (
    <fieldset className="reports-option" disabled={closed?.when(edit.value)}>
      <QelRadios
        name={option}
        label={control.text}
        value={codeOf(edit.value[option])}
        options={offeredOf(option, values, inputs, edit.value.clients).map(([one, words]) => [
          codeOf(one),
          words,
        ])}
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
}: Of<'checks'>) {
  const text = useText<Key>();
  const chosen = edit.value[option] as readonly string[];
  const tick = (value: string, isOn: boolean) => {
    const without = control.values
      .filter(([one, , below]) => one !== value && below !== value)
      .map(([one]) => one);
    // The selected values keep the order of the form.
    const next = isOn ? [...chosen, value] : chosen.filter((one) => without.includes(one));
    edit.change({
      [option]: control.values.map(([one]) => one).filter((one) => next.includes(one)),
    });
  };
  return (
    <fieldset
      className="reports-option"
      disabled={control.closed?.when(edit.value)}
      {...autoIdProps(`reporting.options.${option}`)}
    >
      <legend>{text(control.text)}</legend>
      {offeredOf(option, control.values, inputs, edit.value.clients).map(
        ([value, words, below]) => (
          <QelCheck
            key={value}
            name={`${option}.${value}`}
            className={below && 'reports-option-below'}
            label={words}
            value={chosen.includes(value)}
            disabled={below !== undefined && !chosen.includes(below)}
            autoId={`reporting.options.${option}.${value}`}
            onChange={(isOn) => tick(value, isOn)}
          />
        ),
      )}
    </fieldset>
  );
});

const List = observer(function List({
  options: { edit, inputs, inputsLoad, isLoadingInputs },
  option,
  control,
}: Of<'list'>) {
  const text = useText<Key>();
  const dates = useDates();
  const aboutOf = (choice: Record<string, any>): string | undefined => {
    const { ssn, number, startDateMs, endDateMs } = choice;
    const on = (moment: number) => dates.day(dayOf(moment, 'UTC'));
    if (control.of === 'employees') return text('reports.options.ssnOf', ssn || '—');
    if (startDateMs && endDateMs)
      return text('reports.options.policies.to', on(startDateMs), on(endDateMs));
    return startDateMs ? text('reports.options.policies.from', on(startDateMs)) : number;
  };
  // The field is hidden while the lists of other companies are loading, because the old entries
  // would no longer be valid.
  if (isLoadingInputs) return inputsLoad.state === 'loading' && <QelSkeleton rows={1} />;
  const optionOf = (choice: UnitChoice): Option => ({
    id: choice.id,
    displayName: choice.displayName ?? choice.id,
    secondaryText: aboutOf(choice),
    ...(choice.children && { children: choice.children.map(optionOf) }),
  });
  const offered: readonly UnitChoice[] = inputs[control.of] ?? [];
  const all = flat(offered);
  const chosen = edit.value[option] as readonly string[];
  const value = chosen.includes(allEntriesId) ? all : all.filter(({ id }) => chosen.includes(id));
  return (
    <SelectorField
      name={option}
      label={control.text}
      required={control.isRequired}
      multiple
      disabled={control.closed?.when(edit.value)}
      options={offered.map(optionOf)}
      value={value.map(optionOf)}
      hint={<ChosenCount chosen={value.length} total={all.length} />}
      autoId={`reporting.options.${option}`}
      onApply={(selection) => {
        const ids = selection.map(({ id }) => `${id}`);
        edit.change({ [option]: listValueOf(ids, all) });
      }}
    />
  );
});
