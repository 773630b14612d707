import { isEqual } from 'es-toolkit';
import { objectTo } from './candidate-messages';

/** Only over what the user has seen. Whoever sends it again, because the first answer was lost, finds it saved. */
export function keepOver<Kept extends { version: number }>(
  asked: { body: { version?: number }; language: string },
  kept: Kept,
  content: Partial<Kept>,
): Response | undefined {
  const { version = kept.version } = asked.body;
  if (Object.entries(content).every(([name, value]) => isEqual(kept[name as keyof Kept], value))) return undefined;
  if (version !== kept.version) return objectTo('HIRE409', asked, 409);
  Object.assign(kept, content, { version: version + 1 });
  return undefined;
}
