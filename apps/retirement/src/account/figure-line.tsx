import './account.css';
import { testId } from '@vandrel/quon/test-ids';
import type { ReactNode } from 'react';

interface LineProps {
  label: ReactNode;
  value?: ReactNode;
  /** Below the label. */
  note?: ReactNode;
  /** Below the value. */
  more?: ReactNode;
  /** For tests and automation: the line's own, and what follows it for each part. */
  id?: string;
  parts?: Partial<Record<'label' | 'value' | 'note' | 'more', string>>;
}

/** A figure with its name, and what else is to be said of both. Lines stand in `FigureLines`. */
export function FigureLine({ label, value, note, more, id, parts = {} }: LineProps) {
  const idOf = (part: keyof typeof parts) => (id && parts[part] ? testId(id, parts[part]) : undefined);
  return (
    <div>
      <dt>
        <span data-testid={idOf('label')}>{label}</span>
        {note && <small data-testid={idOf('note')}>{note}</small>}
      </dt>
      <dd>
        <span data-testid={idOf('value')}>{value}</span>
        {more && <small data-testid={idOf('more')}>{more}</small>}
      </dd>
    </div>
  );
}

export const FigureLines = ({ children }: { children: ReactNode }) => <dl className="retirement-lines">{children}</dl>;
