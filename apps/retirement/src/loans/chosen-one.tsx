import type { ReactNode } from 'react';
import { Found } from '../shared/found';
import { OnlyLinked } from '../shared/only-linked';
import type { RetirementPageId } from '../shared/pages';
import type { Participant } from '../shared/records';

interface ChosenOneProps<T> {
  employee: Participant;
  /** Whose it was when somebody chose it. */
  owner: number | undefined;
  rel: string;
  /** Reads it anew. */
  find(): Promise<T | undefined>;
  /** Where all of them are. */
  all: RetirementPageId;
  children(one: NonNullable<T>): ReactNode;
}

/** What a page was opened for, as long as it is there and belongs to the person whose page this is. */
export const ChosenOne = <T,>({ employee, owner, rel, find, ...props }: ChosenOneProps<T>) => (
  <OnlyLinked of={employee} rel={rel}>
    <Found find={async () => (owner === employee.employeeNumber ? find() : undefined)} {...props} />
  </OnlyLinked>
);
