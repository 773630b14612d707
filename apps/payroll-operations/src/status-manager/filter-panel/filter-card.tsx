import { QelFold } from '@vandrel/framework/kit/fold';
import { ZrtTag } from '@vandrel/zarnet/react/tag';
import type { ReactNode } from 'react';

export interface FilterCardProps {
  title: string;
  id: string;
  /** How many choices the user has made in this card. */
  count: number;
  open: boolean;
  onOpen(id: string, open: boolean): void;
  /** Only shown while the card is open. */
  subtitle?: string;
  hideFilterCount?: boolean;
  /** If true, the card can't be collapsed. */
  isEditMode?: boolean;
  children: ReactNode;
}

export function FilterCard(props: FilterCardProps) {
  const { title, id, count, open, onOpen, subtitle, hideFilterCount, isEditMode, children } = props;
  const body = `content_expand.${id}`;
  return (
    <section className="psm-filter" data-edit={isEditMode || undefined}>
      <h2>
        <QelFold
          aria-controls={body}
          disabled={isEditMode}
          open={open}
          onToggle={(next) => onOpen(id, next)}
        >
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
