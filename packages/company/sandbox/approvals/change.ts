import type { Person, User } from '@vandrel/sandbox/world';
import type { ChangeType, PersonNamed, RequestStatus } from '../../src/approvals/approvals';
import type { FieldName, Words } from './texts';

/** What somebody wishes to be changed. Whoever keeps the record holds it back until somebody has agreed. */
export interface Change {
  id: string;
  changeType: ChangeType;
  requestedBy: PersonNamed;
  requestedAt: string;
  /** Whom it is about, where that is somebody who works there. */
  about?: Person;
  comment?: string;
  changes: readonly { name: FieldName; before?: string; after?: string | Words; securityGuid?: string }[];
  /** Where no rule says who decides. */
  mayDecide(user: User): boolean;
  carryOut?(): void;
}
export interface HeldChange extends Change {
  status: RequestStatus;
  decidedBy?: PersonNamed;
  decidedAt?: string;
  reason?: string;
}

export const named = ({ guid, firstName, lastName, email }: User): PersonNamed => ({ guid, name: `${firstName} ${lastName}`, email });
