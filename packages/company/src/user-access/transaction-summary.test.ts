/*
 * Runs the summary over a table of message lists and compares the fields that depend on
 * precedence: the status text, the combined count, the transaction id and the joined codes. Rows
 * without an `id` show when the id of the first message is used instead.
 */
import { expect, test } from 'vitest';
import { transactionSummary } from './transaction-summary';

/**
 * The id is built from the status, so the expected `errorCodes` show which messages were joined
 * and in what order. An empty status gives `M-`.
 */
const message = (status: string, messageStatus?: string) => ({
  messageId: `M-${status}`,
  messageText: '',
  status,
  messageStatus,
  entityId: { correlationId: 'T7' },
});

// In the second row, a message with both WARNING and ERROR counts once, as a warning. In the
// fourth, the correlation id T7 is ignored because the transaction failed, and the INFORMATION
// message adds its code but not to the count.
test.each([
  {
    isSuccess: true,
    messages: [],
    summary: {
      transactionStatus: 'Success',
      errorAndWarningCount: 0,
      transactionId: '',
      errorCodes: '',
    },
  },
  {
    isSuccess: true,
    messages: [message('WARNING', 'ERROR')],
    id: 'T1',
    summary: {
      transactionStatus: 'Success with Warnings',
      errorAndWarningCount: 1,
      transactionId: 'T1',
      errorCodes: 'M-WARNING',
    },
  },
  {
    isSuccess: true,
    messages: [message('WARNING'), message('CRITICAL_ERROR')],
    summary: {
      transactionStatus: 'Success with Errors',
      errorAndWarningCount: 2,
      transactionId: 'T7',
      errorCodes: 'M-WARNING, M-CRITICAL_ERROR',
    },
  },
  {
    isSuccess: false,
    messages: [message('ERROR'), message('INFORMATION')],
    summary: {
      transactionStatus: 'Fail',
      errorAndWarningCount: 1,
      transactionId: '',
      errorCodes: 'M-ERROR, M-INFORMATION',
    },
  },
  {
    isSuccess: false,
    messages: [message('', 'WARNING')],
    id: 'T1',
    summary: {
      transactionStatus: 'Fail with Warnings',
      errorAndWarningCount: 1,
      transactionId: 'T1',
      errorCodes: 'M-',
    },
  },
])(
  'Summarizes a transaction with the status $summary.transactionStatus',
  ({ isSuccess, messages, id, summary }) => {
    expect(transactionSummary(isSuccess, messages, id)).toMatchObject(summary);
  },
);
