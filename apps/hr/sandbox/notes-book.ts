import type { Company, Person, User, World } from '@vandrel/sandbox/world';
import { remove } from 'es-toolkit';
import type { Note, NoteAccess, NoteTag } from '../src/data/notes';
import type { StoredFile } from './notes-files';
import { addSampleNotes } from './sample-notes';

export interface KeptReply {
  id: string;
  text: string;
  author: User;
  createdAt: Date;
  requestId?: string;
}
export interface KeptNote extends Pick<Note, 'title' | 'text' | 'meetingUrl'> {
  id: string;
  subject: Person;
  author: User;
  tags: readonly NoteTag[];
  access: readonly NoteAccess[];
  createdAt: Date;
  changedAt?: Date;
  /**
   * The note has only its title and its readers, because the service may leave out all other
   * fields.
   */
  isBare?: boolean;
  file?: StoredFile;
  replies: KeptReply[];
  requestId?: string;
}

export class NoteBook {
  readonly notes: KeptNote[] = [];
  private lastId = 0;

  constructor(
    readonly company: Company,
    readonly world: World,
  ) {
    addSampleNotes(this);
  }

  get people() {
    return this.world.book('people', this.company);
  }

  newId(): string {
    this.lastId += 1;
    return `N${this.company.clientId}-${this.lastId}`;
  }
  add(note: Omit<KeptNote, 'id' | 'replies'>): KeptNote {
    const kept: KeptNote = { ...note, id: this.newId(), replies: [] };
    this.notes.push(kept);
    return kept;
  }
  remove(note: KeptNote): void {
    remove(this.notes, (one) => one === note);
  }
}
