import { range } from 'es-toolkit';
import type { CandidateBook } from './candidates-book';

const callNotes = [
  'Called twice, no answer.',
  'Can begin next month.',
  'Asked for early shifts.',
  'Has sent the certificate.',
];

/**
 * Adds a few notes about the bakery's first applicant, a feedback request about the second, and
 * more notes than fit on a page about the third.
 */
export function addSampleNotes(book: CandidateBook): void {
  if (book.company.caid !== 'A10071') return;
  const { postings } = book;
  const [first, second, third] = postings.applications;
  const [nora, cole, tove] = ['guid-admin-okafor', 'W1001', 'W1004'].map((id) =>
    postings.managers.find(({ ueid }) => ueid === id),
  );
  // They exist unless a test has made the company smaller.
  if (!first || !second || !third || !nora || !cole || !tove) return;
  /** `share` is a fraction of the time since the application. */
  const since = ({ appliedAt }: typeof first, share: number) =>
    appliedAt + (book.now() - appliedAt) * share;
  const write = (
    application: typeof first,
    author: typeof nora,
    text: string,
    share: number,
    visibleTo = [nora],
  ) => {
    const { applicant } = application;
    const note = {
      id: postings.newId('N'),
      applicant,
      author,
      text,
      visibleTo,
      replies: [],
      writtenAt: since(application, share),
    };
    book.notes.push(note);
    return note;
  };
  const trialNote = write(
    first,
    cole,
    'Baked with us this morning. The rye was better than ours.',
    0.5,
    [nora, tove],
  );
  Object.assign(trialNote, {
    title: 'Trial shift',
    replies: [
      {
        id: postings.newId('N'),
        author: tove,
        text: 'I would take him at once.',
        writtenAt: since(first, 0.7),
      },
    ],
  });
  write(first, cole, 'Wants more than we can pay.', 0.9, []);
  for (const index of range(26))
    write(third, cole, callNotes[index % callNotes.length]!, (index + 1) / 28);
  book.feedbackRequests.push({
    id: postings.newId('F'),
    application: second,
    individual: tove,
    requestedBy: cole.displayText,
    requestedAt: since(second, 0.5),
  });
}
