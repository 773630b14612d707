import { formatFieldValue, QuestionType } from '@vandrel/quon/dynamic-forms';
import { pdfFileOf, type TitledTable } from '@vandrel/sandbox/files';
import { compact, groupBy, sortBy } from 'es-toolkit';
import {
  controlTypes,
  type Form8955Field,
  type FormPage,
  form8955Fields,
  groupingTypes,
} from '../../src/form5500/records';
import type { AreaRequest } from '../asked';
import type { AnswerBook, AnswerPlace } from './answers';
import type { FilingBook } from './filing';
import { allQuestions, type PlacedQuestion } from './questionnaire';

const widest = 60;
/** Splits a long text into several rows. */
function rowsFor(label: string, text: string): string[][] {
  const lines = text.match(new RegExp(`\\S.{0,${widest - 1}}(?=\\s|$)|\\S{1,${widest}}`, 'g')) ?? [
    '',
  ];
  return lines.map((line, index) => [index === 0 ? label : '', line]);
}

function printed(
  answers: AnswerBook,
  { grouping, question }: PlacedQuestion,
  at: AnswerPlace,
): string {
  const { answerKey, controlType, responseTextMap = [], zipExtName } = question;
  const answer = answers.text(answerKey, at);
  // The ZIP code extension is printed with the ZIP code.
  if (controlType === controlTypes.zipExtension) return '';
  if (grouping.componentType === groupingTypes.phone) {
    const number = grouping.questions.map((part) => answers.text(part.answerKey, at)).join('');
    return question === grouping.questions[0]
      ? formatFieldValue(QuestionType.TEL_GROUPING, number)
      : '';
  }
  const option = responseTextMap.find(({ value }) => value === answer);
  if (option || responseTextMap.length > 0) return option?.displayText ?? '';
  return formatFieldValue(controlType, answer + (zipExtName ? answers.text(zipExtName, at) : ''));
}

function sheetOf(answers: AnswerBook, page: FormPage): TitledTable {
  const rows = page.sections.flatMap((section) => {
    const answered = allQuestions
      .filter((placed) => placed.section === section)
      .flatMap((placed) =>
        answers.placesOf(placed).map((at) => ({ placed, at, text: printed(answers, placed, at) })),
      )
      .filter(({ text }) => text);
    const isRepeated = section.isSchedA || section.componentType === 'MULTI_ROW_SECTION';
    const byPlace = groupBy(answered, ({ at }) => (isRepeated ? `${at.carrier}:${at.row}` : 'all'));
    return Object.values(byPlace).flatMap((answersAtPlace) => [
      [section.displayName, ''],
      ...answersAtPlace.flatMap(({ placed: { grouping, question }, text }) =>
        rowsFor(
          `   ${compact([grouping.displayName, question.displayName?.trim()]).join(': ')}`,
          text,
        ),
      ),
    ]);
  });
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
  const numbers = (cell: string) => (seesTaxIds ? [cell] : []);
  const amounts = <Cell extends string | number>(cell: Cell) => (seesPay ? [cell] : []);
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
      columns: ['Code', 'Name', ...numbers('Social Security number'), ...amounts('Amount')],
      rows: people.map(({ entryCode = '', name = '', ssn = '', vestedAmount = 0 }) => [
        entryCode,
        name,
        ...numbers(ssn),
        ...amounts(vestedAmount),
      ]),
    },
  ]);
}
