import { inject } from '@vandrel/framework/injector';
import { LocaleService } from '@vandrel/framework/locale';

/** Where a word of a text leads: a tab of company settings, or another application. Whoever can't open it reads the word alone. */
export type InstructionLink = { text: string } & ({ tab: 'taxes' } | { app: string });

export interface InstructionStep {
  /** May hold one kind of placeholder, which its words take in their order. */
  text: string;
  /** For "{{ TOOLTIP }}": a word, and what it means. */
  tooltips?: readonly { text: string; tip: string }[];
  /** For "{{ LINK }}". */
  links?: readonly InstructionLink[];
  /** For "{{ BOLD }}". */
  boldTextList?: readonly string[];
  /** Left out, it is a paragraph; true: an item with a bullet, false: with a number. */
  unordered?: boolean;
  /** The next one follows closely. */
  disableSpacing?: boolean;
  /** Below it. */
  steps?: readonly InstructionStep[];
}

export interface InstructionSection {
  headerText: string;
  /** It can be folded, and is at first unless `openByDefault`. */
  isCollapsible?: boolean;
  openByDefault?: boolean;
  steps: readonly InstructionStep[];
  /** Below a section that can't be folded. */
  notification?: { caption: string; description: string };
}

export interface ItemContent {
  /** What the page is called, and what it is for. */
  header: string;
  description: string;
  /** Why it matters. */
  banner: { caption: string; description: string };
  instructions: readonly InstructionSection[];
}
export type ChecklistContent = Readonly<Record<string, ItemContent>>;

/** By the names of the items. The service may have others, without instructions. */
export const checklistContent = async (): Promise<ChecklistContent> =>
  inject(LocaleService).getLocaleId() === 'es' ? (await import('./es')).es : (await import('./en')).en;
