import { QelCard } from '@vandrel/framework/kit/card';
import { QelField } from '@vandrel/framework/kit/field';
import { StepFoot } from '@vandrel/framework/kit/steps';
import { useText } from '@vandrel/framework/locale';
import { observer } from 'mobx-react-lite';
import { ChosenWorkers } from './chosen-workers';
import { useGuide } from './codes-guide';
import { GuideForm } from './guide-form';
import { ids } from './ids';
import { OccupationDetails } from './occupation-details';
import { codePattern, titleOf } from './occupation-search';
import type { Key } from './texts/en';

/** The step for users who know the code and type it. */
export const TypeStep = observer(function TypeStep() {
  const text = useText<Key>();
  const guide = useGuide();
  const { occupation, typedCode } = guide;
  return (
    <GuideForm step="type" autoId={ids.typed}>
      <ChosenWorkers title="taxes.codes.chosen" startsCollapsed />
      <QelCard autoId={`${ids.typed}.card`}>
        <QelField
          name="code"
          label="taxes.codes.type.label"
          required
          error="taxes.codes.type.wrong"
          value={typedCode}
          onChange={guide.enterCode}
        >
          {(control) => (
            <input {...control} pattern={codePattern} maxLength={12} placeholder="51-3011" />
          )}
        </QelField>
        <div role="status">
          {occupation?.name && (
            <>
              <strong data-testid={`${ids.occupation}.code.${occupation.code}`}>
                {titleOf(occupation)}
              </strong>
              <OccupationDetails key={occupation.code} occupation={occupation} isShort />
            </>
          )}
          {occupation && !occupation.name && guide.occupations.value && (
            <p>{text('taxes.codes.type.unknown')}</p>
          )}
        </div>
      </QelCard>
      <StepFoot work={guide.loadNameOfTyped} />
    </GuideForm>
  );
});
