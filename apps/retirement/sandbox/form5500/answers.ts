import { isFieldHidden } from '@vandrel/quon/dynamic-forms';
import { evaluateCalcExpression } from '../../src/form5500/calc';
import type { Answers, FilingAnswers, UpdateDocument } from '../../src/form5500/records';
import { figureIn } from '../../src/form5500/values';
import { isKept, type PlacedQuestion, questionsById, questionsByKey } from './questionnaire';

type Values = Map<string, string>;
interface Sheet {
  standard: Values;
  /** The answers of repeated rows, by the key of the rows, then by row. */
  rows: Map<string, Map<string, Values>>;
}
const emptySheet = (): Sheet => ({ standard: new Map(), rows: new Map() });

/** The place of an answer, for questions that are repeated for each insurance carrier or row. */
export interface AnswerPlace {
  carrier?: string;
  row?: string;
}

const isRecord = (value: unknown): value is Record<string, unknown> =>
  typeof value === 'object' && value !== null && !Array.isArray(value);
/** The answers in one return. */
export class AnswerBook {
  private readonly own = emptySheet();
  private readonly ofCarriers = new Map<string, Sheet>();

  constructor(carriers: readonly string[]) {
    for (const carrier of carriers) this.ofCarriers.set(carrier, emptySheet());
  }

  /** Saves the answers. If any is invalid, returns the error and changes nothing. */
  update(sent: Partial<UpdateDocument>): string | undefined {
    const { standardUpdates = {}, multRowUpdates = {}, multRowDeletes = {}, schedANumber } = sent;
    const sheet = schedANumber === undefined ? this.own : this.ofCarriers.get(`${schedANumber}`);
    if (!sheet) return `There is no carrier ${schedANumber}.`;
    const faultIn = (answers: unknown, rowsKey?: string) => {
      if (!isRecord(answers)) return 'Answers stand in a record.';
      const isAllowed = (id: string, value: unknown) => {
        const placed = Object.hasOwn(questionsById, id) ? questionsById[id] : undefined;
        if (!placed || !isKept(placed) || placed.question.multRowKey !== rowsKey) return false;
        const isOfCarrier = placed.section.isSchedA === true;
        if (isOfCarrier !== (sheet !== this.own)) return false;
        return value === null || typeof value === 'string';
      };
      const wrongId = Object.keys(answers).find((id) => !isAllowed(id, answers[id]));
      return wrongId === undefined ? undefined : `${wrongId} takes no such answer here.`;
    };
    if (!isRecord(multRowUpdates) || !Object.values(multRowUpdates).every(isRecord))
      return 'Rows stand in records.';
    if (!isRecord(multRowDeletes) || !Object.values(multRowDeletes).every(Array.isArray))
      return 'Removed rows stand in lists.';
    const rows = Object.entries(multRowUpdates).flatMap(([key, rowsOfKey]) =>
      Object.entries(rowsOfKey).map(([row, answers]) => ({ key, row, answers })),
    );
    const rowFaults = rows.map(({ key, answers }) => faultIn(answers, key));
    const fault = [faultIn(standardUpdates), ...rowFaults].find(Boolean);
    if (fault) return fault;

    this.write(sheet.standard, standardUpdates);
    for (const { key, row, answers } of rows) this.write(this.rowIn(sheet, key, row), answers);
    for (const [key, removedRows] of Object.entries(multRowDeletes))
      for (const row of removedRows) sheet.rows.get(key)?.delete(row);
    return undefined;
  }
  private write(values: Values, answers: Answers): void {
    for (const [id, value] of Object.entries(answers))
      if (value?.trim()) values.set(id, value.trim());
      else values.delete(id);
  }
  private rowIn({ rows }: Sheet, key: string, row: string): Values {
    const all = rows.get(key) ?? new Map<string, Values>();
    const values = all.get(row) ?? new Map<string, string>();
    rows.set(key, all.set(row, values));
    return values;
  }
  set(key: string, value: string, { carrier, row }: AnswerPlace = {}): void {
    const { questionId, multRowKey } = questionsByKey[key]!.question;
    const sheet = carrier === undefined ? this.own : this.ofCarriers.get(carrier)!;
    const values = row === undefined ? sheet.standard : this.rowIn(sheet, multRowKey!, row);
    this.write(values, { [questionId]: value });
  }

  get all(): Pick<FilingAnswers, 'standard' | 'rows' | 'scheduleA'> {
    const recordOf = ({ standard, rows }: Sheet) => ({
      standard: Object.fromEntries(standard),
      rows: Object.fromEntries(
        [...rows].map(([key, all]) => [
          key,
          Object.fromEntries([...all].map(([row, values]) => [row, Object.fromEntries(values)])),
        ]),
      ),
    });
    return {
      ...recordOf(this.own),
      scheduleA: Object.fromEntries(
        [...this.ofCarriers].map(([carrier, sheet]) => [carrier, recordOf(sheet)]),
      ),
    };
  }

  /** Returns all places where a question is asked. */
  placesOf({ section, question }: PlacedQuestion): AnswerPlace[] {
    const sheets: [AnswerPlace, Sheet][] = section.isSchedA
      ? [...this.ofCarriers].map(([carrier, sheet]) => [{ carrier }, sheet])
      : [[{}, this.own]];
    const { multRowKey } = question;
    if (!multRowKey) return sheets.map(([place]) => place);
    return sheets.flatMap(([place, sheet]) =>
      [...(sheet.rows.get(multRowKey)?.keys() ?? [])].map((row) => ({ ...place, row })),
    );
  }

  /** Returns the answer, or the calculated value. The answer to a hidden question is empty. */
  text(key: string, place: AnswerPlace = {}): string {
    const placed = questionsByKey[key]!;
    const { calcExpression, multRowKey, questionId } = placed.question;
    if (this.isHidden(placed, place)) return '';
    if (calcExpression)
      return evaluateCalcExpression(calcExpression, (other) => this.text(other, place));
    const sheet = placed.section.isSchedA ? this.ofCarriers.get(place.carrier ?? '') : this.own;
    const values = multRowKey ? sheet?.rows.get(multRowKey)?.get(place.row ?? '') : sheet?.standard;
    return values?.get(questionId) ?? '';
  }
  figure(key: string, place?: AnswerPlace): number {
    return Number(figureIn(this.text(key, place)) ?? 0);
  }

  /** True if another answer hides this question. */
  isHidden({ section, grouping, question }: PlacedQuestion, place: AnswerPlace = {}): boolean {
    // Expressions without a colon only hide the field on the page, such as a ZIP code extension.
    // Its answer still counts.
    const isHiddenBy = (expression = '') =>
      expression.includes(':') && isFieldHidden(expression, (key) => this.text(key, place));
    const { answerKey } = question;
    return (
      isHiddenBy(question.hideExpression) ||
      (section.action ?? []).some((action) =>
        action.type === 'PLAN_TRANSFER'
          ? action.targets.includes(grouping.componentType) && isHiddenBy(`N:${action.anchor}`)
          : answerKey !== action.anchor &&
            answerKey !== action.target &&
            this.text(action.anchor, place) === 'Y',
      )
    );
  }
}
