import type { User } from '@vandrel/sandbox/world';
import { range } from 'es-toolkit';
import { noteTags } from '../src/data/note-codes';
import type { NoteTag } from '../src/data/notes';
import type { NoteBook } from './notes-book';

const lengthOfDay = 86_400_000;

interface SampleNote {
  daysAgo: number;
  by: string;
  about: string;
  title: string;
  text: string;
  tags?: readonly NoteTag[];
  meetingUrl?: string;
  isShared?: boolean;
  /** Other administrators who can read the note. */
  with?: readonly string[];
  replies?: readonly [by: string, text: string][];
  /** The note has only its required fields. */
  isBare?: boolean;
}

const hundredReplies = range(1, 102).map((day): [string, string] => [
  day % 2 ? 'colleague' : 'cbennett',
  `Day ${day}: done.`,
]);

const atTheBakery: readonly SampleNote[] = [
  {
    daysAgo: 320,
    by: 'supervisor',
    about: 'employee',
    title: 'Last spring',
    text: 'Rye is going well. Next: laminated doughs.',
    tags: ['Training'],
    isShared: true,
  },
  {
    daysAgo: 24,
    by: 'supervisor',
    about: 'employee',
    title: 'Early shifts',
    text: 'Marisol would like two fewer early shifts a month so she can take her son to school. We’ll try it until summer and see how it works for the others.\n\nStarting next week, she’ll show Elio the sourdough.',
    tags: ['Schedule', 'Feedback'],
    meetingUrl: 'https://meet.example.com/early-shifts',
    isShared: true,
    replies: [['employee', 'Thank you! Elio and I start on Tuesday.']],
  },
  {
    daysAgo: 9,
    by: 'supervisor',
    about: 'employee',
    title: 'A raise in the fall?',
    text: 'She’s running the morning team now. I’d like to raise her pay at the next review.',
    tags: ['Compensation'],
    with: ['admin', 'cbennett'],
  },
  {
    daysAgo: 40,
    by: 'cbennett',
    about: 'colleague',
    title: 'A hundred days at the counter',
    text: 'Luca writes down what went well each day.',
    tags: ['Goals', 'Career'],
    isShared: true,
    replies: hundredReplies,
  },
  {
    daysAgo: 130,
    by: 'cbennett',
    about: 'colleague',
    title: 'First week',
    text: '',
    isShared: true,
    isBare: true,
  },
];

/** Adds 500 notes about one employee of a large company, to test a long list. */
function manyNotes(book: NoteBook, author: User): void {
  const [subject] = book.company.people;
  if (!subject) return;
  for (const index of range(500)) {
    book.add({
      subject,
      author,
      title: `Talk ${index + 1}`,
      text: 'What went well, what comes next, and who helps with it. '
        .repeat(1 + (index % 9))
        .trim(),
      meetingUrl: '',
      tags: [noteTags[index % noteTags.length]!],
      access: [
        { ueid: author.guid, canModify: true },
        ...(index % 3 ? [{ weid: subject.weid }] : []),
      ],
      createdAt: new Date(book.world.now().getTime() - (500 - index) * lengthOfDay),
    });
  }
}

export function addSampleNotes(book: NoteBook): void {
  const { company, world, people } = book;
  const userOf = (username: string) => world.users.find((one) => one.username === username)!;
  const timeDaysAgo = (days: number) => new Date(world.now().getTime() - days * lengthOfDay);
  if (company.headcount > 400) manyNotes(book, userOf('group'));
  if (company.caid !== 'A10071') return;
  for (const {
    daysAgo,
    by,
    about,
    tags = [],
    meetingUrl = '',
    isShared,
    with: others = [],
    replies = [],
    title,
    text,
    isBare,
  } of atTheBakery) {
    const subject = people.find(userOf(about).weid);
    if (!subject) continue;
    const author = userOf(by);
    const access = [
      { ueid: author.guid, canModify: true },
      ...(isShared ? [{ weid: subject.weid }] : []),
      ...others.map((username) => ({ ueid: userOf(username).guid, canModify: false })),
    ];
    const note = book.add({
      subject,
      author,
      title,
      text,
      tags,
      meetingUrl,
      access,
      createdAt: timeDaysAgo(daysAgo),
      isBare,
    });
    for (const [index, [username, reply]] of replies.entries())
      note.replies.push({
        id: book.newId(),
        text: reply,
        author: userOf(username),
        createdAt: timeDaysAgo(daysAgo - 1 - index * 0.3),
      });
  }
}
