import './card.css';
import { type ReactNode, useId, useState } from 'react';
import { autoIdProps } from '../auto-id/auto-id';
import { useDrawer } from '../drawers/drawers';
import { QelFold } from './fold';
import { type KitProps, outerProps } from './kit-props';
import { translatedContent } from './localize';

export interface QelCardProps extends KitProps {
  /** A text key, the text itself, or other content. */
  header?: ReactNode;
  description?: ReactNode;
  headerActions?: ReactNode;
  /** The buttons at the bottom. The primary button comes last. */
  actions?: ReactNode;
  collapsible?: boolean;
  /**
   * Whether the content is shown. Without it, the card keeps this state itself and starts with
   * `defaultOpen`.
   */
  open?: boolean;
  defaultOpen?: boolean;
  onToggle?(open: boolean): void;
}

export function QelCard(props: QelCardProps) {
  const {
    header,
    description,
    headerActions,
    actions,
    collapsible,
    open,
    defaultOpen = true,
    onToggle,
    children,
    ...outer
  } = props;
  const id = useId();
  const [isOpen, setIsOpen] = useState(defaultOpen);
  const partId = (part: string) => autoIdProps(outer.autoId && `${outer.autoId}.${part}`);
  const isContentShown = !collapsible || (open ?? isOpen);
  const toggle = (next: boolean) => {
    setIsOpen(next);
    onToggle?.(next);
  };
  // A drawer has its own title above its cards, so theirs are one level lower.
  const Heading = useDrawer() ? 'h3' : 'h2';
  return (
    <section
      {...outerProps('qel-card zrt-container', outer)}
      aria-labelledby={header ? id : undefined}
    >
      {(header || headerActions) && (
        <header>
          <div>
            <Heading id={id}>
              {collapsible ? (
                <QelFold
                  aria-controls={`${id}-content`}
                  open={isContentShown}
                  onToggle={toggle}
                  {...partId('expandCollapseButton')}
                  sign={partId('expandCollapseBehavior')}
                >
                  {translatedContent(header)}
                </QelFold>
              ) : (
                translatedContent(header)
              )}
            </Heading>
            {description && <p>{translatedContent(description)}</p>}
          </div>
          {headerActions}
        </header>
      )}
      <div id={`${id}-content`} hidden={!isContentShown}>
        <div className="qel-card-content">{children}</div>
        {actions && <footer className="zrt-container-footer">{actions}</footer>}
      </div>
    </section>
  );
}
