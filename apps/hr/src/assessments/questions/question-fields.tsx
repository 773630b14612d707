import type { EditedField } from '@vandrel/framework/edit-form';
import { FormManager } from '@vandrel/framework/forms';
import { inject } from '@vandrel/framework/injector';
import { QelField } from '@vandrel/framework/kit/field';
import { FormIdContext } from '@vandrel/framework/kit/form';
import { useText } from '@vandrel/framework/locale';
import { ZrtFormError } from '@vandrel/zarnet/react/form-error';
import { observer } from 'mobx-react-lite';
import { useContext, useId } from 'react';
import type { AnsweredQuestion } from '../../data/assessments';
import type { ScoringValue } from '../../data/review-records';
import type { Key } from '../texts/en';
import { answerFieldName } from './questionnaire-controller';

interface QuestionFieldsProps {
  question: AnsweredQuestion;
  sectionIndex: number;
  questionIndex: number;
  scores: readonly ScoringValue[];
  score: string;
  written: string;
  field(name: string): EditedField<string, string>;
}

/**
 * Shows one question with its answer fields. It is an observer, so that typing an answer renders
 * only this question again.
 */
export const QuestionFields = observer(function QuestionFields({
  question,
  sectionIndex,
  questionIndex,
  scores,
  score,
  written,
  field,
}: QuestionFieldsProps) {
  const text = useText<Key>();
  const id = useId();
  const { isScoringRequired, isWrittenResponseRequired } = question;
  return (
    <li
      data-vndlautoid={`vandrel.app.humanresources.views.performanceManagement.prAssessmentQuestionsView.section.${sectionIndex}.questionCard`}
    >
      <p id={id}>{question.text}</p>
      {isScoringRequired && (
        <Scale
          name={answerFieldName('score', sectionIndex, questionIndex)}
          labelId={id}
          scores={scores}
          score={score}
          field={field}
        />
      )}
      {isWrittenResponseRequired && (
        <QelField
          name={answerFieldName('text', sectionIndex, questionIndex)}
          label="assessments.written"
        >
          {(control) => (
            <textarea
              {...control}
              rows={3}
              aria-describedby={id}
              value={written}
              onChange={({ target }) => field(control.name).onChange(target.value)}
            />
          )}
        </QelField>
      )}
      {!isScoringRequired && !isWrittenResponseRequired && (
        <p className="reviews-note">{text('assessments.noAnswer')}</p>
      )}
    </li>
  );
});

interface ScaleProps extends Pick<QuestionFieldsProps, 'scores' | 'score' | 'field'> {
  name: string;
  labelId: string;
}

const Scale = observer(function Scale({ name, labelId, scores, score, field }: ScaleProps) {
  const text = useText<Key>();
  const id = useId();
  const isWrong = inject(FormManager).isWrong(useContext(FormIdContext), name);
  const chosenScore = scores.find(({ value }) => `${value}` === score);
  const lowest = scores[0];
  const highest = scores.at(-1);
  const scoreText = ({ value, title }: ScoringValue) => (title ? `${value}, ${title}` : `${value}`);
  const rangeText = lowest && highest && `${scoreText(lowest)} – ${scoreText(highest)}`;
  return (
    <div
      className="assessments-scale"
      role="radiogroup"
      aria-labelledby={labelId}
      aria-describedby={isWrong ? id : undefined}
    >
      <div>
        {scores.map((one) => (
          <label key={one.id} title={one.title}>
            <input
              type="radio"
              name={name}
              required
              aria-label={scoreText(one)}
              checked={one === chosenScore}
              onChange={() => field(name).onChange(`${one.value}`)}
            />
            <span aria-hidden="true">{one.value}</span>
          </label>
        ))}
      </div>
      <small data-chosen={chosenScore && ''}>
        {chosenScore ? scoreText(chosenScore) : rangeText}
      </small>
      {isWrong && <ZrtFormError id={id}>{text('assessments.scoreMissing')}</ZrtFormError>}
    </div>
  );
});
