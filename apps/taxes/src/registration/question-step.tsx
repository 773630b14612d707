import { QelCard } from '@vandrel/framework/kit/card';
import { QelRadios } from '@vandrel/framework/kit/field';
import { StepFoot } from '@vandrel/framework/kit/steps';
import { useText } from '@vandrel/framework/locale';
import { observer } from 'mobx-react-lite';
import { AgencyDetailsCard } from '../shared/agency-details-card';
import { useGuide } from './guide';
import { GuideForm } from './guide-form';
import { ids, questionTestIds } from './ids';
import { numberNameOf } from './names';
import type { Key } from './texts/en';
import type { Answers, Question } from './way';

const options: { readonly [Name in Question]: readonly NonNullable<Answers[Name]>[] } = {
  isRegistered: ['YES', 'NOT_YET'],
  hasNumber: ['YES', 'UNKNOWN', 'NOT_YET'],
  by: ['AGENCY', 'MIDDESK'],
};

/**
 * The first step, which asks whether the company is registered with the agency and has a number.
 */
export const QuestionStep = observer(function QuestionStep() {
  const text = useText<Key>();
  const guide = useGuide();
  const { agency, answers, questions } = guide;
  const hasNotRegistered = answers.isRegistered === 'NOT_YET';
  const labels = {
    isRegistered: text('taxes.registration.isRegistered'),
    hasNumber: text('taxes.registration.hasNumber', numberNameOf(agency)),
    by: text(hasNotRegistered ? 'taxes.registration.byNext' : 'taxes.registration.by'),
  };
  return (
    <GuideForm step="question">
      <AgencyDetailsCard agency={agency} collapsible />
      <QelCard>
        {questions.map((question) => (
          <QelRadios
            key={question}
            name={question}
            label={labels[question]}
            required
            error="taxes.registration.choose"
            value={answers[question]}
            options={options[question].map(
              (answer) => [answer, `taxes.registration.${question}.${answer}`] as const,
            )}
            autoId={ids.REGISTRATION_STATUS + questionTestIds[question]}
            partsId={`${ids.REGISTRATION_STATUS}${questionTestIds[question]}.answer`}
            onChange={(answer) => guide.answer(question, answer)}
          />
        ))}
      </QelCard>
      <StepFoot work={guide.saveApplication} />
    </GuideForm>
  );
});
