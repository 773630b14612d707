import { compact, uniq } from 'es-toolkit';
import { controlTypes, type FormGrouping, type FormPage, type FormQuestion, type FormSection, groupingTypes } from './records';

/** Rows that can be added and removed: a section of them, or the codes of one grouping. */
export interface RepeatedRows {
  id: string;
  /** How an update names them. */
  lists: readonly string[];
  questions: AskedQuestion[];
}

export interface AskedQuestion extends FormQuestion {
  type: string;
  columns: number;
  section: FormSection;
  grouping: FormGrouping;
  repeat?: RepeatedRows;
  /** Each of them may hide it. */
  hiddenBy: readonly string[];
}

/** "TEXT_QUESTION_2" is a type and the columns that it takes. */
export function parseTypeAndCount(typed: string): [type: string, count: number] {
  const [, type = typed, count = 1] = /^(.+?)_(\d+)$/.exec(typed) ?? [];
  return [type, Number(count)];
}

/** The section that has to be in edit for it. */
export const editedSectionIdOf = ({ overrideId, section }: AskedQuestion): number => overrideId ?? section.sectionId;

export const isRepeated = ({ componentType }: FormSection): boolean => componentType === 'MULTI_ROW_SECTION';

/** Whether it is filled in once for each insurance contract. */
export const isOfCarriers = ({ sections }: FormPage): boolean => sections.some(({ isSchedA }) => isSchedA);

export const isPhone = ({ componentType }: FormGrouping): boolean => parseTypeAndCount(componentType)[0] === groupingTypes.phone;

/** The form as the service describes it, with each question where it is looked for. */
export class Questionnaire {
  /** As they are listed: 1, 2, 3, then 0, -1, -2. */
  readonly pages: readonly FormPage[];
  private readonly byKey = new Map<string, AskedQuestion>();
  private readonly byId = new Map<string, AskedQuestion>();
  private readonly repeats = new Map<string, RepeatedRows>();

  constructor(pages: readonly FormPage[]) {
    const named = pages.filter(({ pageId }) => pageId > 0);
    const others = pages.filter(({ pageId }) => pageId <= 0);
    this.pages = [...named.sort((a, b) => a.pageId - b.pageId), ...others.sort((a, b) => b.pageId - a.pageId)];
    for (const section of this.pages.flatMap(({ sections }) => sections)) this.place(section);
    // Never by itself on the page, an extension comes and goes with its ZIP code.
    for (const { zipExtName, hiddenBy } of this.byKey.values())
      Object.assign(this.byKey.get(zipExtName ?? '') ?? {}, { hiddenBy, type: controlTypes.zipExtension });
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
    return groupings.flatMap((grouping) => this.askedIn(grouping));
  }
  /** With others that can be changed while this section is in edit, and without those that can’t. */
  questionsEditedIn({ sectionId }: FormSection): AskedQuestion[] {
    return [...this.byKey.values()].filter((asked) => editedSectionIdOf(asked) === sectionId);
  }
  askedIn({ questions }: FormGrouping): AskedQuestion[] {
    return compact(questions.map(({ answerKey }) => this.find(answerKey)));
  }
  /** The rows that a section or a grouping consists of. */
  repeatOf(of: FormSection | FormGrouping): RepeatedRows | undefined {
    return this.repeats.get(idOf(of));
  }
  get allRepeats(): Iterable<RepeatedRows> {
    return this.repeats.values();
  }
  repeatsIn(section: FormSection): RepeatedRows[] {
    return compact([section, ...section.groupings].map((one) => this.repeatOf(one)));
  }

  private place(section: FormSection) {
    const transfer = section.action?.find((one) => one.type === 'PLAN_TRANSFER');
    const rows = isRepeated(section) ? this.repeat(section, section.groupings) : undefined;
    for (const grouping of section.groupings) {
      const [groupingType] = parseTypeAndCount(grouping.componentType);
      const repeat = rows ?? (groupingType === groupingTypes.codes ? this.repeat(grouping, [grouping]) : undefined);
      const isTransferred = transfer?.anchor && transfer.targets.some((target) => [groupingType, grouping.componentType].includes(target));
      for (const question of grouping.questions) {
        const [type, columns] = parseTypeAndCount(question.controlType);
        const hiddenBy = compact([question.hideExpression, isTransferred && `N:${transfer.anchor}`]);
        // Answers stand below the ids of their questions, which may be numbers.
        const asked: AskedQuestion = {
          ...question,
          questionId: `${question.questionId}`,
          type,
          columns,
          section,
          grouping,
          repeat,
          hiddenBy,
        };
        this.byKey.set(question.answerKey, asked);
        this.byId.set(asked.questionId, asked);
        repeat?.questions.push(asked);
      }
    }
  }

  private repeat(of: FormSection | FormGrouping, groupings: readonly FormGrouping[]): RepeatedRows {
    const lists = uniq(compact(groupings.flatMap(({ questions }) => questions.map(({ multRowKey }) => multRowKey))));
    const repeat = { id: lists.join(), lists, questions: [] };
    this.repeats.set(idOf(of), repeat);
    return repeat;
  }
}

const idOf = (of: FormSection | FormGrouping) => ('sectionId' in of ? `section ${of.sectionId}` : `grouping ${of.groupingId}`);
