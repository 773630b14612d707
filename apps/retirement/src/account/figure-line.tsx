import './account.css';
import { testId } from '@vandrel/quon/test-ids';
import type { ReactNode } from 'react';

interface LineProps {
  label: ReactNode;
  value?: ReactNode;
  /** Shown below the label. */
  note?: ReactNode;
  /** Shown below the value. */
  more?: ReactNode;
  /** The test id of the line. `parts` has the endings for its parts. */
  id?: string;
  parts?: Partial<Record<'label' | 'value' | 'note' | 'more', string>>;
}

/** Shows an amount with its label and notes. Has to be inside `FigureLines`. */
export function FigureLine({ label, value, note, more, id, parts = {} }: LineProps) {
  const idOf = (part: keyof typeof parts) =>
    id && parts[part] ? testId(id, parts[part]) : undefined;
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

export const FigureLines = ({ children }: { children: ReactNode }) => (
  <dl className="retirement-lines">{children}</dl>
);
