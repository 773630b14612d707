import { mapValues } from 'es-toolkit';
import { ask } from '../shared/remote';
import {
  type AnswerSet,
  type Answers,
  type Filing,
  type FilingAnswers,
  type FormPage,
  type FormSection,
  filingRels,
} from './records';

// Fills in missing lists and turns numbers into texts. Services may leave out empty lists, but the
// rules of the return need them.

const completeSection = (section: FormSection): FormSection => ({
  ...section,
  groupings: (section.groupings ?? []).map((grouping) => ({
    ...grouping,
    questions: grouping.questions ?? [],
  })),
});
const completePage = (page: FormPage): FormPage => ({
  ...page,
  sections: (page.sections ?? []).map(completeSection),
});

export const loadPages = async (filing: Filing): Promise<FormPage[]> => {
  const pages = await ask.rows<FormPage>(filing, filingRels.form, { suffix: '/pages' });
  return pages.map(completePage);
};

const answersAsTexts = (answers: Answers | null | undefined): Answers =>
  mapValues(answers ?? {}, (answer) =>
    typeof answer === 'number' ? `${answer}` : (answer ?? null),
  );
const completeAnswerSet = ({ standard, rows }: Partial<AnswerSet>): AnswerSet => ({
  standard: answersAsTexts(standard),
  rows: mapValues(rows ?? {}, (list) => mapValues(list ?? {}, answersAsTexts)),
});
export const completeAnswers = ({
  scheduleA,
  status,
  findings,
  ...planAnswers
}: Partial<FilingAnswers>): FilingAnswers => ({
  ...completeAnswerSet(planAnswers),
  scheduleA: mapValues(scheduleA ?? {}, (set) => completeAnswerSet(set ?? {})),
  status: { content: { status: status?.content?.status ?? {} } },
  findings: (findings ?? []).map((finding) => ({
    ...finding,
    sectionIds: finding.sectionIds ?? [],
    pageIds: finding.pageIds ?? [],
    answerKeys: finding.answerKeys ?? [],
  })),
});
export const loadAnswers = async (filing: Filing): Promise<FilingAnswers> => {
  const answers = await ask.record<FilingAnswers>(filing, filingRels.form, { suffix: '/answers' });
  return completeAnswers(answers);
};
