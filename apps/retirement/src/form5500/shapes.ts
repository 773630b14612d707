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

const sectionIn = (section: FormSection): FormSection => ({
  ...section,
  groupings: (section.groupings ?? []).map((grouping) => ({
    ...grouping,
    questions: grouping.questions ?? [],
  })),
});
const pageIn = (page: FormPage): FormPage => ({
  ...page,
  sections: (page.sections ?? []).map(sectionIn),
});

export const pagesOf = async (filing: Filing): Promise<FormPage[]> => {
  const pages = await ask.rows<FormPage>(filing, filingRels.form, { suffix: '/pages' });
  return pages.map(pageIn);
};

const textsIn = (answers: Answers | null | undefined): Answers =>
  mapValues(answers ?? {}, (answer) =>
    typeof answer === 'number' ? `${answer}` : (answer ?? null),
  );
const setIn = ({ standard, rows }: Partial<AnswerSet>): AnswerSet => ({
  standard: textsIn(standard),
  rows: mapValues(rows ?? {}, (list) => mapValues(list ?? {}, textsIn)),
});
export const answersIn = ({
  scheduleA,
  status,
  findings,
  ...own
}: Partial<FilingAnswers>): FilingAnswers => ({
  ...setIn(own),
  scheduleA: mapValues(scheduleA ?? {}, (set) => setIn(set ?? {})),
  status: { content: { status: status?.content?.status ?? {} } },
  findings: (findings ?? []).map((finding) => ({
    ...finding,
    sectionIds: finding.sectionIds ?? [],
    pageIds: finding.pageIds ?? [],
    answerKeys: finding.answerKeys ?? [],
  })),
});
export const answersOf = async (filing: Filing): Promise<FilingAnswers> =>
  answersIn(await ask.record<FilingAnswers>(filing, filingRels.form, { suffix: '/answers' }));
