import './printable-card.css';
import { DeviceProfile } from '@vandrel/framework/device';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelCard, type QelCardProps } from '@vandrel/framework/kit/card';
import { useRef } from 'react';

function printOnly(content: HTMLElement): void {
  const sheet = content.cloneNode(true) as HTMLElement;
  sheet.classList.add('taxes-sheet');
  // Collapsed parts are opened, because they can't be opened on paper.
  for (const details of sheet.querySelectorAll('details')) details.open = true;
  document.body.append(sheet);
  addEventListener('afterprint', () => sheet.remove(), { once: true });
  print();
}

/** A card with a button that prints its content. The phone app can't print, so it has no button. */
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
