import { QelCard } from '@vandrel/framework/kit/card';
import { QelRadios, type QelRadiosProps } from '@vandrel/framework/kit/field';
import { observer } from 'mobx-react-lite';
import { LockedCard } from '../shared/locked-card';
import { useGuide } from './guide';
import type { Key } from './texts/en';

interface QuestionProps<V extends string>
  extends Pick<QelRadiosProps<V>, 'name' | 'value' | 'onChange' | 'autoId'> {
  label: Key;
  options: readonly (readonly [value: V, text: Key])[];
}

/** A required question. Users who may not answer it see a locked card. */
export const Question = observer(function Question<V extends string>({
  autoId,
  ...question
}: QuestionProps<V>) {
  if (!useGuide().canChange) return <LockedCard header={question.label} autoId={autoId} />;
  return (
    <QelCard autoId={autoId}>
      <QelRadios {...question} partsId={autoId} required error="taxes.payments.choiceMissing" />
    </QelCard>
  );
});
