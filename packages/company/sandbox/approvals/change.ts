import type { Person, User } from '@vandrel/sandbox/world';
import type { ChangeType, NamedPerson, RequestStatus } from '../../src/approvals/approvals';
import type { BilingualText, FieldName } from './texts';

/** What somebody wishes to be changed. Whoever keeps the record holds it back until somebody has agreed. */
export interface ProposedChange {
  id: string;
  changeType: ChangeType;
  requestedBy: NamedPerson;
  requestedAt: string;
  /** Whom it is about, where that is somebody who works there. */
  about?: Person;
  comment?: string;
  changes: readonly { name: FieldName; before?: string; after?: string | BilingualText; securityGuid?: string }[];
  /** Where no rule says who decides. */
  mayDecide(user: User): boolean;
  carryOut?(): void;
}
export interface HeldChange extends ProposedChange {
  status: RequestStatus;
  decidedBy?: NamedPerson;
  decidedAt?: string;
  reason?: string;
}

export const namedPersonOf = ({ guid, firstName, lastName, email }: User): NamedPerson => ({
  guid,
  name: `${firstName} ${lastName}`,
  email,
});
