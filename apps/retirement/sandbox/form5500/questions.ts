import {
  controlTypes,
  type FormGrouping,
  type FormPage,
  type FormQuestion,
  type FormSection,
  groupingTypes,
} from '../../src/form5500/records';

type Question = Omit<FormQuestion, 'questionId'>;
type Grouping = Omit<FormGrouping, 'groupingId' | 'questions'> & { questions: readonly Question[] };
type Section = Omit<FormSection, 'groupings'> & { groupings: readonly Grouping[] };
type More = Partial<Omit<Question, 'answerKey' | 'controlType'>>;
type Rules = NonNullable<Question['validationRules']>;

const kind =
  (controlType: string, usual: More = {}) =>
  (answerKey: string, displayName?: string, more: More = {}): Question => ({
    answerKey,
    controlType,
    displayName,
    ...usual,
    ...more,
  });

export const textQuestion = kind(controlTypes.text, { maxLength: 70 });
export const textAreaQuestion = kind(controlTypes.area, { maxLength: 1000 });
export const dateQuestion = kind(controlTypes.date);
export const currencyQuestion = kind(controlTypes.currency);
export const integerQuestion = kind(controlTypes.integer);
export const codeQuestion = kind(controlTypes.code);
export const radioQuestion = kind(controlTypes.radio);
export const yesOrNo = kind(controlTypes.radio, {
  responseTextMap: [
    { displayText: 'Yes', value: 'Y' },
    { displayText: 'No', value: 'N' },
  ],
});
export const checkboxQuestion = (answerKey: string, displayText: string, more?: More): Question =>
  kind(controlTypes.checkbox, { responseTextMap: [{ displayText, value: 'Y', falseValue: 'N' }] })(
    answerKey,
    undefined,
    more,
  );

export const requiredRule: Rules = { required: ['true', 'This question needs an answer.'] };
export const employerNumberRule: Rules = {
  patternEmployerNumber: ['^\\d{2}-?\\d{7}$', 'Write the number like 12-3456789.'],
};
export const digitsRule = (count: number): Rules => ({
  patternDigits: [`^\\d{${count}}$`, `This number has ${count} digits.`],
});

/** Returns the questions for a ZIP code and its extension. Both are shown as one field. */
export const zipQuestions = (answerKey: string, more: More = {}): Question[] => [
  kind(controlTypes.zip, { zipExtName: `${answerKey}_EXT` })(answerKey, 'ZIP code', more),
  kind(controlTypes.zipExtension, { hideExpression: 'true' })(`${answerKey}_EXT`),
];
/** A phone number that is stored as three answers. */
export const phoneGrouping = (answerKey: string, displayName: string): Grouping => ({
  componentType: groupingTypes.phone,
  displayName,
  questions: Object.entries({ AREA: 3, EXCH: 3, EXT: 4 }).map(([part, count]) =>
    kind(controlTypes.phonePart)(`${answerKey}_${part}`, undefined, {
      validationRules: { ...requiredRule, ...digitsRule(count) },
    }),
  ),
});

/** Shows questions side by side, in this number of columns. */
export const questionGrouping = (
  columns: number,
  list: readonly Question[],
  more: Partial<Grouping> = {},
): Grouping => ({
  componentType: columns > 1 ? `${groupingTypes.questions}_${columns}` : groupingTypes.questions,
  ...more,
  questions: list,
});
export const checkboxGrouping = (
  displayName: string | undefined,
  list: readonly Question[],
): Grouping => ({
  componentType: groupingTypes.checkboxes,
  displayName,
  questions: list,
});

/** Returns a page, and gives ids to everything on it. */
export const formPage = (
  pageId: number,
  displayKey: string,
  displayName: string,
  sections: readonly Section[],
): FormPage => ({
  pageId,
  displayKey,
  displayName,
  sections: sections.map((section) => {
    let questionCount = 0;
    return {
      ...section,
      groupings: section.groupings.map((grouping, index) => ({
        ...grouping,
        groupingId: section.sectionId * 1000 + index + 1,
        questions: grouping.questions.map((question) => {
          questionCount += 1;
          return { ...question, questionId: `${section.sectionId * 1000 + questionCount}` };
        }),
      })),
    };
  }),
});

const generic = { componentType: 'GENERIC_SECTION', summaryType: 'NORMAL' } as const;
export const formSection = (
  sectionId: number,
  displayName: string,
  groupings: readonly Grouping[],
  more: Partial<Omit<FormSection, 'groupings'>> = {},
): Section => ({ ...generic, sectionId, displayName, ...more, groupings });

/** Returns a section whose questions are repeated in rows. The rows are stored under `rowsKey`. */
export const multiRowSection = (
  sectionId: number,
  displayName: string,
  rowsKey: string,
  groupings: readonly Grouping[],
  more: Partial<Omit<FormSection, 'groupings'>> = {},
): Section =>
  formSection(
    sectionId,
    displayName,
    groupings.map((grouping) => ({
      ...grouping,
      questions: grouping.questions.map((one) => ({ ...one, multRowKey: rowsKey })),
    })),
    { componentType: 'MULTI_ROW_SECTION', ...more },
  );
