import type { Company } from '@vandrel/sandbox/world';
import { format, subDays } from 'date-fns';
import type { Invoice } from '../../src/records/records';

/** The caterer has forgotten one. */
export const invoiceOf = ({ caid, clientId, displayId, name }: Company, now: Date): Invoice | undefined =>
  caid === 'A10088'
    ? {
        holdId: `AR-${clientId}-1`,
        number: `${clientId}-0031`,
        clientAccountNumber: displayId,
        clientLegalName: name,
        amount: 486.2,
        dueDate: format(subDays(now, 12), 'yyyy-MM-dd'),
        existingBankAccount: {
          clientAccountBankAccountId: `${clientId}01`,
          bankName: 'Harbor Savings',
          accountNumber: '•••• 4418',
          routingNumber: '011000015',
          accountTypeDisplayName: 'Checking',
        },
      }
    : undefined;
