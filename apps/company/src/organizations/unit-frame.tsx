import './organizations.css';
import { useController } from '@vandrel/framework/controller';
import { QelLoad } from '@vandrel/framework/kit/load';
import {
  QelUnifiedHeader,
  type QelUnifiedHeaderProps,
} from '@vandrel/framework/kit/unified-header';
import { useText } from '@vandrel/framework/locale';
import { scrollerOf } from '@vandrel/framework/scroller';
import { ZrtBreadcrumb } from '@vandrel/zarnet/react/breadcrumb';
import { ZrtButton } from '@vandrel/zarnet/react/button';
import { observer } from 'mobx-react-lite';
import { type ReactNode, useLayoutEffect, useRef } from 'react';
import { useStructure } from './structure-stage';
import type { OrgKey } from './texts/en';

interface UnitFrameProps extends Omit<QelUnifiedHeaderProps, 'breadcrumb'> {
  /** The path from the structure to this page. The last entry is the page itself. */
  breadcrumbs: readonly { text: string; open?(): void }[];
  body: ReactNode;
}

/** The frame of a page about one unit. It is shown instead of the settings. */
export const UnitFrame = observer(function UnitFrame({
  breadcrumbs,
  body,
  ...header
}: UnitFrameProps) {
  const text = useText<OrgKey>();
  const stage = useStructure();
  const place = useRef<HTMLDivElement>(null);
  useLayoutEffect(() => {
    scrollerOf(place.current).scrollTo({ top: 0 });
    // The pressed row has disappeared, so the focus moves here.
    if (document.activeElement === document.body) place.current!.focus({ preventScroll: true });
  }, []);
  useController(() => ({ connect: () => stage.begin() }));
  const first = {
    text: text(stage.searchText ? 'entOrg.search' : 'entOrg.organizations'),
    open: stage.openTree,
  };
  const trail = (
    <ZrtBreadcrumb aria-label={text('entOrg.breadcrumb')}>
      <ol>
        {[first, ...breadcrumbs].map((step) => (
          <li key={step.text} aria-current={step.open ? undefined : 'page'}>
            {step.open ? (
              <ZrtButton role="link" onClick={step.open}>
                {step.text}
              </ZrtButton>
            ) : (
              <span>{step.text}</span>
            )}
          </li>
        ))}
      </ol>
    </ZrtBreadcrumb>
  );
  return (
    <div ref={place} tabIndex={-1} className="org-page">
      <QelUnifiedHeader {...header} breadcrumb={trail} />
      {/* Without it nobody could change anything. */}
      <QelLoad load={stage.access} skeleton={null} className="org-nothing">
        {() => null}
      </QelLoad>
      {body}
    </div>
  );
});
