import { refuse } from '@vandrel/sandbox/area';
import { createRefuseWith, refusalTranslator } from '@vandrel/sandbox/refusals';
import { jsonPartOf } from '@vandrel/sandbox/uploads';
import type { Person } from '@vandrel/sandbox/world';
import { noteTags } from '../src/data/note-codes';
import type { NoteAccess, NoteInput } from '../src/data/notes';
import type { AreaRequest } from './notes-answers';
import type { KeptNote } from './notes-book';
import { fileIn } from './notes-files';
import { administratorsOf, mayWriteAbout, userOfPerson } from './notes-people';

const message = refusalTranslator(
  {
    NOTE101: 'Give the note a title and a text.',
    NOTE102:
      'Someone you shared the note with is no longer an administrator of this company. Choose again who to share it with.',
    NOTE103: 'No one can read this note: you don’t have a supervisor who can sign in here.',
    NOTE105: 'Write your reply first.',
  },
  {
    NOTE101: 'Ponga un título y un texto a la nota.',
    NOTE102:
      'Alguien con quien comparte la nota ya no es administrador de esta empresa. Elija de nuevo con quién compartirla.',
    NOTE103:
      'Nadie puede leer esta nota: no tiene ningún supervisor que pueda iniciar sesión aquí.',
    NOTE105: 'Escriba primero su respuesta.',
  },
);
export const refuseWith = createRefuseWith(message);

export async function readSentNote(asked: AreaRequest, part: 'newLog' | 'updateLog') {
  const form = await asked.request.formData();
  const input = ((await jsonPartOf(form, part)) ?? {}) as Partial<NoteInput>;
  const title = `${input.title ?? ''}`.trim();
  const text = `${input.text ?? ''}`.trim();
  const tags = input.tags ?? [];
  if (!title || !text) return refuseWith('NOTE101', asked);
  if (!tags.every((tag) => noteTags.includes(tag)))
    return refuse(400, { reason: 'The tags are those of `noteTags`.' });
  const file = fileIn(form, asked);
  return { input, file, fields: { title, text, tags, meetingUrl: input.meetingUrl ?? '' } };
}

/** Returns who may read an administrator's note: its author, and everyone whom the author chose. */
export function accessFrom(
  asked: AreaRequest,
  subject: Person,
  hasAccess: readonly NoteAccess[],
): NoteAccess[] {
  const { world, company, user } = asked;
  const others = hasAccess.flatMap(({ ueid }) =>
    ueid === undefined || ueid === user.guid ? [] : ueid,
  );
  const known = administratorsOf(world, company).map(({ guid }) => guid);
  if (!others.every((ueid) => known.includes(ueid))) return refuseWith('NOTE102', asked);
  const isShared = hasAccess.some(({ weid }) => weid === subject.weid);
  return [
    { ueid: user.guid, canModify: true },
    ...(isShared ? [{ weid: subject.weid }] : []),
    ...[...new Set(others)].map((ueid) => ({ ueid, canModify: false })),
  ];
}

/**
 * Returns whom a note is about, and who may read it. A note without `hasAccess` was written by an
 * employee about themselves, for their supervisor.
 */
export function subjectAndAccessOf(
  asked: AreaRequest,
  { hasAccess, subjectWEId }: Partial<NoteInput>,
): Pick<KeptNote, 'subject' | 'access'> {
  const { book, world, company, user } = asked;
  if (hasAccess) {
    const subject = book.people.find(subjectWEId) ?? refuse(404);
    if (!mayWriteAbout(user, company, subject)) return refuse(403);
    return { subject, access: accessFrom(asked, subject, hasAccess) };
  }
  const subject = book.people.find(user.weid) ?? refuse(403);
  const supervisor = userOfPerson(world, company, book.people.supervisorOf(subject));
  return supervisor
    ? { subject, access: [{ weid: subject.weid }, { ueid: supervisor.guid }] }
    : refuseWith('NOTE103', asked);
}
