import { withoutBidiControls } from '../fill/fill';

type Name = string | null | undefined;

/** Returns the names in the given order, such as "Ana M Ruiz". Missing names are skipped. */
export const standardFormatName = (...names: Name[]) => join(' ', ...names);

/**
 * Returns the name with the last name first, such as "Ruiz, Ana M". For lists that are sorted by
 * last name.
 */
export const lastNameFirst = (last?: Name, first?: Name, middle?: Name) =>
  join(', ', last, join(' ', first, middle));

export const initials = (...names: Name[]) =>
  names.map((name) => [...(name?.trim() ?? '')][0] ?? '').join('');

const join = (separator: string, ...names: Name[]) =>
  names
    .map((name) => name && withoutBidiControls(name).trim())
    .filter(Boolean)
    .join(separator);
