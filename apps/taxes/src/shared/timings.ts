import { criticalTransactionRecord, measured } from '@vandrel/framework/measured';

/**
 * The waiting times that are reported to the firm's analytics, with a description of what happens
 * meanwhile.
 */
const timings = {
  loadPenalties: {
    label: 'Tax Center: Load Penalty Data',
    details: 'Loads the penalty notices of a year',
  },
  updateOccupationCodes: {
    label: 'Tax Center: Update Missing SOC Codes',
    details: 'Saves one occupation code for all chosen workers',
  },
  updateChecklist: {
    label: 'Tax Center: Update Checklist Status',
    details: 'Saves the status of one item',
  },
  loadEnvelopes: {
    label: 'Tax Center: Get Fiskon Envelopes',
    details: 'Loads the documents that an agency wants signed',
  },
} as const;

export function timed<T>(
  name: keyof typeof timings,
  caid: string,
  work: () => Promise<T>,
): Promise<T> {
  const { label, details } = timings[name];
  return measured(
    label,
    {
      category: 'Tax Center',
      details,
      caid,
      criticalTransaction: criticalTransactionRecord(label),
    },
    work,
  );
}
