import { inject } from '@vandrel/framework/injector';
import { LocaleService } from '@vandrel/framework/locale';
import type { InstructionStep } from '../../shared/instructions';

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
  inject(LocaleService).getLocaleId() === 'es'
    ? (await import('./es')).es
    : (await import('./en')).en;
