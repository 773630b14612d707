import { observed } from '@vandrel/framework/observed';
import { isFieldHidden } from '@vandrel/quon/dynamic-forms';
import { difference, isEqual, union, uniq } from 'es-toolkit';
import { action, observable } from 'mobx';
import { evaluateCalcExpression } from './calc';
import type { AskedQuestion, Questionnaire, RepeatedRows } from './questionnaire';
import type { AnswerSet, Answers, FilingAnswers } from './records';
import { fieldValueOfSaved, valueToSave } from './values';

/** Identifies an answer, as a question can be repeated for each carrier and row. */
export interface AnswerPlace {
  /** The insurance carrier, for Schedule A. */
  carrier?: string;
  row?: string;
}

/** Returns the name of an answer. Its field has the same name. */
export const fieldNameOf = (
  { section, repeat, answerKey }: AskedQuestion,
  { carrier, row }: AnswerPlace,
): string => [section.isSchedA && carrier, repeat && row, answerKey].filter(Boolean).join('.');
const rowsName = ({ id }: RepeatedRows, { carrier = '' }: AnswerPlace) => `${carrier}.${id}`;

/**
 * The answers of a return. Changes are kept separately from the saved answers, so canceling only
 * has to delete them. Rows that are missing in the changes were removed.
 */
export class AnswerSheet {
  /** The saved answers, as fields show them. */
  private savedAnswers: ReadonlyMap<string, string> = new Map();
  /** The saved answers, as the service sent them. */
  private received: ReadonlyMap<string, string> = new Map();
  private savedRows: ReadonlyMap<string, readonly string[]> = new Map();
  private readonly entered = observable.map<string, string>();
  private readonly rows = observable.map<string, readonly string[]>([], { deep: false });
  /**
   * The answers that are being calculated. This stops endless loops, as answers can depend on each
   * other.
   */
  private readonly asking = new Set<string>();

  constructor(
    private readonly questionnaire: Questionnaire,
    answers: FilingAnswers,
  ) {
    this.read(answers);
    observed(this, { entered: false, rows: false, asking: false });
  }

  /** True if there are unsaved changes. */
  get isDirty(): boolean {
    for (const name of this.entered.keys()) if (this.isChanged(name)) return true;
    return [...this.rows].some(([name, rows]) =>
      this.rowsSaved(name).some((row) => !rows.includes(row)),
    );
  }

  /** Returns the value that the field shows. */
  fieldValueOf(question: AskedQuestion, place: AnswerPlace): string {
    const name = fieldNameOf(question, place);
    return this.entered.get(name) ?? this.savedAnswers.get(name) ?? '';
  }
  /**
   * Returns the answer that counts. It is empty if a new answer hides the question. Calculated
   * answers are updated.
   */
  answerOf(question: AskedQuestion, place: AnswerPlace): string {
    const name = fieldNameOf(question, place);
    if (this.asking.has(name)) return '';
    this.asking.add(name);
    try {
      if (question.calcExpression)
        return evaluateCalcExpression(question.calcExpression, (key) =>
          this.lookUp(key, question, place),
        );
      const answer = this.fieldValueOf(question, place);
      return answer && this.counts(question, place) ? answer : '';
    } finally {
      this.asking.delete(name);
    }
  }
  isHidden(question: AskedQuestion, place: AnswerPlace): boolean {
    return question.hiddenBy.some((expression) =>
      isFieldHidden(expression, (key) => this.lookUp(key, question, place)),
    );
  }
  /**
   * True if the answer to a hidden question still counts. That is so if it was already hidden when
   * it was saved, or if the question is never shown.
   */
  private counts(question: AskedQuestion, place: AnswerPlace): boolean {
    if (!this.isHidden(question, place)) return true;
    return this.entered.has(fieldNameOf(question, place))
      ? question.hiddenBy.includes('true')
      : this.wasHidden(question, place);
  }
  /**
   * Returns the answer to save: undefined if there was never one, and null to delete it. In a new
   * row, empty answers are sent as null, too.
   */
  answerToSave(question: AskedQuestion, place: AnswerPlace): string | null | undefined {
    const name = fieldNameOf(question, place);
    const received = this.received.get(name);
    // An unchanged answer is sent exactly as the service wrote it.
    if (received && !this.entered.has(name) && this.counts(question, place)) return received;
    const answer = valueToSave(question.type, this.answerOf(question, place));
    if (answer !== '') return answer;
    const isNewRow =
      question.repeat &&
      place.row &&
      !this.rowsSaved(rowsName(question.repeat, place)).includes(place.row);
    const wasAnswered = this.savedAnswers.has(name) || this.entered.has(name);
    return isNewRow || wasAnswered ? null : undefined;
  }

  /**
   * True if a saved answer hasn't changed. `parts` has all questions that make up the answer, such
   * as those of a phone number.
   */
  isAsSaved(parts: readonly AskedQuestion[], place: AnswerPlace): boolean {
    const names = parts.map((question) => fieldNameOf(question, place));
    const isSaved = names.some((name) => this.received.get(name));
    return isSaved && !names.some((name) => this.entered.has(name) && this.isChanged(name));
  }

  enter(question: AskedQuestion, place: AnswerPlace, value: string) {
    this.entered.set(fieldNameOf(question, place), value);
  }

  rowsOf(repeat: RepeatedRows, place: AnswerPlace): readonly string[] {
    const name = rowsName(repeat, place);
    return this.rows.get(name) ?? this.rowsSaved(name);
  }
  removedRows(repeat: RepeatedRows, place: AnswerPlace): string[] {
    const rows = this.rowsOf(repeat, place);
    return this.rowsSaved(rowsName(repeat, place)).filter((row) => !rows.includes(row));
  }
  /**
   * Each new row gets a unique id. If a save is repeated after a lost response, the service
   * recognizes the row.
   */
  addRow(repeat: RepeatedRows, place: AnswerPlace): string {
    const row = `new${Date.now() * 1000 + Math.floor(Math.random() * 1000)}`;
    this.rows.set(rowsName(repeat, place), [...this.rowsOf(repeat, place), row]);
    return row;
  }
  removeRows(repeat: RepeatedRows, place: AnswerPlace, rows: readonly string[]) {
    const others = this.rowsOf(repeat, place).filter((row) => !rows.includes(row));
    this.rows.set(rowsName(repeat, place), others);
  }

  isEmptyRow({ questions }: RepeatedRows, place: AnswerPlace): boolean {
    return questions.every(
      (question) => question.calcExpression || this.answerOf(question, place).trim() === '',
    );
  }
  removeEmptyRows(repeat: RepeatedRows, place: AnswerPlace) {
    const empty = this.rowsOf(repeat, place).filter((row) =>
      this.isEmptyRow(repeat, { ...place, row }),
    );
    if (empty.length > 0) this.removeRows(repeat, place, empty);
  }

  cancel() {
    this.entered.clear();
    this.rows.clear();
  }
  /**
   * Call this before saving, and the returned function with the response. It removes the saved
   * changes, but keeps those that were made in the meantime.
   */
  startSaving(): (answers: FilingAnswers) => void {
    const entered = new Map(this.entered);
    const rows = new Map(this.rows);
    return action((answers: FilingAnswers) => {
      this.read(answers);
      for (const [name, value] of entered)
        if (this.entered.get(name) === value) this.entered.delete(name);
      for (const [name, value] of rows)
        if (isEqual(this.rows.get(name), value)) this.rows.delete(name);
    });
  }

  /** Updates the saved answers, but keeps the user's changes. */
  readKeepingChanges(answers: FilingAnswers) {
    const changes = [...this.rows].map(([name, rows]) => {
      const saved = this.rowsSaved(name);
      return { name, added: difference(rows, saved), removed: difference(saved, rows) };
    });
    this.read(answers);
    for (const { name, added, removed } of changes)
      this.rows.set(name, union(difference(this.rowsSaved(name), removed), added));
  }

  read(answers: FilingAnswers) {
    Object.assign(this, this.savedIn(answers));
  }
  /** True if these answers look the same as the ones that were loaded last. */
  isUpToDate(answers: FilingAnswers): boolean {
    const { savedAnswers, savedRows } = this.savedIn(answers);
    return isEqual([this.savedAnswers, this.savedRows], [savedAnswers, savedRows]);
  }

  private savedIn({ standard, rows, scheduleA }: FilingAnswers) {
    const savedAnswers = new Map<string, string>();
    const received = new Map<string, string>();
    const savedRows = new Map<string, readonly string[]>();
    const readAnswers = (answers: Answers, place: AnswerPlace) => {
      for (const [id, answer] of Object.entries(answers)) {
        const question = this.questionnaire.withId(id);
        if (!question || answer === null) continue;
        const name = fieldNameOf(question, place);
        savedAnswers.set(name, fieldValueOfSaved(question.type, answer));
        received.set(name, answer);
      }
    };
    const readSet = (set: AnswerSet, place: AnswerPlace) => {
      readAnswers(set.standard, place);
      for (const list of Object.values(set.rows))
        for (const [row, answers] of Object.entries(list)) readAnswers(answers, { ...place, row });
      for (const repeat of this.questionnaire.allRepeats) {
        const rowIds = uniq(repeat.lists.flatMap((list) => Object.keys(set.rows[list] ?? {})));
        if (rowIds.length > 0) savedRows.set(rowsName(repeat, place), rowIds);
      }
    };
    readSet({ standard, rows }, {});
    for (const [carrier, set] of Object.entries(scheduleA)) readSet(set, { carrier });
    return { savedAnswers, received, savedRows };
  }

  private rowsSaved(name: string) {
    return this.savedRows.get(name) ?? [];
  }
  private isChanged(name: string) {
    const answerKey = name.slice(name.lastIndexOf('.') + 1);
    const type = this.questionnaire.find(answerKey)?.type ?? '';
    const entered = valueToSave(type, this.entered.get(name) ?? '');
    const saved = valueToSave(type, this.savedAnswers.get(name) ?? '');
    return entered !== saved;
  }
  /**
   * Returns the place of another question. The row is only the same if both questions are in the
   * same rows.
   */
  private placeFrom(
    question: AskedQuestion,
    other: AskedQuestion,
    { carrier, row }: AnswerPlace,
  ): AnswerPlace {
    return { carrier, ...(other.repeat === question.repeat && { row }) };
  }
  private lookUp(key: string, from: AskedQuestion, place: AnswerPlace): string {
    const other = this.questionnaire.find(key);
    return other ? this.answerOf(other, this.placeFrom(from, other, place)) : '';
  }
  private wasHidden(question: AskedQuestion, place: AnswerPlace): boolean {
    const savedAnswerOf = (key: string) => {
      const other = this.questionnaire.find(key);
      return (
        other && this.savedAnswers.get(fieldNameOf(other, this.placeFrom(question, other, place)))
      );
    };
    return question.hiddenBy.some((expression) => isFieldHidden(expression, savedAnswerOf));
  }
}
