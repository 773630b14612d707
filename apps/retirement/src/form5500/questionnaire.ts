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
    for (const section of this.pages.flatMap(({ sections }) => sections)) this.place(section);
    // The extension is shown in the field of the ZIP code, so it is hidden whenever that field is.
    for (const { zipExtName, hiddenBy } of this.byKey.values())
      Object.assign(this.byKey.get(zipExtName ?? '') ?? {}, {
        hiddenBy,
        type: controlTypes.zipExtension,
      });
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
  /**
   * Returns the questions that can be edited with this section. Some belong to other sections, and
   * some questions of this section may be missing.
   */
  questionsEditedIn({ sectionId }: FormSection): AskedQuestion[] {
    return [...this.byKey.values()].filter((asked) => editedSectionIdOf(asked) === sectionId);
  }
  askedIn({ questions }: FormGrouping): AskedQuestion[] {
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

  private place(section: FormSection) {
    const transfer = section.action?.find((one) => one.type === 'PLAN_TRANSFER');
    const rows = isRepeated(section) ? this.repeat(section, section.groupings) : undefined;
    for (const grouping of section.groupings) {
      const [groupingType] = parseTypeAndCount(grouping.componentType);
      const repeat =
        rows ??
        (groupingType === groupingTypes.codes ? this.repeat(grouping, [grouping]) : undefined);
      const isTransferred =
        transfer?.anchor &&
        transfer.targets.some((target) => [groupingType, grouping.componentType].includes(target));
      for (const question of grouping.questions) {
        const [type, columns] = parseTypeAndCount(question.controlType);
        const hiddenBy = compact([
          question.hideExpression,
          isTransferred && `N:${transfer.anchor}`,
        ]);
        // Some services send the id as a number, but answers are stored by text.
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
    const lists = uniq(
      compact(groupings.flatMap(({ questions }) => questions.map(({ multRowKey }) => multRowKey))),
    );
    const repeat = { id: lists.join(), lists, questions: [] };
    this.repeats.set(idOf(of), repeat);
    return repeat;
  }
}

const idOf = (of: FormSection | FormGrouping) =>
  'sectionId' in of ? `section ${of.sectionId}` : `grouping ${of.groupingId}`;
