import type { Person, User } from '@vandrel/sandbox/world';
import type { ChangeType, NamedPerson, RequestStatus } from '../../src/approvals/approvals';
import type { BilingualText, FieldName } from './texts';

/**
 * A change that a user has requested. The service that stores the record applies it only after the
 * approval.
 */
export interface ProposedChange {
  id: string;
  changeType: ChangeType;
  requestedBy: NamedPerson;
  requestedAt: string;
  /** The employee whom the change is about, if there is one. */
  about?: Person;
  comment?: string;
  changes: readonly {
    name: FieldName;
    before?: string;
    after?: string | BilingualText;
    securityGuid?: string;
  }[];
  /** Returns whether the user can decide. Only used if no rule applies. */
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
