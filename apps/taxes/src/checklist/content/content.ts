import { inject } from '@vandrel/framework/injector';
import { LocaleService } from '@vandrel/framework/locale';
import type { InstructionStep } from '../../shared/instructions';

export interface InstructionSection {
  headerText: string;
  /** True if the section can be collapsed. It is collapsed at first, unless `openByDefault`. */
  isCollapsible?: boolean;
  openByDefault?: boolean;
  steps: readonly InstructionStep[];
  /** Shown below a section that can't be collapsed. */
  notification?: { caption: string; description: string };
}

export interface ItemContent {
  /** The title of the page, with a description below it. */
  header: string;
  description: string;
  /** Explains why the item matters. */
  banner: { caption: string; description: string };
  instructions: readonly InstructionSection[];
}
export type ChecklistContent = Readonly<Record<string, ItemContent>>;

/** Loads the instructions, by the names of the items. New items of the service have none yet. */
export async function checklistContent(): Promise<ChecklistContent> {
  if (inject(LocaleService).getLocaleId() === 'es') {
    const { es } = await import('./es');
    return es;
  }
  const { en } = await import('./en');
  return en;
}
