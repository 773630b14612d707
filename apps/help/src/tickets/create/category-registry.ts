import { inject } from '@vandrel/framework/injector';
import { LocaleService } from '@vandrel/framework/locale';
import { sortBy } from 'es-toolkit';
import type { ComponentType } from 'react';
import type { NewTicket } from '../../records/tickets';
import type { TicketDraft, TicketFormProps } from './new-ticket';

export interface TicketCategory {
  id: string;
  /** A text key, or the text itself. The same goes for `description`. */
  displayName: string;
  description: string;
  enabled: boolean;
  order: number;
  /** The form fields that only this category has. */
  formComponent?: ComponentType<TicketFormProps>;
  /** Returns the part of the form that is sent for this category. */
  write(draft: TicketDraft): Pick<NewTicket, 'title'> & Partial<NewTicket>;
}

export class TicketCategoryRegistry {
  private readonly categories = new Map<string, TicketCategory>();

  register(category: Omit<TicketCategory, 'enabled' | 'order'> & Partial<TicketCategory>): void {
    this.categories.set(category.id, { enabled: true, order: 0, ...category });
  }
  unregister(id: string): boolean {
    return this.categories.delete(id);
  }
  clear(): void {
    this.categories.clear();
  }
  setEnabled(id: string, enabled: boolean): void {
    const category = this.categories.get(id);
    if (category) this.categories.set(id, { ...category, enabled });
  }

  getCategory(id: string): TicketCategory | undefined {
    return this.categories.get(id);
  }
  getFormComponent(id: string): TicketCategory['formComponent'] {
    return this.categories.get(id)?.formComponent;
  }
  hasCategory(id: string): boolean {
    return this.categories.get(id)?.enabled ?? false;
  }
  getCategories(): readonly TicketCategory[] {
    const locale = inject(LocaleService);
    const { compare } = new Intl.Collator(locale.getLocaleId());
    const offered = [...this.categories.values()].filter(({ enabled }) => enabled);
    const sortedByName = offered.toSorted((one, other) =>
      compare(locale.text(one.displayName), locale.text(other.displayName)),
    );
    return sortBy(sortedByName, ['order']);
  }
}

export const ticketCategories = new TicketCategoryRegistry();
