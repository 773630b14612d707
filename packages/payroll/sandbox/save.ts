import type { ServerMessage } from '@vandrel/framework/messages';
import type { Company, User } from '@vandrel/sandbox/world';
import { uniqBy } from 'es-toolkit';
import { emptyLine } from '../src/empty-line/empty-line';
import type {
  CheckChanges,
  CheckRecord,
  SaveChecksAnswer,
  SaveChecksRequest,
} from '../src/records/records';
import { orZero } from './amounts';
import type { PayrollBook } from './book';
import { draftOf } from './changes';
import type { Payee } from './companies/payees';
import { message, type Refusal } from './messages';
import type { KeptPayPeriod } from './pay-periods';
import { canSeePay, redactorFor } from './rights';
import { excessHoursRefusal, linesWithIgnoredQuantity, refusalOf } from './rules';
import { keptTaxes } from './tax-records';

interface Draft {
  changes: CheckChanges;
  check?: CheckRecord;
  refusal?: Refusal;
}

function judge(
  book: PayrollBook,
  payPeriod: KeptPayPeriod,
  payee: Payee,
  changes: CheckChanges,
  others: readonly CheckRecord[],
): Draft {
  const check = draftOf(book, payPeriod, payee, changes, others);
  if (!('payComponents' in check)) return { changes, refusal: check };
  const wish =
    check.checkParameters.checkEntryMethod === 'NTOG' ? orZero(check.netPayAmount) : undefined;
  book.calculate(payPeriod, payee, check, others);
  return { changes, check, refusal: refusalOf(check, payee, wish) };
}

export function saveChecks(
  {
    book,
    language,
    user,
    company,
  }: { book: PayrollBook; language?: string; user: User; company: Company },
  payPeriod: KeptPayPeriod,
  payees: SaveChecksRequest['payees'],
) {
  const seen = redactorFor({ user, company });
  const saved: CheckRecord[] = [];
  const messages: ServerMessage[] = [];
  const workerPks: string[] = [];
  for (const { pk, checks } of payees) {
    const payee = book.payeeOf(payPeriod, pk);
    if (!payee) {
      messages.push(...checks.map(({ id }) => messageAbout(id, { id: 'CHECK104' }, language)));
      continue;
    }
    const sound: CheckRecord[] = [];
    const drafts = checks.map((changes) => {
      const draft = judge(book, payPeriod, payee, changes, sound);
      if (draft.check && !draft.refusal) sound.push(draft.check);
      return draft;
    });
    const tooLong = excessHoursRefusal(
      uniqBy([...sound, ...book.ownChecksOf(payPeriod, payee)], ({ id }) => id.correlationId),
      payPeriod,
    );
    if (tooLong) {
      messages.push(message(tooLong, language));
      workerPks.push(pk);
    }
    for (const { changes, check, refusal } of drafts) {
      if (refusal) messages.push(messageAbout(changes.id, seen.refusal(refusal), language));
      else if (!tooLong) {
        saved.push(answerTo(changes, book.keepCheck(payPeriod, payee, check!)));
        // Users who may see the amount don't need this message.
        if (!canSeePay({ user, company }))
          messages.push(
            ...linesWithIgnoredQuantity(check!, changes).map(({ name }) =>
              unpaid(name, language, changes),
            ),
          );
      }
    }
  }
  const data: SaveChecksAnswer = { payPeriodChecks: saved, ...book.standing(payPeriod) };
  if (workerPks.length > 0) data.payEntry407Data = { workerPks };
  return { data, messages };
}

/** Returns a message with the id of its check, so that the page can assign it. */
const messageAbout = (
  check: CheckChanges['id'],
  refusal: Refusal,
  language: string | undefined,
): ServerMessage => ({
  ...message(refusal, language),
  entityIdList: [check],
});
const unpaid = (
  name: string,
  language: string | undefined,
  { id }: CheckChanges,
): ServerMessage => ({
  ...messageAbout(id, { id: 'PAY126', args: [name] }, language),
  messageStatus: 'WARNING',
});

/** Returns the check for the response. Taxes are included only if the page has loaded them. */
const answerTo = ({ withholdings }: CheckChanges, check: CheckRecord): CheckRecord =>
  withholdings ? check : { ...check, checkWithholdings: undefined };

/** Calculates a check that is sent completely, without saving it. */
export function previewCheck(
  book: PayrollBook,
  payPeriod: KeptPayPeriod,
  payee: Payee,
  sent: SentRecord,
): CheckRecord {
  const { postValues, ...check } = structuredClone(sent);
  check.checkWithholdings = postValues.checkWithholdings && keptTaxes(postValues.checkWithholdings);
  // Adds the empty fields that were omitted when the page loaded the check.
  check.payComponents = check.payComponents
    .filter((line) => !line.deleted)
    .map((line) => ({ ...emptyLine, ...line }));
  book.calculate(payPeriod, payee, check);
  return check;
}
type SentRecord = CheckRecord & { postValues: Pick<CheckRecord, 'checkWithholdings'> };
