import type { EditBase } from '@vandrel/framework/edit-form';
import { isAppAvailable, openApp } from '@vandrel/framework/global-state';
import { DayField } from '@vandrel/framework/kit/day-field';
import { QelField } from '@vandrel/framework/kit/field';
import { useText } from '@vandrel/framework/locale';
import { maskedToLastDigits } from '@vandrel/framework/rights';
import { openPerson, type PersonDrawerContext } from '@vandrel/people/drawers';
import { useMayEnterTaxId } from '@vandrel/people/tax-id';
import { ZrtButton } from '@vandrel/zarnet/react/button';
import { ZrtTooltip } from '@vandrel/zarnet/react/tooltip';
import { observer } from 'mobx-react-lite';
import { DigitsInput } from '../shared/digits-input';
import { type CensusForm, maxLengths } from './census-form';
import { type CensusRow, type Options, shownRowsOf } from './rows';
import type { Key } from './texts/en';

export const digitShapes = { phone: '(###) ###-####', number: '###-##-####' } as const;

interface FieldsProps {
  edit: EditBase<CensusForm>;
  rows: readonly CensusRow[];
  /**
   * The saved data of an existing employee. Their tax number is locked, and saved values can be
   * changed, but not emptied.
   */
  savedForm?: CensusForm;
  /** The employee's record in the portal, in which a missing tax number can be entered. */
  person?: PersonDrawerContext;
}

export const Fields = observer(function Fields({ edit, rows, ...others }: FieldsProps) {
  const shownRows = shownRowsOf(rows, edit.value!);
  return shownRows.map((row) => <Field key={row.name} row={row} edit={edit} {...others} />);
});

const isOffered = (value: string, options: Options) => options.some(([code]) => code === value);

interface FieldProps extends Omit<FieldsProps, 'rows'> {
  row: CensusRow;
}

const Field = observer(function Field({ row, edit, savedForm, person }: FieldProps) {
  const text = useText<Key>();
  const { name, kind, isRequired } = row;
  const isKept = Boolean(savedForm?.[name]);
  const field = {
    ...edit.field(name),
    label: `census.field.${name}` satisfies Key,
    required: isRequired || isKept,
  };
  const { value, onChange } = field;
  const missing: Key = isKept && !value.trim() ? 'census.wrong.kept' : 'census.wrong.missing';
  switch (kind) {
    case 'number':
      if (savedForm) return <LockedNumber value={maskedToLastDigits(value)} person={person} />;
      return (
        <QelField {...field} error="census.wrong.number">
          {({ value: _, onChange: __, ...control }) => (
            <DigitsInput
              {...control}
              value={value}
              shape={digitShapes.number}
              isSecret
              onChange={onChange}
            />
          )}
        </QelField>
      );
    case 'phone':
      return (
        <QelField {...field} error={value ? 'census.wrong.phone' : missing}>
          {({ value: _, onChange: __, ...control }) => (
            <DigitsInput
              {...control}
              type="tel"
              value={value}
              shape={digitShapes.phone}
              onChange={onChange}
            />
          )}
        </QelField>
      );
    case 'email':
      return <QelField {...field} type="email" error={value ? 'census.wrong.email' : missing} />;
    case 'day': {
      const [min, max] = row.range(edit.value!);
      return <DayField {...field} min={min} max={max} />;
    }
    case 'choice':
      return (
        <QelField {...field} error={missing}>
          {(control) => (
            <>
              <select {...control}>
                <option value="">{text('census.choose')}</option>
                {/* The saved option stays, even if the plan no longer offers it. */}
                {isKept && !isOffered(savedForm![name], row.options) && (
                  <option value={savedForm![name]}>–</option>
                )}
                {row.options.map(([code, textKey]) => (
                  <option key={code} value={code}>
                    {text(textKey)}
                  </option>
                ))}
              </select>
              {row.tip && <ZrtTooltip slot="info">{text(row.tip)}</ZrtTooltip>}
            </>
          )}
        </QelField>
      );
    case 'text':
      return (
        <QelField {...field} error={missing}>
          {(control) => <input {...control} maxLength={maxLengths[name]} />}
        </QelField>
      );
  }
});

/** The app of the tax center that reminds employees to enter their tax number. */
const remindersApp = 'TaxCenterMissingSSNApp';

/**
 * Shows the tax number. It can't be entered here: the employee enters it, or an HR user does in the
 * employee's record.
 */
function LockedNumber({ value, person }: { value: string; person?: PersonDrawerContext }) {
  const text = useText<Key>();
  const mayEnter = useMayEnterTaxId() && person;
  const field = (
    <QelField
      name="taxPayerId"
      label="census.field.taxPayerId"
      disabled
      value={value}
      onChange={() => undefined}
    >
      {(control) => (
        <>
          <input {...control} />
          {value && <ZrtTooltip slot="info">{text('census.number.locked')}</ZrtTooltip>}
        </>
      )}
    </QelField>
  );
  if (value) return field;
  return (
    <>
      {field}
      <p className="census-note">
        {text(mayEnter ? 'census.number.enter' : 'census.number.missing')}{' '}
        {mayEnter && (
          <ZrtButton role="link" onClick={() => void openPerson(person)}>
            {text('census.number.record')}
          </ZrtButton>
        )}
        {mayEnter && isAppAvailable(remindersApp) && ' · '}
        {isAppAvailable(remindersApp) && (
          <ZrtButton role="link" onClick={() => openApp(remindersApp)}>
            {text('census.number.remind')}
          </ZrtButton>
        )}
      </p>
    </>
  );
}
