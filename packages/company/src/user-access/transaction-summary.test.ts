import { expect, test } from 'vitest';
import { transactionSummary } from './transaction-summary';

const message = (status: string, messageStatus?: string) => ({
  messageId: `M-${status}`,
  messageText: '',
  status,
  messageStatus,
  entityId: { correlationId: 'T7' },
});

test.each([
  ['Success', true, [], undefined, 0, '', ''],
  ['Success with Warnings', true, [message('WARNING', 'ERROR')], 'T1', 1, 'T1', 'M-WARNING'],
  [
    'Success with Errors',
    true,
    [message('WARNING'), message('CRITICAL_ERROR')],
    undefined,
    2,
    'T7',
    'M-WARNING, M-CRITICAL_ERROR',
  ],
  [
    'Fail',
    false,
    [message('ERROR'), message('INFORMATION')],
    undefined,
    1,
    '',
    'M-ERROR, M-INFORMATION',
  ],
  ['Fail with Warnings', false, [message('', 'WARNING')], 'T1', 1, 'T1', 'M-'],
])(
  'Summarizes a transaction with the status %s',
  (transactionStatus, isSuccess, messages, id, errorAndWarningCount, transactionId, errorCodes) => {
    expect(transactionSummary(isSuccess, messages, id)).toMatchObject({
      transactionStatus,
      errorAndWarningCount,
      transactionId,
      errorCodes,
    });
  },
);
