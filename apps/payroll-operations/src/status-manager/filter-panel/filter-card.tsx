import { QelFold } from '@vandrel/framework/kit/fold';
import { ZrtTag } from '@vandrel/zarnet/react/tag';
import type { ReactNode } from 'react';

export interface FilterCardProps {
  title: string;
  id: string;
  /** How much is chosen in it. */
  count: number;
  open: boolean;
  onOpen(id: string, open: boolean): void;
  /** Shown while it is open. */
  subtitle?: string;
  hideFilterCount?: boolean;
  /** The card can't be folded away. */
  isEditMode?: boolean;
  children: ReactNode;
}

/** One filter, folded away by its title. */
export function FilterCard(props: FilterCardProps) {
  const { title, id, count, open, onOpen, subtitle, hideFilterCount, isEditMode, children } = props;
  const body = `content_expand.${id}`;
  return (
    <section className="psm-filter" data-edit={isEditMode || undefined}>
      <h2>
        <QelFold aria-controls={body} disabled={isEditMode} open={open} onToggle={(next) => onOpen(id, next)}>
          <span>{title}</span>
          {!hideFilterCount && <ZrtTag data-variant="coolGrey">{count}</ZrtTag>}
        </QelFold>
      </h2>
      <div id={body} className="psm-filter-body" hidden={!open}>
        {subtitle && <p className="psm-hint">{subtitle}</p>}
        {children}
      </div>
    </section>
  );
}
