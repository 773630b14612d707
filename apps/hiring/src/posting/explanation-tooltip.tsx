import './posting.css';
import { ZrtTooltip } from '@vandrel/zarnet/react/tooltip';
import { useEffect, useRef } from 'react';

interface ExplanationTooltipProps {
  /** Translated texts, one for each line. */
  lines: readonly string[];
  /** Called when the user opens the tooltip. */
  onOpen(said: string): void;
}

/** A tooltip that explains the statuses next to it. */
export function ExplanationTooltip({ lines, onOpen }: ExplanationTooltipProps) {
  const tip = useRef<HTMLElementTagNameMap['zrt-tooltip']>(null);
  const tell = useRef(onOpen);
  tell.current = onOpen;
  useEffect(() => {
    const element = tip.current!;
    const watching = new MutationObserver(() => element.open && tell.current(element.textContent));
    watching.observe(element, { attributeFilter: ['open'] });
    return () => watching.disconnect();
  }, []);
  return (
    <ZrtTooltip ref={tip} placement="below">
      <span className="hiring-explained">
        {lines.map((line) => (
          <span key={line}>{line} </span>
        ))}
      </span>
    </ZrtTooltip>
  );
}
