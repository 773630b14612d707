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
import { canSeePay, redactorsFor } from './rights';
import { excessHoursRefusal, linesWithIgnoredQuantity, refusalOf } from './rules';
import { taxesToStore } from './tax-records';

interface Draft {
  changes: CheckChanges;
  check?: CheckRecord;
  refusal?: Refusal;
}

/** Applies the changes to a copy of the check, and checks the result. */
function createDraft(
  book: PayrollBook,
  payPeriod: KeptPayPeriod,
  payee: Payee,
  changes: CheckChanges,
  drafts: readonly CheckRecord[],
): Draft {
  const check = draftOf(book, payPeriod, payee, changes, drafts);
  if (!('payComponents' in check)) return { changes, refusal: check };
  const isCalculatedFromNet = check.checkParameters.checkEntryMethod === 'NTOG';
  const wantedNetPay = isCalculatedFromNet ? orZero(check.netPayAmount) : undefined;
  book.calculate(payPeriod, payee, check, drafts);
  return { changes, check, refusal: refusalOf(check, payee, wantedNetPay) };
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
  const redactors = redactorsFor({ user, company });
  const savedChecks: CheckRecord[] = [];
  const messages: ServerMessage[] = [];
  const workerPks: string[] = [];
  for (const { pk, checks } of payees) {
    const payee = book.payeeOf(payPeriod, pk);
    if (!payee) {
      messages.push(...checks.map(({ id }) => messageAbout(id, { id: 'CHECK104' }, language)));
      continue;
    }
    const validDrafts: CheckRecord[] = [];
    const drafts = checks.map((changes) => {
      const draft = createDraft(book, payPeriod, payee, changes, validDrafts);
      if (draft.check && !draft.refusal) validDrafts.push(draft.check);
      return draft;
    });
    const allChecks = uniqBy(
      [...validDrafts, ...book.ownChecksOf(payPeriod, payee)],
      ({ id }) => id.correlationId,
    );
    const hoursRefusal = excessHoursRefusal(allChecks, payPeriod);
    if (hoursRefusal) {
      messages.push(message(hoursRefusal, language));
      workerPks.push(pk);
    }
    for (const { changes, check, refusal } of drafts) {
      if (refusal) {
        messages.push(messageAbout(changes.id, redactors.refusal(refusal), language));
        continue;
      }
      if (hoursRefusal) continue;
      book.storeCheck(payPeriod, payee, check!);
      // Taxes are included only if the page has loaded them.
      savedChecks.push(changes.withholdings ? check! : { ...check!, checkWithholdings: undefined });
      // Users who may see the amount don't need this message.
      if (!canSeePay({ user, company }))
        for (const { name } of linesWithIgnoredQuantity(check!, changes))
          messages.push(ignoredQuantityWarning(name, changes.id, language));
    }
  }
  const data: SaveChecksAnswer = {
    payPeriodChecks: savedChecks,
    ...book.payPeriodWithTotalsOf(payPeriod),
  };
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
const ignoredQuantityWarning = (
  name: string,
  id: CheckChanges['id'],
  language: string | undefined,
): ServerMessage => ({
  ...messageAbout(id, { id: 'PAY126', args: [name] }, language),
  messageStatus: 'WARNING',
});

/** Calculates a check that is sent completely, without saving it. */
export function previewCheck(
  book: PayrollBook,
  payPeriod: KeptPayPeriod,
  payee: Payee,
  sentCheck: SentRecord,
): CheckRecord {
  const { postValues, ...check } = structuredClone(sentCheck);
  check.checkWithholdings =
    postValues.checkWithholdings && taxesToStore(postValues.checkWithholdings);
  // Adds the empty fields that were omitted when the page loaded the check.
  check.payComponents = check.payComponents
    .filter((line) => !line.deleted)
    .map((line) => ({ ...emptyLine, ...line }));
  book.calculate(payPeriod, payee, check);
  return check;
}
type SentRecord = CheckRecord & { postValues: Pick<CheckRecord, 'checkWithholdings'> };
