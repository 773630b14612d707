import { fill } from '@vandrel/core/fill';
import { memoize } from 'es-toolkit';
import { useSyncExternalStore } from 'react';
import { IllegalArgumentError } from '../errors/errors';
import { inject } from '../injector/injector';
import { chosenLanguage, fallbackLanguage, languages } from '../language/language';
import { Listeners } from '../listeners/listeners';

/** A URL that contains "{localeId}", or a function that imports the texts of a locale. */
export type TextSource = string | ((localeId: string) => Promise<Record<string, string>>);

type Texts = Record<string, string>;
/**
 * Returns the texts of an application, for its manifest: `bilingual({ en: () =>
 * import('./texts/en'), es: () => import('./texts/es') })`.
 */
export const bilingual =
  <Key extends string>(texts: {
    en(): Promise<{ en: Record<Key, string> }>;
    es(): Promise<{ es: Record<NoInfer<Key>, string> }>;
  }) =>
  async (localeId: string): Promise<Texts> =>
    localeId === 'es' ? (await texts.es()).es : (await texts.en()).en;

/** The texts in the current language, from all applications that have been opened. */
export class LocaleService {
  static readonly registeredName = 'LocaleService';
  private readonly available = new Set<string>(languages);
  private localeId: string = chosenLanguage() ?? fallbackLanguage;
  private readonly sources = new Map<TextSource, Promise<void>>();
  private readonly texts = new Map<string, string>();
  private readonly listeners = new Listeners<() => void>();
  /** The number of text files that have been loaded. Components use it to notice new texts. */
  private revision = 0;
  private isNotifying = false;

  getLocaleId() {
    return this.localeId;
  }

  setLocaleId(id: string) {
    if (!this.available.has(id))
      throw new IllegalArgumentError(`The locale ${id} is not available.`);
    document.documentElement.lang = id;
    if (id === this.localeId) return;
    this.localeId = id;
    for (const source of this.sources.keys()) this.sources.set(source, this.read(source));
  }

  addAvailableLocales(...ids: (string | readonly string[])[]) {
    for (const id of ids.flat()) this.available.add(id);
  }

  addTranslationPath(source: TextSource) {
    if (!this.sources.has(source)) this.sources.set(source, this.read(source));
  }

  /**
   * Resolves when the given text files are loaded, or by default all files that were requested so
   * far. Rejects if one of them can't be loaded.
   */
  async ready(sources: readonly TextSource[] = [...this.sources.keys()]): Promise<void> {
    const { localeId } = this;
    for (const source of sources) this.addTranslationPath(source);
    await Promise.all(sources.map((source) => this.sources.get(source)));
    // The user has changed the language meanwhile.
    if (localeId !== this.localeId) await this.ready(sources);
  }

  /**
   * Returns the text for a key, with its arguments filled in. A key that has no text is returned
   * itself, because it can be a text that is already translated.
   */
  text = (key: string, args: readonly unknown[] = []): string => {
    const text = this.texts.get(key);
    // Only in development, because users would otherwise see the key as text.
    if (import.meta.env.DEV && text === undefined && isMistyped(key, this.texts))
      throw new Error(`There is no text "${key}".`);
    return fill(text ?? key, args);
  };
  has = (key: string) => this.texts.has(key);

  subscribe = (changed: () => void) => this.listeners.add(changed);
  snapshot = () => this.revision;

  private read(source: TextSource): Promise<void> {
    const localeId = this.localeId;
    const fetched =
      typeof source === 'string'
        ? fetchTexts(source.replace('{localeId}', localeId))
        : source(localeId);
    const reading = fetched.then(
      (texts) => {
        if (localeId !== this.localeId) return;
        for (const [key, text] of Object.entries(texts)) this.texts.set(key, text);
        this.revision += 1;
        this.notifyComponents();
      },
      (error) => {
        // After an error, the file is loaded again when it is next needed.
        if (this.sources.get(source) === reading) this.sources.delete(source);
        throw error;
      },
    );
    reading.catch(() => undefined);
    return reading;
  }

  /**
   * Notifies the components before the next frame. Many text files can arrive at once, and
   * components should render only once for all of them.
   */
  private notifyComponents() {
    if (this.isNotifying || this.listeners.isEmpty) return;
    this.isNotifying = true;
    requestAnimationFrame(() => {
      this.isNotifying = false;
      for (const changed of this.listeners) changed();
    });
  }
}

/**
 * Returns whether a text looks like a misspelled key. It has the form of a key, and other keys
 * begin in the same way, up to the last dot.
 */
function isMistyped(text: string, texts: ReadonlyMap<string, string>): boolean {
  const [area] = /^[\w-]+\.([\w-]+\.)*(?=[\w-]+$)/.exec(text) ?? [];
  return area !== undefined && [...texts.keys()].some((key) => key.startsWith(area));
}

async function fetchTexts(address: string): Promise<Record<string, string>> {
  const answer = await fetch(address);
  if (!answer.ok) throw new Error(`${address} could not be read.`);
  return answer.json();
}

/**
 * Returns the text for a code from a service, such as `codeText('tasks.status.', task.status)`.
 * Returns "–" if there is no code, or if the service has added a code that the portal doesn't know.
 */
export function codeText(area: string, code: string | number | boolean | undefined | null): string {
  const { has, text } = inject(LocaleService);
  const key = `${area}${code}`;
  return has(key) ? text(key) : '–';
}

export class TranslationService {
  static readonly registeredName = 'TranslationService';
  private readonly locale = inject(LocaleService);

  translate(key: string, args?: readonly unknown[]): Promise<string>;
  translate(keys: readonly string[], args?: readonly unknown[]): Promise<string[]>;
  async translate(
    keys: string | readonly string[],
    args?: readonly unknown[],
  ): Promise<string | string[]> {
    const all = typeof keys === 'string' ? [keys] : keys;
    // Only waits for missing texts. If all are there, a failed text file of another application
    // doesn't matter.
    if (!all.every(this.locale.has)) await this.locale.ready();
    const texts = all.map((key) => this.locale.text(key, args));
    return typeof keys === 'string' ? texts[0]! : texts;
  }
}

/**
 * Returns a function that gives the text for a key. The component renders again when the language
 * changes.
 */
export function useText<K extends string = string>(): (key: K, ...args: unknown[]) => string {
  const locale = inject(LocaleService);
  useSyncExternalStore(locale.subscribe, locale.snapshot);
  return (key, ...args) => locale.text(key, args);
}

/**
 * The same for code outside React components: `const textOf = translator<Key>();`, then
 * `textOf('saved', name)`. The text isn't updated if the language changes later.
 */
export const translator =
  <K extends string = string>() =>
  (key: K, ...args: unknown[]): string =>
    inject(LocaleService).text(key, args);

export function useTexts(keys: readonly string[], args?: readonly unknown[]): string[] {
  const text = useText();
  return keys.map((key) => text(key, ...(args ?? [])));
}

// Cached, because creating a format for each of hundreds of rows would be slow.
const listFormat = memoize((localeId: string) => ({
  conjunction: new Intl.ListFormat(localeId),
  disjunction: new Intl.ListFormat(localeId, { type: 'disjunction' }),
}));
/** Joins names as in a sentence: "a, b, and c", or with `disjunction` "a, b, or c". */
export const joinNames = (
  names: readonly string[],
  type: 'conjunction' | 'disjunction' = 'conjunction',
): string => listFormat(inject(LocaleService).getLocaleId())[type].format(names);
