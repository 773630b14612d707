import { withoutBidiControls } from '../fill/fill';

type Name = string | null | undefined;

/** "Ana M Ruiz", of the names that there are in their order. A missing one leaves no gap. */
export const standardFormatName = (...names: Name[]) => join(' ', ...names);

/** "Ruiz, Ana M", as lists that are sorted by last name show it. */
export const lastNameFirst = (last?: Name, first?: Name, middle?: Name) => join(', ', last, join(' ', first, middle));

/** The first character of each name, in the order and the case in which they are given. */
export const initials = (...names: Name[]) => names.map((name) => [...(name?.trim() ?? '')][0] ?? '').join('');

const join = (separator: string, ...names: Name[]) =>
  names
    .map((name) => name && withoutBidiControls(name).trim())
    .filter(Boolean)
    .join(separator);
