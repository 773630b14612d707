import { refuse, type SandboxRequest } from '@vandrel/sandbox/area';
import { fileAnswer } from '@vandrel/sandbox/file-answer';
import { reportFormats, type TitledTable } from '@vandrel/sandbox/files';
import type { CommunicationDto } from '../src/records';

const checklist: TitledTable = {
  title: 'Year-end checklist',
  columns: ['What', 'Until'],
  rows: [
    ['Check names, addresses and Social Security numbers', 'December 20'],
    ['Enter bonuses and manual checks', 'December 28'],
    ['Review the last payroll of the year', 'December 31'],
    ['Give your employees their W-2s', 'January 31'],
  ],
};
const dueDates: TitledTable = {
  title: 'Due dates',
  columns: ['Form', 'Due'],
  rows: [
    ['941', 'January 31'],
    ['940', 'January 31'],
    ['W-3', 'January 31'],
  ],
};

interface Attachment {
  label: string;
  format: keyof typeof reportFormats;
  /** Missing for files that can no longer be downloaded. */
  sheet?: TitledTable;
}
const files: Readonly<Record<string, Attachment>> = {
  'year-end-checklist.pdf': { label: 'Year-end checklist.pdf', format: 'PDF', sheet: checklist },
  'due-dates.csv': { label: 'Due dates.csv', format: 'CSV', sheet: dueDates },
  'former-rates.pdf': { label: 'Rates for earlier years.pdf', format: 'PDF' },
};
export const fileNames = Object.keys(files);

export const attachmentsOf = (commId: string, caid: string, names: readonly string[]) =>
  names.map(
    (name): NonNullable<NonNullable<CommunicationDto['commContent']>['attachments']>[number] => ({
      id: name,
      label: files[name]!.label,
      link: `/inappcommunication-rem/user/communications/${commId}/attachments/${name}?recipientCaid=${caid}`,
      type: reportFormats[files[name]!.format].type,
    }),
  );

/** Returns an attachment. Only the recipient of its message may download it. */
export async function attachment({
  book,
  user,
  parameters,
}: SandboxRequest<'communications'>): Promise<Response> {
  const { commId, file = '' } = parameters;
  const received = [
    ...book.communicationsOf(user, 'ADMIN'),
    ...book.communicationsOf(user, 'PERSONAL'),
  ];
  const message = received.find(({ id }) => id === commId);
  const isAttached = message?.commContent.attachments?.some(({ id }) => id === file);
  const found = isAttached ? files[file] : undefined;
  if (!found) return refuse(404);
  if (!found.sheet) return refuse(403);
  const { make, type } = reportFormats[found.format];
  return fileAnswer(await make(found.sheet), type, 'attachment', file);
}
