import { fill } from '@vandrel/core/fill';
import { memoize } from 'es-toolkit';
import { useSyncExternalStore } from 'react';
import { IllegalArgumentError } from '../errors/errors';
import { inject } from '../injector/injector';
import { chosenLanguage, fallbackLanguage, languages } from '../language/language';
import { Listeners } from '../listeners/listeners';

/** An address that holds "{localeId}", or an import by locale. */
export type TextSource = string | ((localeId: string) => Promise<Record<string, string>>);

type Texts = Record<string, string>;
/** For a manifest: `bilingual({ en: () => import('./texts/en'), es: () => import('./texts/es') })`. */
export const bilingual =
  <Key extends string>(texts: { en(): Promise<{ en: Record<Key, string> }>; es(): Promise<{ es: Record<NoInfer<Key>, string> }> }) =>
  async (localeId: string): Promise<Texts> =>
    localeId === 'es' ? (await texts.es()).es : (await texts.en()).en;

/** The texts of the current locale, gathered from every application that has been opened. */
export class LocaleService {
  static readonly registeredName = 'LocaleService';
  private readonly available = new Set<string>(languages);
  private localeId: string = chosenLanguage() ?? fallbackLanguage;
  private readonly sources = new Map<TextSource, Promise<void>>();
  private readonly texts = new Map<string, string>();
  private readonly listeners = new Listeners<() => void>();
  /** How many files have been read. */
  private revision = 0;
  private isTelling = false;

  getLocaleId() {
    return this.localeId;
  }

  setLocaleId(id: string) {
    if (!this.available.has(id)) throw new IllegalArgumentError(`The locale ${id} is not available.`);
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

  /** Settles when these files are read, or all that were asked for so far; rejects when one of them could not be. */
  async ready(sources: readonly TextSource[] = [...this.sources.keys()]): Promise<void> {
    const { localeId } = this;
    for (const source of sources) this.addTranslationPath(source);
    await Promise.all(sources.map((source) => this.sources.get(source)));
    // Another language has been chosen meanwhile.
    if (localeId !== this.localeId) await this.ready(sources);
  }

  /** The text of a key with its arguments in place, as it stands now; a key without a text is its own text. */
  text = (key: string, args: readonly unknown[] = []): string => {
    const text = this.texts.get(key);
    // Only developers meet it: else people would read the key.
    if (import.meta.env.DEV && text === undefined && isMistyped(key, this.texts)) throw new Error(`There is no text "${key}".`);
    return fill(text ?? key, args);
  };
  has = (key: string) => this.texts.has(key);

  subscribe = (changed: () => void) => this.listeners.add(changed);
  snapshot = () => this.revision;

  private read(source: TextSource): Promise<void> {
    const localeId = this.localeId;
    const reading = (typeof source === 'string' ? fetchTexts(source.replace('{localeId}', localeId)) : source(localeId)).then(
      (texts) => {
        if (localeId !== this.localeId) return;
        for (const [key, text] of Object.entries(texts)) this.texts.set(key, text);
        this.revision += 1;
        this.tell();
      },
      (error) => {
        // Asked for again the next time somebody needs it.
        if (this.sources.get(source) === reading) this.sources.delete(source);
        throw error;
      },
    );
    reading.catch(() => undefined);
    return reading;
  }

  /** Dozens of files may come at a time: views are drawn anew for all of them together, before the page is next painted. */
  private tell() {
    if (this.isTelling || this.listeners.isEmpty) return;
    this.isTelling = true;
    requestAnimationFrame(() => {
      this.isTelling = false;
      for (const changed of this.listeners) changed();
    });
  }
}

/** It is written like a key, and others begin like it up to the last dot. */
function isMistyped(text: string, known: ReadonlyMap<string, string>): boolean {
  const [area] = /^[\w-]+\.([\w-]+\.)*(?=[\w-]+$)/.exec(text) ?? [];
  return area !== undefined && [...known.keys()].some((key) => key.startsWith(area));
}

async function fetchTexts(address: string): Promise<Record<string, string>> {
  const answer = await fetch(address);
  if (!answer.ok) throw new Error(`${address} could not be read.`);
  return answer.json();
}

/** What a service's code is called: `codeText('tasks.status.', task.status)`. "–" where there is none, and for one that has been added since. */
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
  async translate(keys: string | readonly string[], args?: readonly unknown[]): Promise<string | string[]> {
    const all = typeof keys === 'string' ? [keys] : keys;
    // Another application's missing file does not matter to texts that are there.
    if (!all.every(this.locale.has)) await this.locale.ready();
    const texts = all.map((key) => this.locale.text(key, args));
    return typeof keys === 'string' ? texts[0]! : texts;
  }
}

/** For views: a function that gives texts by key, and a new drawing when the language changes. */
export function useText<K extends string = string>(): (key: K, ...args: unknown[]) => string {
  const locale = inject(LocaleService);
  useSyncExternalStore(locale.subscribe, locale.snapshot);
  return (key, ...args) => locale.text(key, args);
}

/** The same outside of a view, as the text stands when it is asked for: `const textOf = translator<Key>();`, then `textOf('saved', name)`. */
export const translator =
  <K extends string = string>() =>
  (key: K, ...args: unknown[]): string =>
    inject(LocaleService).text(key, args);

export function useTexts(keys: readonly string[], args?: readonly unknown[]): string[] {
  const text = useText();
  return keys.map((key) => text(key, ...(args ?? [])));
}

// Made anew for each of hundreds of rows, they would take longer than the rest.
const listFormat = memoize((localeId: string) => ({
  conjunction: new Intl.ListFormat(localeId),
  disjunction: new Intl.ListFormat(localeId, { type: 'disjunction' }),
}));
/** As one sentence has them: "a, b, and c", or as a `disjunction` "a, b, or c". */
export const listed = (names: readonly string[], type: 'conjunction' | 'disjunction' = 'conjunction'): string =>
  listFormat(inject(LocaleService).getLocaleId())[type].format(names);
