import { formatFieldValue, QuestionType } from '@vandrel/quon/dynamic-forms';
import { pdfFileOf, type TitledTable } from '@vandrel/sandbox/files';
import { compact, groupBy, sortBy } from 'es-toolkit';
import {
  controlTypes,
  type Form8955Field,
  type FormPage,
  type FormSection,
  form8955Fields,
  groupingTypes,
} from '../../src/form5500/records';
import type { AreaRequest } from '../asked';
import type { AnswerBook, AnswerPlace } from './answers';
import type { FilingBook } from './filing';
import { allQuestions, type PlacedQuestion } from './questionnaire';

const maxLineLength = 60;
/** Splits a long text into several rows, between words where possible. */
function rowsFor(label: string, text: string): string[][] {
  const wholeWords = `\\S.{0,${maxLineLength - 1}}(?=\\s|$)`;
  const partOfLongWord = `\\S{1,${maxLineLength}}`;
  const lines = text.match(new RegExp(`${wholeWords}|${partOfLongWord}`, 'g')) ?? [''];
  return lines.map((line, index) => [index === 0 ? label : '', line]);
}

function printedTextOf(
  answers: AnswerBook,
  { grouping, question }: PlacedQuestion,
  place: AnswerPlace,
): string {
  const { answerKey, controlType, responseTextMap = [], zipExtName } = question;
  const answer = answers.text(answerKey, place);
  // The ZIP code extension is printed with the ZIP code.
  if (controlType === controlTypes.zipExtension) return '';
  if (grouping.componentType === groupingTypes.phone) {
    // The parts of a phone number are printed together, with the first part.
    if (question !== grouping.questions[0]) return '';
    const number = grouping.questions.map((part) => answers.text(part.answerKey, place)).join('');
    return formatFieldValue(QuestionType.TEL_GROUPING, number);
  }
  if (responseTextMap.length > 0)
    return responseTextMap.find(({ value }) => value === answer)?.displayText ?? '';
  return formatFieldValue(
    controlType,
    answer + (zipExtName ? answers.text(zipExtName, place) : ''),
  );
}

/** Returns the answers in a section as they are printed, without the empty ones. */
function printedAnswersIn(answers: AnswerBook, section: FormSection) {
  const questions = allQuestions.filter((question) => question.section === section);
  const printedAnswers = questions.flatMap((question) =>
    answers.placesOf(question).map((place) => ({
      ...question,
      place,
      text: printedTextOf(answers, question, place),
    })),
  );
  return printedAnswers.filter(({ text }) => text);
}

/** Prints a section. It is repeated with its title for each insurance carrier and row. */
function rowsOfSection(answers: AnswerBook, section: FormSection): string[][] {
  const isRepeated = section.isSchedA || section.componentType === 'MULTI_ROW_SECTION';
  const answersByPlace = groupBy(printedAnswersIn(answers, section), ({ place }) =>
    isRepeated ? `${place.carrier}:${place.row}` : 'all',
  );
  return Object.values(answersByPlace).flatMap((answersAtPlace) => [
    [section.displayName, ''],
    ...answersAtPlace.flatMap(({ grouping, question, text }) => {
      const label = compact([grouping.displayName, question.displayName?.trim()]).join(': ');
      return rowsFor(`   ${label}`, text);
    }),
  ]);
}

function sheetOf(answers: AnswerBook, page: FormPage): TitledTable {
  const rows = page.sections.flatMap((section) => rowsOfSection(answers, section));
  return { title: page.displayName, columns: ['Question', 'Answer'], rows };
}

/** Creates a PDF of the return, with its current answers. */
export function printedReturn({ answers, askedPages, year, facts, filed }: FilingBook) {
  const subtitle = `${facts.planName} · ${year}`;
  const head = filed
    ? [
        `Filed on ${filed.submissionDate.slice(0, 10)} as ${filed.id}`,
        `Signed by ${filed.signers.join(' and ')}`,
      ]
    : ['Not filed yet'];
  // In the order in which pages are listed: 1, 2, 3, then 0, -1, -2.
  const pages = sortBy(askedPages, [({ pageId }) => pageId <= 0, ({ pageId }) => Math.abs(pageId)]);
  return pdfFileOf(pages.map((page) => ({ ...sheetOf(answers, page), subtitle, head })));
}

const fieldNames: Readonly<Record<Form8955Field, string>> = {
  planYearBegin: 'First day of the plan year',
  planYearEnd: 'Last day of the plan year',
  isAmended: 'Corrects one that was filed',
  extension: 'Extension',
  specialExtension: 'Special extension',
  planName: 'Plan',
  planNumber: 'Plan number',
  sponsorName: 'Sponsor',
  sponsorEin: 'Sponsor’s number',
  sponsorPhone: 'Sponsor’s phone',
  sponsorStreet: 'Street',
  sponsorCity: 'City',
  sponsorState: 'State',
  sponsorZip: 'ZIP code',
  isAdministratorSponsor: 'The sponsor is the administrator',
  administratorName: 'Administrator',
  administratorEin: 'Administrator’s number',
  administratorPhone: 'Administrator’s phone',
  noticesSent: 'Everyone was notified of their benefits',
};

/** Prints the form. Tax numbers and amounts are left out if the user may not see them. */
export function printedSsaForm(
  { ssaForm, year, facts }: FilingBook,
  { seesPay, seesTaxIds }: Pick<AreaRequest, 'seesPay' | 'seesTaxIds'>,
) {
  const { fields, people } = ssaForm.all;
  const taxIdCell = (cell: string) => (seesTaxIds ? [cell] : []);
  const amountCell = <Cell extends string | number>(cell: Cell) => (seesPay ? [cell] : []);
  const subtitle = `${facts.planName} · ${year}`;
  return pdfFileOf([
    {
      title: 'Form 8955-SSA',
      subtitle,
      columns: ['Field', 'Entry'],
      rows: form8955Fields.flatMap((name) =>
        fields[name] ? [[fieldNames[name], fields[name]]] : [],
      ),
    },
    {
      title: 'Former employees with vested benefits',
      subtitle,
      columns: ['Code', 'Name', ...taxIdCell('Social Security number'), ...amountCell('Amount')],
      rows: people.map(({ entryCode = '', name = '', ssn = '', vestedAmount = 0 }) => [
        entryCode,
        name,
        ...taxIdCell(ssn),
        ...amountCell(vestedAmount),
      ]),
    },
  ]);
}
