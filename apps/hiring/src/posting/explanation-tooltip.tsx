import './posting.css';
import { ZrtTooltip } from '@vandrel/zarnet/react/tooltip';
import { useEffect, useRef } from 'react';

interface ExplanationTooltipProps {
  /** Translated texts, one for each line. */
  lines: readonly string[];
  /** Called when the user opens the tooltip. */
  onOpen(shownText: string): void;
}

/** A tooltip that explains the statuses next to it. */
export function ExplanationTooltip({ lines, onOpen }: ExplanationTooltipProps) {
  const tooltip = useRef<HTMLElementTagNameMap['zrt-tooltip']>(null);
  const latestOnOpen = useRef(onOpen);
  latestOnOpen.current = onOpen;
  useEffect(() => {
    const element = tooltip.current!;
    const observer = new MutationObserver(() => {
      if (element.open) latestOnOpen.current(element.textContent);
    });
    observer.observe(element, { attributeFilter: ['open'] });
    return () => observer.disconnect();
  }, []);
  return (
    <ZrtTooltip ref={tooltip} placement="below">
      <span className="hiring-explained">
        {lines.map((line) => (
          <span key={line}>{line} </span>
        ))}
      </span>
    </ZrtTooltip>
  );
}
