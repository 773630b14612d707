import { useAction } from '@vandrel/framework/action';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelCard } from '@vandrel/framework/kit/card';
import { QelForm } from '@vandrel/framework/kit/form';
import { StepFoot } from '@vandrel/framework/kit/steps';
import { useText } from '@vandrel/framework/locale';
import { observer } from 'mobx-react-lite';
import { type ReactNode, useState } from 'react';
import type { Key } from '../texts/en';
import type { ReviewStepId } from './steps';
import { useReviewWizard } from './wizard';

interface StepFrameProps {
  step: ReviewStepId;
  /** Runs before the next step opens. */
  work?(): Promise<unknown>;
  /** The text of the button that leads to the next step. */
  next?: Key;
  children: ReactNode;
}

/**
 * The form of a step, with the buttons below it. A saved review can be saved again from every step.
 */
export const StepFrame = observer(function StepFrame({
  step,
  work,
  next,
  children,
}: StepFrameProps) {
  const text = useText<Key>();
  const wizard = useReviewWizard();
  const form = `review-${step}`;
  const [isDirty] = useState(() => () => wizard.draft?.isDirty ?? false);
  const [runningSave] = useState(() => () => wizard.runningSave);
  const saveText = text('reviews.save');
  const saving = useAction(() => wizard.saveHere(form, saveText), wizard.steps.messageArea);
  return (
    // Fields are disabled while the review is being saved, because later changes would count as
    // saved.
    <div inert={saving.isRunning}>
      <QelForm id={form} isDirty={isDirty} saving={runningSave}>
        {children}
        <StepFoot work={work} text={next}>
          {wizard.isStored && (
            <QelButton
              text={saveText}
              loading={saving.isRunning}
              onClick={() => void saving.run()}
            />
          )}
        </StepFoot>
      </QelForm>
    </div>
  );
});

interface StepFormProps {
  step: ReviewStepId;
  title: Key;
  description?: Key;
  autoIds?: { card?: string; title?: string; description?: string };
  /** Shown below the first card. */
  more?: ReactNode;
  children?: ReactNode;
}

export function StepForm({
  step,
  title,
  description,
  autoIds = {},
  more,
  children,
}: StepFormProps) {
  const text = useText<Key>();
  return (
    <StepFrame step={step}>
      <QelCard
        autoId={autoIds.card}
        header={<span data-vndlautoid={autoIds.title}>{text(title)}</span>}
        description={
          description && <span data-vndlautoid={autoIds.description}>{text(description)}</span>
        }
      >
        <div className="reviews-fields">{children}</div>
      </QelCard>
      {more}
    </StepFrame>
  );
}
