import { useController } from '@vandrel/framework/controller';
import { EditDrawer } from '@vandrel/framework/edit-drawer';
import { objection } from '@vandrel/framework/errors';
import { EditDrawerFrame } from '@vandrel/framework/kit/edit-drawer-frame';
import { QelCheck, QelField } from '@vandrel/framework/kit/field';
import { observer } from 'mobx-react-lite';
import { useId } from 'react';
import type { Question, ReviewDefinition } from '../../data/review-records';
import { questionAnalytics } from '../analytics/wizard-analytics';
import { questionSetupFactsOf } from '../analytics/words';
import { newQuestionId } from '../model/draft';
import type { OwnQuestionDrawerContext } from './open-drawer';

interface QuestionForm {
  text: string;
  topic: string;
  isScoringRequired: boolean;
  isWrittenResponseRequired: boolean;
}

function formOf({ draft, place, question }: OwnQuestionDrawerContext): QuestionForm {
  const words = question ? draft.wordsOf(place.type, question) : { text: '', topic: '' };
  const { isScoringRequired = true, isWrittenResponseRequired = false } = question ?? {};
  return { ...words, isScoringRequired, isWrittenResponseRequired };
}

const createQuestionForm = () =>
  new EditDrawer<QuestionForm, OwnQuestionDrawerContext>({
    open: formOf,
    save(value, context) {
      const { text, topic, isScoringRequired, isWrittenResponseRequired } = value;
      const { draft, place, question } = context;
      const initialForm = formOf(context);
      if (!isScoringRequired && !isWrittenResponseRequired)
        throw objection('reviews.questions.noAnswer');
      draft.change(({ definitions }) => {
        const definition = definitions[place.type]!;
        const changed = {
          text: text.trim(),
          topicId: findOrAddTopic(definition, topic.trim()),
          isScoringRequired,
          isWrittenResponseRequired,
        };
        if (question) Object.assign(question satisfies Question, changed);
        else
          draft
            .sectionAt(place)!
            .questions.push({ questionId: newQuestionId(definition), ...changed });
      });
      if (!question) return;
      const fieldNames = Object.keys(value) as (keyof QuestionForm)[];
      const changedFields = fieldNames.filter((name) => value[name] !== initialForm[name]);
      questionAnalytics.saveQuestion(
        questionSetupFactsOf(draft.review, place.type),
        topic,
        changedFields.length,
      );
    },
    onLeave({ cause }, { draft, place, question }) {
      if (!question || cause === 'saved') return;
      const { topic } = draft.wordsOf(place.type, question);
      questionAnalytics.cancelQuestion(
        questionSetupFactsOf(draft.review, place.type),
        topic,
        cause === 'closeButton',
      );
    },
  });

/**
 * Returns the ID of the topic with this title, and adds the topic if it is new. Topics of the
 * company's own questions are saved with the review.
 */
function findOrAddTopic(definition: ReviewDefinition, title: string): number | undefined {
  if (!title) return undefined;
  definition.topics ??= [];
  const { topics } = definition;
  const known = topics.find((topic) => topic.title.toLowerCase() === title.toLowerCase());
  if (known) return known.topicId;
  const topicId = Math.min(0, ...topics.map((topic) => topic.topicId)) - 1;
  topics.push({ topicId, title });
  return topicId;
}

export const OwnQuestionDrawer = observer(function OwnQuestionDrawer() {
  const topics = useId();
  const edit = useController(createQuestionForm);
  const { draft, place, question } = edit.context ?? {};
  return (
    <EditDrawerFrame
      edit={edit}
      title={question ? 'reviews.question.change' : 'reviews.questions.own'}
    >
      {() => (
        <>
          <QelField
            {...edit.field('text')}
            rows={3}
            label="reviews.question"
            required
            error="reviews.question.missing"
          />
          <QelField {...edit.field('topic')} label="reviews.question.topic">
            {(control) => <input {...control} list={topics} maxLength={80} />}
          </QelField>
          <datalist id={topics}>
            {[
              ...(draft?.setupData.library ?? []),
              ...(draft?.review.definitions[place!.type]?.topics ?? []),
            ].map(({ topicId, title }) => (
              <option key={topicId} value={title} />
            ))}
          </datalist>
          <QelCheck {...edit.field('isScoringRequired')} label="reviews.questions.score" />
          <QelCheck
            {...edit.field('isWrittenResponseRequired')}
            label="reviews.questions.written"
          />
        </>
      )}
    </EditDrawerFrame>
  );
});
