import { observed } from '@vandrel/framework/observed';
import { isFieldHidden } from '@vandrel/quon/dynamic-forms';
import { difference, isEqual, union, uniq } from 'es-toolkit';
import { action, observable } from 'mobx';
import { evaluateCalcExpression } from './calc';
import type { AskedQuestion, Questionnaire, RepeatedRows } from './questionnaire';
import type { FilingAnswers } from './records';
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
  private saved: ReadonlyMap<string, string> = new Map();
  /** The saved answers, as the service sent them. */
  private written: ReadonlyMap<string, string> = new Map();
  private savedRows: ReadonlyMap<string, readonly string[]> = new Map();
  private readonly entered = observable.map<string, string>();
  private readonly rows = observable.map<string, readonly string[]>([], { deep: false });
  /**
   * The answers that are being calculated. This stops endless loops, as answers can depend on each
   * other.
   */
  private readonly asking = new Set<string>();

  constructor(
    private readonly form: Questionnaire,
    answers: FilingAnswers,
  ) {
    this.read(answers);
    observed(this, { entered: false, rows: false, asking: false });
  }

  /** True if there are unsaved changes. */
  get isDirty(): boolean {
    for (const name of this.entered.keys()) if (this.differs(name)) return true;
    return [...this.rows].some(([name, rows]) =>
      this.rowsSaved(name).some((row) => !rows.includes(row)),
    );
  }

  /** Returns the value that the field shows. */
  fieldValueOf(asked: AskedQuestion, at: AnswerPlace): string {
    const name = fieldNameOf(asked, at);
    return this.entered.get(name) ?? this.saved.get(name) ?? '';
  }
  /**
   * Returns the answer that counts. It is empty if a new answer hides the question. Calculated
   * answers are updated.
   */
  answerOf(asked: AskedQuestion, at: AnswerPlace): string {
    const name = fieldNameOf(asked, at);
    if (this.asking.has(name)) return '';
    this.asking.add(name);
    try {
      if (asked.calcExpression)
        return evaluateCalcExpression(asked.calcExpression, (key) => this.lookUp(key, asked, at));
      const answer = this.fieldValueOf(asked, at);
      return answer && this.counts(asked, at) ? answer : '';
    } finally {
      this.asking.delete(name);
    }
  }
  isHidden(asked: AskedQuestion, at: AnswerPlace): boolean {
    return asked.hiddenBy.some((expression) =>
      isFieldHidden(expression, (key) => this.lookUp(key, asked, at)),
    );
  }
  /**
   * True if the answer to a hidden question still counts. That is so if it was already hidden when
   * it was saved, or if the question is never shown.
   */
  private counts(asked: AskedQuestion, at: AnswerPlace): boolean {
    if (!this.isHidden(asked, at)) return true;
    return this.entered.has(fieldNameOf(asked, at))
      ? asked.hiddenBy.includes('true')
      : this.wasHidden(asked, at);
  }
  /**
   * Returns the answer to save: undefined if there was never one, and null to delete it. In a new
   * row, empty answers are sent as null, too.
   */
  answerToSave(asked: AskedQuestion, at: AnswerPlace): string | null | undefined {
    const name = fieldNameOf(asked, at);
    const written = this.written.get(name);
    // An unchanged answer is sent exactly as the service wrote it.
    if (written && !this.entered.has(name) && this.counts(asked, at)) return written;
    const answer = valueToSave(asked.type, this.answerOf(asked, at));
    if (answer !== '') return answer;
    const isNew =
      asked.repeat && at.row && !this.rowsSaved(rowsName(asked.repeat, at)).includes(at.row);
    return isNew || this.saved.has(name) || this.entered.has(name) ? null : undefined;
  }

  /**
   * True if a saved answer hasn't changed. `all` has the parts of an answer, such as those of a
   * phone number.
   */
  isAsSaved(all: readonly AskedQuestion[], at: AnswerPlace): boolean {
    const names = all.map((asked) => fieldNameOf(asked, at));
    return (
      names.some((name) => this.written.get(name)) &&
      !names.some((name) => this.entered.has(name) && this.differs(name))
    );
  }

  enter(asked: AskedQuestion, at: AnswerPlace, value: string) {
    this.entered.set(fieldNameOf(asked, at), value);
  }

  rowsOf(repeat: RepeatedRows, at: AnswerPlace): readonly string[] {
    const name = rowsName(repeat, at);
    return this.rows.get(name) ?? this.rowsSaved(name);
  }
  removedRows(repeat: RepeatedRows, at: AnswerPlace): string[] {
    const rows = this.rowsOf(repeat, at);
    return this.rowsSaved(rowsName(repeat, at)).filter((row) => !rows.includes(row));
  }
  /**
   * Each new row gets a unique id. If a save is repeated after a lost response, the service
   * recognizes the row.
   */
  addRow(repeat: RepeatedRows, at: AnswerPlace): string {
    const row = `new${Date.now() * 1000 + Math.floor(Math.random() * 1000)}`;
    this.rows.set(rowsName(repeat, at), [...this.rowsOf(repeat, at), row]);
    return row;
  }
  removeRows(repeat: RepeatedRows, at: AnswerPlace, rows: readonly string[]) {
    const others = this.rowsOf(repeat, at).filter((row) => !rows.includes(row));
    this.rows.set(rowsName(repeat, at), others);
  }

  isEmptyRow({ questions }: RepeatedRows, at: AnswerPlace): boolean {
    return questions.every(
      (asked) => asked.calcExpression || this.answerOf(asked, at).trim() === '',
    );
  }
  removeEmptyRows(repeat: RepeatedRows, at: AnswerPlace) {
    const empty = this.rowsOf(repeat, at).filter((row) => this.isEmptyRow(repeat, { ...at, row }));
    if (empty.length > 0) this.removeRows(repeat, at, empty);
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
    const { saved, savedRows } = this.savedIn(answers);
    return isEqual([this.saved, this.savedRows], [saved, savedRows]);
  }

  private savedIn({ standard, rows, scheduleA }: FilingAnswers) {
    const saved = new Map<string, string>();
    const written = new Map<string, string>();
    const savedRows = new Map<string, readonly string[]>();
    const take = (answers: FilingAnswers['standard'], at: AnswerPlace) => {
      for (const [id, answer] of Object.entries(answers)) {
        const asked = this.form.withId(id);
        if (!asked || answer === null) continue;
        saved.set(fieldNameOf(asked, at), fieldValueOfSaved(asked.type, answer));
        written.set(fieldNameOf(asked, at), answer);
      }
    };
    const takeAll = (set: Pick<FilingAnswers, 'standard' | 'rows'>, at: AnswerPlace) => {
      take(set.standard, at);
      for (const list of Object.values(set.rows))
        for (const [row, answers] of Object.entries(list)) take(answers, { ...at, row });
      for (const repeat of this.form.allRepeats) {
        const names = uniq(repeat.lists.flatMap((list) => Object.keys(set.rows[list] ?? {})));
        if (names.length > 0) savedRows.set(rowsName(repeat, at), names);
      }
    };
    takeAll({ standard, rows }, {});
    for (const [carrier, set] of Object.entries(scheduleA)) takeAll(set, { carrier });
    return { saved, written, savedRows };
  }

  private rowsSaved(name: string) {
    return this.savedRows.get(name) ?? [];
  }
  private differs(name: string) {
    const type = this.form.find(name.slice(name.lastIndexOf('.') + 1))?.type ?? '';
    return (
      valueToSave(type, this.entered.get(name) ?? '') !==
      valueToSave(type, this.saved.get(name) ?? '')
    );
  }
  /**
   * Returns the place of another question. The row is only the same if both questions are in the
   * same rows.
   */
  private placeFrom(
    asked: AskedQuestion,
    other: AskedQuestion,
    { carrier, row }: AnswerPlace,
  ): AnswerPlace {
    return { carrier, ...(other.repeat === asked.repeat && { row }) };
  }
  private lookUp(key: string, from: AskedQuestion, at: AnswerPlace): string {
    const other = this.form.find(key);
    return other ? this.answerOf(other, this.placeFrom(from, other, at)) : '';
  }
  private wasHidden(asked: AskedQuestion, at: AnswerPlace): boolean {
    const savedAt = (key: string) => {
      const other = this.form.find(key);
      return other && this.saved.get(fieldNameOf(other, this.placeFrom(asked, other, at)));
    };
    return asked.hiddenBy.some((expression) => isFieldHidden(expression, savedAt));
  }
}
