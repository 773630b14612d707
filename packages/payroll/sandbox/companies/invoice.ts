import type { Company, World } from '@vandrel/sandbox/world';
import { format, subDays } from 'date-fns';
import type { Invoice } from '../../src/records/records';

/** Returns the unpaid invoice. Only the caterer has one. */
export function invoiceOf(company: Company, world: World): Invoice | undefined {
  const { caid, clientId, displayId } = company;
  if (caid !== 'A10088') return undefined;
  const { profile } = world.book('company', company);
  const [account] = profile.bankAccounts;
  return {
    holdId: `AR-${clientId}-1`,
    number: `${clientId}-0031`,
    clientAccountNumber: displayId,
    clientLegalName: profile.demographics('en').companyName,
    amount: 486.2,
    dueDate: format(subDays(world.now(), 12), 'yyyy-MM-dd'),
    ...(account && {
      existingBankAccount: {
        clientAccountBankAccountId: `${clientId}01`,
        bankName: account.banks?.[0]?.bankName ?? '',
        accountNumber: account.bankAccountNumber ?? '',
        routingNumber: account.routingNumber ?? '',
        accountTypeDisplayName: account.accountTypeDisplayName ?? '',
      },
    }),
  };
}
