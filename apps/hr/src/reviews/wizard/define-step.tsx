import { QelIcon } from '@vandrel/framework/kit/icon';
import { QelCardList, QelRow } from '@vandrel/framework/kit/rows';
import { useText } from '@vandrel/framework/locale';
import { observer } from 'mobx-react-lite';
import { questionsIn } from '../model/scoring';
import type { Key } from '../texts/en';
import { questionsFault } from './faults';
import { StepForm } from './step-form';
import { useReviewWizard } from './wizard';

export const DefineStep = observer(function DefineStep() {
  const text = useText<Key>();
  const wizard = useReviewWizard();
  const { review, chosenReviewerTypes, editableParts } = wizard.draft!;
  return (
    <StepForm
      step="define"
      title="reviews.define.title"
      description={editableParts.questions ? 'reviews.define.text' : 'reviews.define.locked'}
    >
      <QelCardList>
        {chosenReviewerTypes.map((type) => {
          const definition = review.definitions[type]!;
          const questions = questionsIn(definition).length;
          const fault =
            editableParts.questions && questions > 0 ? questionsFault(definition) : undefined;
          const counts =
            questions > 0
              ? text('reviews.define.counts', questions, definition.sections.length)
              : text('reviews.define.none');
          return (
            <QelRow
              key={type}
              isFaulty={fault !== undefined}
              autoId={`reviews.define.${type}`}
              onOpen={() => void wizard.openQuestionsFor(type)}
            >
              <span className="zrt-lines">
                {text(`vandrel.app.humanresources.label.${type}`)}
                <small>{fault ? text(fault) : counts}</small>
              </span>
              <QelIcon name="arrow-line-right" />
            </QelRow>
          );
        })}
      </QelCardList>
    </StepForm>
  );
});
