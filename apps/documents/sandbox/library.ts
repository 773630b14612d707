import type { World } from '@vandrel/sandbox/world';
import type { KeptDocument } from './kept-document';

const samples: readonly Partial<KeptDocument>[] = [
  { baseName: 'Minimum wage', category: 'POSTERS' },
  { baseName: 'Clean hands', category: 'POSTERS', file: 'picture', fileExtension: 'png' },
  { baseName: 'Leave request', category: 'FORMS', file: 'form' },
  { baseName: 'Tax dates of the year', category: 'PAY_AND_TAXES' },
  { baseName: 'First aid at work', category: 'SAFETY', file: 'handbook' },
  {
    baseName: 'Labor office',
    category: 'GENERAL',
    file: undefined,
    fileExtension: undefined,
    webLink: 'https://labor.example.com',
  },
];

/** Returns the documents that the firm offers to all its clients. */
export const libraryOf = (world: World) =>
  world.sharedBook('documents library', () =>
    samples.map(
      (sample, index) =>
        ({
          id: `library-${index + 1}`,
          type: 'LIBRARY',
          file: 'letter',
          fileExtension: 'pdf',
          createdOn: world.now().toISOString(),
          sharedWorkers: [],
          ...sample,
        }) as KeptDocument,
    ),
  );
