import { FormManager } from '@vandrel/framework/forms';
import { inject } from '@vandrel/framework/injector';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelCard } from '@vandrel/framework/kit/card';
import { QelCheck, QelField } from '@vandrel/framework/kit/field';
import { FigureInput } from '@vandrel/framework/kit/figure-field';
import { QelForm } from '@vandrel/framework/kit/form';
import { StepFoot } from '@vandrel/framework/kit/steps';
import { useText } from '@vandrel/framework/locale';
import { inRange } from 'es-toolkit';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { RequiredDayField, wholeNumber } from '../reviews/wizard/fields';
import type { Key } from './texts/en';
import { useImportWizard } from './wizard';

const form = 'import-details';
const textPrefix = 'vandrel.app.humanresources.performanceReviews.import.details';

export const DetailsStep = observer(function DetailsStep() {
  const text = useText<Key>();
  const wizard = useImportWizard();
  const [isDirty] = useState(() => () => wizard.isDirty);
  const { title, from, to, Manager, Self } = wizard.details!;
  const isReviewed = Manager !== undefined || Self !== undefined;
  const leave = () => {
    if (inject(FormManager).checkForm(form)) void wizard.leaving.run();
  };
  return (
    <QelForm id={form} isDirty={isDirty}>
      <QelCard header={`${textPrefix}.title`} description={`${textPrefix}.description`}>
        <div className="reviews-fields">
          <QelField
            name="title"
            label="imports.name"
            required
            error="imports.nameMissing"
            value={title}
            onChange={(title) => wizard.change({ title })}
          >
            {(control) => (
              <input
                {...control}
                maxLength={100}
                placeholder={text(
                  'vandrel.app.humanresources.reviewImportView.details.reviewTitle.placeholder',
                )}
              />
            )}
          </QelField>
          <div className="reviews-pair">
            <RequiredDayField
              name="from"
              label="reviews.period.first"
              value={from}
              max={to}
              onChange={(day) => wizard.change({ from: day })}
            />
            <RequiredDayField
              name="to"
              label="reviews.period.last"
              value={to}
              min={from}
              onChange={(day) => wizard.change({ to: day })}
            />
          </div>
          <fieldset className="reviews-group">
            <legend>{text('imports.reviewers')}</legend>
            <ScaleField type="Manager" value={Manager} />
            <ScaleField type="Self" value={Self} />
            {/* One of both has to be chosen. */}
            {!isReviewed && <p className="reviews-note">{text('imports.reviewers.missing')}</p>}
          </fieldset>
        </div>
      </QelCard>
      <StepFoot work={() => wizard.save()}>
        <QelButton
          text="imports.saveAndExit"
          loading={wizard.leaving.isRunning}
          disabled={!isReviewed}
          onClick={leave}
        />
      </StepFoot>
    </QelForm>
  );
});

const ScaleField = observer(function ScaleField({
  type,
  value,
}: {
  type: 'Manager' | 'Self';
  value: string | undefined;
}) {
  const text = useText<Key>();
  const wizard = useImportWizard();
  const name = `${type}ReviewScale`;
  return (
    <>
      <QelCheck
        name={type}
        label={`imports.by${type}`}
        value={value !== undefined}
        onChange={(isIn) => wizard.change({ [type]: isIn ? '' : undefined })}
      />
      {value !== undefined && (
        <QelField
          className="reviews-count imports-scale"
          name={name}
          label="imports.scale"
          required
          error="imports.scaleMissing"
          value={value}
          onChange={(next) => wizard.change({ [type]: next })}
        >
          {(control) => (
            <FigureInput
              {...control}
              inputMode="numeric"
              isWrong={value !== '' && !inRange(wholeNumber(value) ?? 0, 1, 1001)}
              placeholder={text(
                'vandrel.app.humanresources.reviewImportView.details.reviewScale.hintText',
              )}
            />
          )}
        </QelField>
      )}
    </>
  );
});
