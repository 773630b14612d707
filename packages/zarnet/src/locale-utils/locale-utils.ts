import type { ReactiveController, ReactiveControllerHost } from 'lit';
import { closest } from '../component-utils/tree';

export const FALLBACK_LANG = 'en';
export type Language = 'en' | 'es';

/** Returns the language of the closest `lang` attribute, if it is supported. */
export function getLocale<Code extends string = Language>(
  element: Element,
  supported: readonly Code[] = ['en', 'es'] as readonly string[] as Code[],
): Code {
  const lang = closest(element, '[lang]:not([lang=""])')?.getAttribute('lang');
  const language = lang?.toLowerCase().split(/[-_]/)[0];
  return supported.find((code) => code === language) ?? (FALLBACK_LANG as Code);
}

export const isRTL = (element: Element) => getComputedStyle(element).direction === 'rtl';

/** The texts of an element, in the language of the place where it was last added to the page. */
export class ElementTexts<Table extends object> implements ReactiveController {
  current: Table;

  constructor(
    private readonly host: ReactiveControllerHost & Element,
    private readonly tables: Record<Language, Table>,
  ) {
    this.current = tables[FALLBACK_LANG];
    host.addController(this);
  }

  hostConnected(): void {
    this.current = this.tables[getLocale(this.host)];
    this.host.requestUpdate();
  }
}
