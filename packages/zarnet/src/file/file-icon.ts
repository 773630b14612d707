import { extensionToMimeTypes } from '../file-types/file-types';

const sheet = (label: string) =>
  `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 32 40" fill="none" stroke="currentColor" stroke-width="1.5" stroke-linejoin="round"><path d="M19.5 1H4.5A3.5 3.5 0 0 0 1 4.5v31A3.5 3.5 0 0 0 4.5 39h23a3.5 3.5 0 0 0 3.5-3.5v-23z"/><path d="M19.5 1v8a3.5 3.5 0 0 0 3.5 3.5h8"/>${label}</svg>`;

/**
 * Returns the icon for a file extension in lower case: a sheet of paper with the extension on it,
 * or an empty sheet if the extension is unknown.
 */
export function getIcon(icon: string): string {
  if (!Object.hasOwn(extensionToMimeTypes, icon)) return sheet('');
  return sheet(
    `<text x="16" y="30" fill="currentColor" stroke="none">${icon.toUpperCase()}</text>`,
  );
}
