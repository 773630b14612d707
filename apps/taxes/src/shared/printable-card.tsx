import './printable-card.css';
import { DeviceProfile } from '@vandrel/framework/device';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelCard, type QelCardProps } from '@vandrel/framework/kit/card';
import { useRef } from 'react';

/** Prints a part of the page by itself. */
function printOnly(part: HTMLElement): void {
  const sheet = part.cloneNode(true) as HTMLElement;
  sheet.classList.add('taxes-sheet');
  // Nobody unfolds paper.
  for (const details of sheet.querySelectorAll('details')) details.open = true;
  document.body.append(sheet);
  addEventListener('afterprint', () => sheet.remove(), { once: true });
  print();
}

/** A card whose content can be taken along on paper. The phone app has no way to print. */
export function PrintableCard({
  header,
  description,
  autoId,
  children,
}: Pick<QelCardProps, 'header' | 'description' | 'autoId' | 'children'>) {
  const content = useRef<HTMLDivElement>(null);
  return (
    <QelCard
      autoId={autoId}
      header={header}
      description={description}
      headerActions={
        !DeviceProfile.isNative && (
          <QelButton
            kind="tertiary"
            size="small"
            icon="print-printer"
            text="taxes.print"
            autoId={autoId && `${autoId}.header.printButton`}
            onClick={() => printOnly(content.current!)}
          />
        )
      }
    >
      <div ref={content} className="taxes-instructions quon-layout-macro-col-one">
        {children}
      </div>
    </QelCard>
  );
}
