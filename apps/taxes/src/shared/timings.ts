import { criticalTransaction, measured } from '@vandrel/framework/measured';

/**
 * The waiting times that are reported to the firm's analytics, with a description of what happens
 * meanwhile.
 */
const timings = {
  loadPenalties: ['Tax Center: Load Penalty Data', 'Loads the penalty notices of a year'],
  updateOccupationCodes: [
    'Tax Center: Update Missing SOC Codes',
    'Saves one occupation code for all chosen workers',
  ],
  updateChecklist: ['Tax Center: Update Checklist Status', 'Saves the status of one item'],
  loadEnvelopes: [
    'Tax Center: Get Fiskon Envelopes',
    'Loads the documents that an agency wants signed',
  ],
} as const;

export function timed<T>(
  name: keyof typeof timings,
  caid: string,
  work: () => Promise<T>,
): Promise<T> {
  const [label, details] = timings[name];
  return measured(
    label,
    { category: 'Tax Center', details, caid, criticalTransaction: criticalTransaction(label) },
    work,
  );
}
