import { compact, uniq } from 'es-toolkit';
import {
  controlTypes,
  type FormGrouping,
  type FormPage,
  type FormQuestion,
  type FormSection,
  groupingTypes,
} from './records';

/** Rows that users can add and remove. They belong to a section, or are the codes of a grouping. */
export interface RepeatedRows {
  id: string;
  /** The names of these rows in an update. */
  lists: readonly string[];
  questions: AskedQuestion[];
}

export interface AskedQuestion extends FormQuestion {
  type: string;
  columns: number;
  section: FormSection;
  grouping: FormGrouping;
  repeat?: RepeatedRows;
  /** The expressions that can hide the question. One of them is enough. */
  hiddenBy: readonly string[];
}

/** "TEXT_QUESTION_2" is the type "TEXT_QUESTION", with a width of 2 columns. */
export function parseTypeAndCount(typed: string): [type: string, count: number] {
  const [, type = typed, count = 1] = /^(.+?)_(\d+)$/.exec(typed) ?? [];
  return [type, Number(count)];
}

/** Returns the section that has to be in edit mode to change the answer. */
export const editedSectionIdOf = ({ overrideId, section }: AskedQuestion): number =>
  overrideId ?? section.sectionId;

export const isRepeated = ({ componentType }: FormSection): boolean =>
  componentType === 'MULTI_ROW_SECTION';

/** True if the page is filled in once for each insurance contract. */
export const isOfCarriers = ({ sections }: FormPage): boolean =>
  sections.some(({ isSchedA }) => isSchedA);

export const isPhone = ({ componentType }: FormGrouping): boolean =>
  parseTypeAndCount(componentType)[0] === groupingTypes.phone;

/** The form as the service describes it. Questions can be found by key or id. */
export class Questionnaire {
  /** In the order in which pages are listed: 1, 2, 3, then 0, -1, -2. */
  readonly pages: readonly FormPage[];
  private readonly byKey = new Map<string, AskedQuestion>();
  private readonly byId = new Map<string, AskedQuestion>();
  private readonly repeats = new Map<string, RepeatedRows>();

  constructor(pages: readonly FormPage[]) {
    const named = pages.filter(({ pageId }) => pageId > 0);
    const others = pages.filter(({ pageId }) => pageId <= 0);
    this.pages = [
      ...named.sort((a, b) => a.pageId - b.pageId),
      ...others.sort((a, b) => b.pageId - a.pageId),
    ];
    for (const section of this.pages.flatMap(({ sections }) => sections)) this.addSection(section);
    // The extension is shown in the field of the ZIP code, so it is hidden whenever that field is.
    for (const { zipExtName, hiddenBy } of this.byKey.values()) {
      const extension = this.find(zipExtName ?? '');
      if (extension) Object.assign(extension, { hiddenBy, type: controlTypes.zipExtension });
    }
  }

  find(answerKey: string): AskedQuestion | undefined {
    return this.byKey.get(answerKey);
  }
  withId(questionId: string): AskedQuestion | undefined {
    return this.byId.get(questionId);
  }
  pageOf(id: number | undefined): FormPage | undefined {
    return this.pages.find(({ pageId }) => pageId === id);
  }
  sectionOf(id: number): FormSection | undefined {
    return this.pages.flatMap(({ sections }) => sections).find(({ sectionId }) => sectionId === id);
  }
  questionsIn({ groupings }: FormSection): AskedQuestion[] {
    return groupings.flatMap((grouping) => this.questionsOf(grouping));
  }
  /**
   * Returns the questions that can be edited with this section. Some belong to other sections, and
   * some questions of this section may be missing.
   */
  questionsEditedIn({ sectionId }: FormSection): AskedQuestion[] {
    return [...this.byKey.values()].filter((question) => editedSectionIdOf(question) === sectionId);
  }
  questionsOf({ questions }: FormGrouping): AskedQuestion[] {
    return compact(questions.map(({ answerKey }) => this.find(answerKey)));
  }
  /** Returns the rows of a section or grouping. */
  repeatOf(of: FormSection | FormGrouping): RepeatedRows | undefined {
    return this.repeats.get(idOf(of));
  }
  get allRepeats(): Iterable<RepeatedRows> {
    return this.repeats.values();
  }
  repeatsIn(section: FormSection): RepeatedRows[] {
    return compact([section, ...section.groupings].map((one) => this.repeatOf(one)));
  }

  private addSection(section: FormSection) {
    const transfer = section.action?.find((one) => one.type === 'PLAN_TRANSFER');
    const sectionRepeat = isRepeated(section)
      ? this.addRepeat(section, section.groupings)
      : undefined;
    for (const grouping of section.groupings) {
      const { componentType } = grouping;
      const [groupingType] = parseTypeAndCount(componentType);
      const isCodeList = groupingType === groupingTypes.codes;
      const codeRepeat =
        !sectionRepeat && isCodeList ? this.addRepeat(grouping, [grouping]) : undefined;
      const isOnlyForTransfers = transfer?.targets.some(
        (target) => target === groupingType || target === componentType,
      );
      const hiddenWithoutTransfer =
        transfer?.anchor && isOnlyForTransfers ? `N:${transfer.anchor}` : undefined;
      for (const question of grouping.questions)
        this.addQuestion(question, {
          section,
          grouping,
          repeat: sectionRepeat ?? codeRepeat,
          hiddenBy: compact([question.hideExpression, hiddenWithoutTransfer]),
        });
    }
  }

  private addQuestion(
    formQuestion: FormQuestion,
    context: Pick<AskedQuestion, 'section' | 'grouping' | 'repeat' | 'hiddenBy'>,
  ) {
    const [type, columns] = parseTypeAndCount(formQuestion.controlType);
    // Some services send the id as a number, but answers are stored by text.
    const questionId = `${formQuestion.questionId}`;
    const question: AskedQuestion = { ...formQuestion, questionId, type, columns, ...context };
    this.byKey.set(question.answerKey, question);
    this.byId.set(questionId, question);
    question.repeat?.questions.push(question);
  }

  private addRepeat(
    of: FormSection | FormGrouping,
    groupings: readonly FormGrouping[],
  ): RepeatedRows {
    const questions = groupings.flatMap((grouping) => grouping.questions);
    const lists = uniq(compact(questions.map(({ multRowKey }) => multRowKey)));
    const repeat = { id: lists.join(), lists, questions: [] };
    this.repeats.set(idOf(of), repeat);
    return repeat;
  }
}

const idOf = (of: FormSection | FormGrouping) =>
  'sectionId' in of ? `section ${of.sectionId}` : `grouping ${of.groupingId}`;
