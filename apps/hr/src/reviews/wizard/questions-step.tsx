import { QelAlert } from '@vandrel/framework/kit/alert';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelCard } from '@vandrel/framework/kit/card';
import { QelCheck, QelField } from '@vandrel/framework/kit/field';
import { RowTool } from '@vandrel/framework/kit/icon-button';
import { moved, QelReorderableList } from '@vandrel/framework/kit/reorderable-list';
import { QelRowMenu } from '@vandrel/framework/kit/row-menu';
import { useText } from '@vandrel/framework/locale';
import { observer } from 'mobx-react-lite';
import { useEffect, useState } from 'react';
import type { Question, ReviewerType, Section } from '../../data/review-records';
import {
  questionAnalytics,
  reviewWizardAnalytics,
  type SetupOrigin,
} from '../analytics/wizard-analytics';
import { questionSetupFactsOf, reviewFactsOf } from '../analytics/words';
import { openReviewDrawer } from '../drawers/open-drawer';
import type { SectionPlace } from '../model/draft';
import { areWeightsRight, isFromLibrary, isWeighted, questionsIn } from '../model/scoring';
import type { Key } from '../texts/en';
import { Description } from './fields';
import { StepFrame } from './step-form';
import { useDraft, useReviewWizard } from './wizard';

export const QuestionsStep = observer(function QuestionsStep() {
  const text = useText<Key>();
  const wizard = useReviewWizard();
  const draft = wizard.draft!;
  const type = wizard.editedReviewerType!;
  const { editableParts, review } = draft;
  const definition = review.definitions[type];
  if (!definition) return null;
  const { sections } = definition;
  const isLocked = !editableParts.questions;
  const setUp = (origin: SetupOrigin) => {
    questionAnalytics.openSetup(questionSetupFactsOf(review, type), origin);
    openReviewDrawer('prSectionSetupDrawer', { draft, type });
  };
  const addSection = () => {
    draft.addSection(type);
    questionAnalytics.addSection(questionSetupFactsOf(review, type));
  };
  const report = async () =>
    reviewWizardAnalytics.saveQuestions(reviewFactsOf(review), type, {
      sections: sections.length,
      questions: questionsIn(definition).length,
      isWeighted: isWeighted(definition),
      weights: sections.map(({ name, weight = 0 }) => `${name}: ${weight}%`).join(', '),
      button: text('reviews.questions.done'),
    });
  return (
    <StepFrame step="questions" work={report} next="reviews.questions.done">
      <h2 className="reviews-heading">
        {text(
          `vandrel.app.humanresources.performanceReview.reviewType.header.${type}SectionedTitle`,
        )}
      </h2>
      {!isLocked && <CopyOffer key={type} type={type} />}
      {!areWeightsRight(sections) && <WrongWeights type={type} onOpen={() => setUp('link')} />}
      {sections.map((section, index) => (
        <SectionCard
          key={section.sectionId}
          section={section}
          index={index}
          place={{ type, sectionId: section.sectionId! }}
          onSetUp={setUp}
        />
      ))}
      {!isLocked && (
        <div className="reviews-tools">
          <QelButton icon="cross-plus" text="reviews.section.add" onClick={addSection} />
          {sections.length > 1 && (
            <QelButton
              kind="tertiary"
              text="reviews.sections.setUp"
              onClick={() => setUp('card')}
            />
          )}
        </div>
      )}
      <Scoring type={type} />
    </StepFrame>
  );
});

/**
 * Offers to copy the questions of another reviewer type. It disappears for good once the user has
 * added a question.
 */
const CopyOffer = observer(function CopyOffer({ type }: { type: ReviewerType }) {
  const draft = useDraft();
  const isEmpty = questionsIn(draft.review.definitions[type]!).length === 0;
  const [isUntouched, setIsUntouched] = useState(isEmpty);
  const from = isEmpty && isUntouched ? draft.questionSourceFor(type) : undefined;
  useEffect(() => {
    if (!isEmpty) setIsUntouched(false);
  }, [isEmpty]);
  useEffect(() => {
    if (from) questionAnalytics.copyOffered(questionSetupFactsOf(draft.review, type), from);
  }, [draft, type, from]);
  if (!from) return null;
  const copy = () => {
    draft.copyQuestions(from, type);
    questionAnalytics.copyContent(questionSetupFactsOf(draft.review, type), from);
  };
  return (
    <QelAlert status="INFORMATION" text={`reviews.questions.copy.${from}` satisfies Key}>
      <QelButton size="small" text="reviews.questions.copy" onClick={copy} />
    </QelAlert>
  );
});

function WrongWeights({ type, onOpen }: { type: ReviewerType; onOpen(): void }) {
  const { review } = useDraft();
  useEffect(
    () => questionAnalytics.weightsWrong(questionSetupFactsOf(review, type)),
    [review, type],
  );
  return (
    <QelAlert status="WARNING" text="reviews.weights.wrong">
      <QelButton size="small" text="reviews.weights.change" onClick={onOpen} />
    </QelAlert>
  );
}

interface SectionCardProps {
  section: Section;
  /** The position of the section, starting at 0. */
  index: number;
  place: SectionPlace;
  onSetUp(origin: SetupOrigin): void;
}

const SectionCard = observer(function SectionCard({
  section,
  index,
  place,
  onSetUp,
}: SectionCardProps) {
  const text = useText<Key>();
  const draft = useDraft();
  const { editableParts, review } = draft;
  const { type } = place;
  const { name, description = '', weight, questions } = section;
  const { sections } = review.definitions[type]!;
  const isLocked = !editableParts.questions;
  const set = (change: Partial<Section>) => draft.change(() => Object.assign(section, change));
  const moveTo = (to: number) =>
    draft.change(({ definitions }) => {
      definitions[type]!.sections = moved(sections, index, to);
    });
  const remove = () => {
    draft.removeSection(place);
    questionAnalytics.removeSection(questionSetupFactsOf(review, type));
  };
  const options = () => {
    const up = { text: 'reviews.section.up', onClick: () => moveTo(index - 1) };
    const down = { text: 'reviews.section.down', onClick: () => moveTo(index + 1) };
    const isFirst = index === 0;
    const isLast = index === sections.length - 1;
    return [
      ...(isFirst ? [] : [up]),
      ...(isLast ? [] : [down]),
      { text: 'reviews.section.remove', onClick: remove },
    ];
  };
  const openLibrary = () => {
    questionAnalytics.addPredefined(questionSetupFactsOf(review, type), questions.length);
    openReviewDrawer('prReviewQuestionsDrawer', { draft, place });
  };
  const addOwnQuestion = () => {
    questionAnalytics.addOwn(questionSetupFactsOf(review, type), questions.length);
    openReviewDrawer('prCustomQuestionsDrawer', { draft, place });
  };
  const reportMenu = () => questionAnalytics.openSectionMenu(questionSetupFactsOf(review, type));
  const title = name.trim() || text('reviews.section.number', index + 1);
  const tools = sections.length > 1 && (
    <span className="reviews-tools">
      {isWeighted({ sections }) && (
        <QelButton
          kind="tertiary"
          size="small"
          text={`${weight ?? 0}%`}
          disabled={isLocked}
          onClick={() => onSetUp('percent')}
        />
      )}
      {!isLocked && (
        <QelRowMenu label={text('reviews.menu', title)} options={options} onOpen={reportMenu} />
      )}
    </span>
  );
  return (
    <QelCard header={title} headerActions={tools}>
      <div className="reviews-fields">
        {sections.length > 1 && (
          <QelField
            name={`section.${place.sectionId}`}
            label="reviews.section.name"
            required
            error="reviews.section.nameMissing"
            disabled={isLocked}
            value={name}
            onChange={(value) => set({ name: value })}
          />
        )}
        {(!isLocked || description) && (
          <Description
            id={`description-textarea${index}`}
            name={`description.${place.sectionId}`}
            value={description}
            disabled={isLocked}
            onChange={(value) => set({ description: value })}
          />
        )}
        {questions.length > 0 && <Questions section={section} type={type} title={title} />}
        {!isLocked && (
          <div className="reviews-tools">
            <QelButton icon="cross-plus" text="reviews.questions.library" onClick={openLibrary} />
            <QelButton
              icon="editing-pencil"
              text="reviews.questions.own"
              onClick={addOwnQuestion}
            />
          </div>
        )}
      </div>
    </QelCard>
  );
});

type AnswerKind = 'isScoringRequired' | 'isWrittenResponseRequired';
const answerKinds: readonly { kind: AnswerKind; label: Key }[] = [
  { kind: 'isScoringRequired', label: 'reviews.questions.score' },
  { kind: 'isWrittenResponseRequired', label: 'reviews.questions.written' },
];

const Questions = observer(function Questions({
  section,
  type,
  title,
}: {
  section: Section;
  type: ReviewerType;
  title: string;
}) {
  const text = useText<Key>();
  const draft = useDraft();
  const isLocked = !draft.editableParts.questions;
  const { questions } = section;
  const requireAnswer = (changed: readonly Question[], kind: AnswerKind, isOn: boolean) => {
    draft.change(() => {
      for (const question of changed) question[kind] = isOn;
    });
    questionAnalytics.chooseAnswer(questionSetupFactsOf(draft.review, type), {
      isOn,
      isAll: changed === questions,
      isWritten: kind === 'isWrittenResponseRequired',
      count: questions.filter((one) => one[kind]).length,
      all: questions.length,
    });
  };
  const move = (from: number, to: number) => {
    const { topic } = draft.wordsOf(type, questions[from]!);
    draft.change(() => Object.assign(section, { questions: moved(questions, from, to) }));
    questionAnalytics.moveQuestion(
      questionSetupFactsOf(draft.review, type),
      to > from,
      topic,
      questions.length,
    );
  };
  return (
    <>
      {questions.length > 1 && !isLocked && (
        <div className="reviews-all">
          <span>{text('reviews.questions.all')}</span>
          {answerKinds.map(({ kind, label }) => (
            <QelCheck
              key={kind}
              name=""
              label={label}
              value={questions.every((question) => question[kind])}
              onChange={(isOn) => requireAnswer(questions, kind, isOn)}
            />
          ))}
        </div>
      )}
      <QelReorderableList
        label={title}
        items={questions}
        idOf={({ questionId }) => questionId}
        nameOf={(question) => draft.wordsOf(type, question).text}
        isFixed={isLocked}
        onMove={move}
      >
        {(question) => (
          <QuestionRow
            question={question}
            place={{ type, sectionId: section.sectionId! }}
            isLocked={isLocked}
            onRequire={(kind, isOn) => requireAnswer([question], kind, isOn)}
          />
        )}
      </QelReorderableList>
    </>
  );
});

interface QuestionRowProps {
  question: Question;
  place: SectionPlace;
  isLocked: boolean;
  onRequire(kind: AnswerKind, isOn: boolean): void;
}

const QuestionRow = observer(function QuestionRow({
  question,
  place,
  isLocked,
  onRequire,
}: QuestionRowProps) {
  const text = useText<Key>();
  const draft = useDraft();
  const { type } = place;
  const { text: questionText, topic } = draft.wordsOf(type, question);
  const remove = () => {
    draft.removeQuestion(place, question);
    questionAnalytics.removeQuestion(questionSetupFactsOf(draft.review, type), {
      isPredefined: isFromLibrary(question),
      isInDrawer: false,
      topic,
    });
  };
  const edit = () => {
    questionAnalytics.editQuestion(questionSetupFactsOf(draft.review, type), topic);
    openReviewDrawer('prCustomQuestionsDrawer', { draft, place, question });
  };
  return (
    <div className="reviews-question">
      <span className="zrt-lines">
        {questionText}
        {topic && <small>{topic}</small>}
      </span>
      <span className="reviews-ways">
        {answerKinds.map(({ kind, label }) => (
          <QelCheck
            key={kind}
            name={kind}
            label={label}
            value={question[kind]}
            disabled={isLocked}
            onChange={(isOn) => onRequire(kind, isOn)}
          />
        ))}
      </span>
      {!isLocked && (
        <span className="reviews-row-tools">
          {!isFromLibrary(question) && (
            <RowTool
              icon="editing-pencil"
              label={text('reviews.questions.edit', questionText)}
              onClick={edit}
            />
          )}
          <RowTool
            icon="cross-close"
            label={text('reviews.questions.remove', questionText)}
            onClick={remove}
          />
        </span>
      )}
    </div>
  );
});

const Scoring = observer(function Scoring({ type }: { type: ReviewerType }) {
  const draft = useDraft();
  const title = draft.scoringTitle(type);
  const open = () => {
    questionAnalytics.openScoring(questionSetupFactsOf(draft.review, type), title);
    openReviewDrawer('prScoringOptionsDrawer', { draft, type });
  };
  return (
    <QelCard
      autoId={`vandrel.app.humanresources.performanceReviews.questions.${type}`}
      header="reviews.scoring"
      description={title}
      headerActions={
        draft.editableParts.questions && <QelButton text="reviews.scoring.change" onClick={open} />
      }
    />
  );
});
