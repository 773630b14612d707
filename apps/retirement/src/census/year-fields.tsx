import type { EditBase } from '@vandrel/framework/edit-form';
import { QelField, QelRadios } from '@vandrel/framework/kit/field';
import { useText } from '@vandrel/framework/locale';
import { pick } from 'es-toolkit';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import type { CensusForm } from './census-form';
import type { Options } from './rows';
import type { Key } from './texts/en';

const years = [
  {
    yearsAgo: 0,
    answer: 'thisYearClassification',
    hceType: 'hceTypeCurrentYear',
    keyType: 'keyTypeCurrentYear',
  },
  {
    yearsAgo: 1,
    answer: 'lastYearClassification',
    hceType: 'hceTypePriorYear',
    keyType: 'keyTypePriorYear',
  },
] as const;
type YearName = (typeof years)[number]['answer' | 'hceType' | 'keyType'];
export type YearsForm = Pick<CensusForm, YearName>;

/** Returns the current year, or an earlier one. */
export const calendarYearAgo = (yearsAgo: number): number => new Date().getFullYear() - yearsAgo;

interface YearFieldsProps {
  edit: EditBase<YearsForm>;
  /** The name of the employee. */
  name: string;
  hceOptions: Options;
  keyOptions: Options;
  /** The test id. The name of each part is added to it. */
  autoId: string;
  /** If true, choosing “Yes” restores the saved types. */
  isRestored?: boolean;
}

/**
 * Asks whether an employee was highly compensated or a key employee this year and last year, and
 * which type.
 */
export const YearFields = observer(function YearFields({
  edit,
  name,
  hceOptions,
  keyOptions,
  autoId,
  isRestored,
}: YearFieldsProps) {
  const text = useText<Key>();
  const form = edit.value!;
  const [initial] = useState(form);
  // The first option of both lists is “No.”
  const nonHceType = hceOptions[0]![0];
  const nonKeyType = keyOptions[0]![0];
  return years.map(({ yearsAgo, answer, hceType, keyType }) => {
    const year = calendarYearAgo(yearsAgo);
    const isYes = form[answer] === 'true';
    const choose = (chosen: string) => {
      if (chosen === 'false')
        edit.change({ [answer]: chosen, [hceType]: nonHceType, [keyType]: nonKeyType });
      else if (isRestored) edit.change({ [answer]: chosen, ...pick(initial, [hceType, keyType]) });
      else edit.change({ [answer]: chosen });
    };
    // The plan may know only one of the two types. Then the other one isn't required.
    const isNeeded = (type: typeof hceType | typeof keyType) =>
      isYes && (initial[answer] !== 'true' || initial[type] !== '');
    // “Yes” with both types set to “neither” would be saved as a “No”.
    const isWrong = isYes && form[hceType] === nonHceType && form[keyType] === nonKeyType;
    const type = {
      disabled: !isYes,
      empty: 'census.choose',
      error: isWrong ? 'census.wrong.neither' : 'census.wrong.missing',
    } as const;
    return (
      <section
        key={year}
        className="census-fields"
        data-testid={`${autoId}.${yearsAgo ? 'priorYear' : 'currentYear'}`}
      >
        <h3>{text('census.year', year)}</h3>
        <QelRadios
          name={answer}
          label={text('census.either', name || text('census.either.nobody'), year)}
          value={form[answer]}
          options={[
            ['true', 'qel.core.label.yes'],
            ['false', 'qel.core.label.no'],
          ]}
          onChange={choose}
        />
        <QelField
          {...edit.field(hceType)}
          {...type}
          isWrong={isWrong}
          required={isNeeded(hceType)}
          label="census.hceType"
          options={hceOptions}
        />
        <QelField
          {...edit.field(keyType)}
          {...type}
          required={isNeeded(keyType)}
          label="census.keyType"
          options={keyOptions}
        />
      </section>
    );
  });
});
