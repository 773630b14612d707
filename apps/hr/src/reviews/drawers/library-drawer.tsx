import { textMatcher } from '@vandrel/core/search-text';
import { useController } from '@vandrel/framework/controller';
import { EditDrawer } from '@vandrel/framework/edit-drawer';
import { EditDrawerFrame } from '@vandrel/framework/kit/edit-drawer-frame';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { QelCheck } from '@vandrel/framework/kit/field';
import { useText } from '@vandrel/framework/locale';
import { ZrtInputContainer } from '@vandrel/zarnet/react/input-container';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import type { QuestionTopic } from '../../data/review-records';
import { questionAnalytics } from '../analytics/wizard-analytics';
import { questionSetupFactsOf } from '../analytics/words';
import { isFromLibrary, questionsIn } from '../model/scoring';
import type { Key } from '../texts/en';
import type { QuestionsDrawerContext } from './open-drawer';

interface Chosen {
  ids: readonly number[];
}

const idsIn = ({ draft, place }: QuestionsDrawerContext) =>
  draft.sectionAt(place)!.questions.flatMap((one) => (isFromLibrary(one) ? one.questionId! : []));

const library = () =>
  new EditDrawer<Chosen, QuestionsDrawerContext>({
    open: (context) => ({ ids: idsIn(context) }),
    save({ ids }, context) {
      const { draft, place } = context;
      const before = idsIn(context);
      draft.change(() => {
        const section = draft.sectionAt(place)!;
        const added = ids.filter((id) => !before.includes(id));
        section.questions = [
          ...section.questions.filter(
            (one) => !isFromLibrary(one) || ids.includes(one.questionId!),
          ),
          ...added.map((questionId) => ({
            questionId,
            topicId: draft.setupData.library.find(({ questions }) =>
              questions.some((one) => one.questionId === questionId),
            )?.topicId,
            isScoringRequired: true,
            isWrittenResponseRequired: false,
          })),
        ];
      });
    },
  });

const found = (topics: readonly QuestionTopic[], words: string): readonly QuestionTopic[] => {
  const isMeant = textMatcher(words);
  return topics
    .map((topic) =>
      isMeant(topic.title)
        ? topic
        : { ...topic, questions: topic.questions.filter(({ text }) => isMeant(text)) },
    )
    .filter(({ questions }) => questions.length > 0);
};

/** Lets the user choose questions from the library, which are grouped by topic. */
export const LibraryDrawer = observer(function LibraryDrawer() {
  const text = useText<Key>();
  const edit = useController(library);
  const [words, setWords] = useState('');
  return (
    <EditDrawerFrame edit={edit} title="reviews.library" save="qel.core.label.apply">
      {({ ids }) => {
        const { draft, place } = edit.context!;
        const definition = draft.review.definitions[place.type]!;
        const here = new Set(idsIn(edit.context!));
        const elsewhere = new Set(
          questionsIn(definition).flatMap(({ questionId = 0 }) =>
            here.has(questionId) ? [] : questionId,
          ),
        );
        const choose = (id: number, topic: string, isIn: boolean) => {
          edit.member('ids', id).onChange(isIn);
          const of = questionSetupFactsOf(draft.review, place.type);
          if (!isIn) questionAnalytics.removeQuestion(of, true, true, of.questions, topic);
        };
        const topics = found(draft.setupData.library, words);
        return (
          <>
            <ZrtInputContainer>
              <input
                type="search"
                aria-label={text('reviews.library.search')}
                placeholder={text('reviews.library.search')}
                value={words}
                onChange={({ target }) => setWords(target.value)}
              />
            </ZrtInputContainer>
            {topics.length === 0 && <QelEmptyStateMessage title="qel.core.selector.notFound" />}
            {topics.map(({ topicId, title, questions }) => (
              <fieldset key={topicId} className="reviews-group">
                <legend>{title}</legend>
                {questions.map(({ questionId, text: question }) => (
                  <QelCheck
                    key={questionId}
                    name={`question.${questionId}`}
                    label={question}
                    value={ids.includes(questionId) || elsewhere.has(questionId)}
                    disabled={elsewhere.has(questionId)}
                    onChange={(isIn) => choose(questionId, title, isIn)}
                  />
                ))}
              </fieldset>
            ))}
          </>
        );
      }}
    </EditDrawerFrame>
  );
});
