/*
 * Condenses the messages of a transaction into a status text, counts, an id and a list of codes.
 * Messages are first split into warnings and errors, and the texts and counts are derived from
 * these two groups.
 */
import type { ServerMessage } from '@vandrel/framework/messages';

type TransactionMessage = Omit<ServerMessage, 'entityId'> & {
  entityId?: { entityKey?: string; correlationId?: string };
};

/**
 * Either field may carry the status, so one match is enough.
 */
const hasStatus = ({ status, messageStatus }: TransactionMessage, ...statuses: readonly string[]) =>
  [status, messageStatus].some((own) => own !== undefined && statuses.includes(own));

/** Summarises the messages of a transaction for analytics. */
export function transactionSummary(
  isSuccess: boolean,
  messages: readonly TransactionMessage[],
  transactionId?: string,
) {
  const warnings = messages.filter((message) => hasStatus(message, 'WARNING'));
  // Leaving out the warnings keeps the groups disjoint, so the sum below counts no message twice.
  const errors = messages.filter(
    (message) => !warnings.includes(message) && hasStatus(message, 'ERROR', 'CRITICAL_ERROR'),
  );
  const withWarnings = warnings.length > 0 ? ' with Warnings' : '';
  // Errors outrank warnings here: one of each gives "Success with Errors".
  const withErrors = errors.length > 0 ? ' with Errors' : withWarnings;
  const idOfFirstMessage = isSuccess ? messages[0]?.entityId?.correlationId : undefined;
  // A failure mentions only warnings, as "Fail" already implies errors. `||` also skips an empty
  // id.
  return {
    transactionStatus: isSuccess ? `Success${withErrors}` : `Fail${withWarnings}`,
    errorCount: errors.length,
    warningCount: warnings.length,
    errorAndWarningCount: errors.length + warnings.length,
    transactionId: transactionId || idOfFirstMessage || '',
    errorCodes: messages.map(({ messageId }) => messageId).join(', '),
  };
}
