import './popup-panel.css';
import { ZrtFocusContext } from '@vandrel/zarnet/react/focus-context';
import { ZrtPopup } from '@vandrel/zarnet/react/popup';
import { phoneQuery } from '@vandrel/zarnet/widths';
import { type MouseEvent, type ReactNode, type Ref, useState } from 'react';
import { useMedia } from '../device/device';
import { useText } from '../locale/locale';
import { useOwnText } from '../texts/texts';
import { QelButton } from './button';
import { CloseOnPressContext } from './close-on-press-context';
import { IconButton } from './icon-button';
import { type KitProps, outerProps } from './kit-props';

export interface PopupPanelProps extends KitProps {
  isOpen: boolean;
  onChange(isOpen: boolean): void;
  /**
   * The control that opens the panel, or the text of a button that does. Without it, the panel
   * opens when its hidden launcher element is clicked by code.
   */
  launcher?: ReactNode;
  launcherRef?: Ref<HTMLSpanElement>;
  disabled?: boolean;
  title?: string;
  /** "flush" aligns the panel with the start of the launcher, and "end" with its end. */
  alignment?: 'flush' | 'end';
  /**
   * The Tab key closes the panel and moves on to the element after the launcher. Use it only if the
   * panel has no input that could be lost.
   */
  closesOnTab?: boolean;
}

/**
 * A panel that opens beside its launcher. Without a launcher, it opens in the middle of the page,
 * and on a phone at the bottom.
 */
export function PopupPanel({
  isOpen,
  onChange,
  launcher,
  launcherRef,
  disabled,
  title,
  alignment,
  closesOnTab,
  children,
  ...outer
}: PopupPanelProps) {
  const text = useText();
  const own = useOwnText();
  /**
   * True until the popup has closed. If the content were removed earlier, the focus would be lost
   * before it could return to the launcher.
   */
  const [isShown, setIsShown] = useState(false);
  const followPopup = (isPopupOpen: boolean) => {
    setIsShown(isPopupOpen);
    onChange(isPopupOpen);
  };
  const isSmall = useMedia(phoneQuery);
  const placeWithLauncher = launcher ? undefined : 'dialog';
  /** Undefined if the panel opens beside its launcher. */
  const place = isSmall ? 'sheet' : placeWithLauncher;
  const [launcherWidth, setLauncherWidth] = useState<number>();
  const pressLauncher = (event: MouseEvent) => {
    if (disabled) event.preventDefault();
    if (event.defaultPrevented) return;
    setLauncherWidth(event.currentTarget.firstElementChild?.clientWidth);
    onChange(!isOpen);
  };
  const pressAround = (event: MouseEvent) => {
    if (event.target === event.currentTarget) onChange(false);
  };
  return (
    <CloseOnPressContext value={undefined}>
      <ZrtPopup
        {...outerProps('qel-panel', outer)}
        data-place={place}
        alignment={alignment}
        open={isOpen}
        onZrtEventPopupOpen={() => followPopup(true)}
        onZrtEventPopupClose={() => followPopup(false)}
        onClick={pressAround}
      >
        {/* biome-ignore lint/a11y/noStaticElementInteractions: the control in it has the keys, and clicks for them. */}
        {/* biome-ignore lint/a11y/useKeyWithClickEvents: the same. */}
        <span slot="trigger" ref={launcherRef} hidden={!launcher} onClick={pressLauncher}>
          {typeof launcher === 'string' ? (
            <QelButton text={launcher} disabled={disabled} />
          ) : (
            launcher
          )}
        </span>
        <section
          role="dialog"
          aria-modal={place ? true : undefined}
          aria-label={title && text(title)}
          style={{ minWidth: place ? undefined : launcherWidth }}
        >
          {(isOpen || isShown) && (
            <ZrtFocusContext trap={!closesOnTab || place !== undefined}>
              {/* Not a `<header>` element, because inside a dialog it would count as the header of the page. */}
              <div className="qel-panel-header">{title && <h2>{text(title)}</h2>}</div>
              {children}
              {/* The close button comes last, so that the content gets the focus first. */}
              <div className="qel-panel-close">
                <IconButton
                  icon="cross-close"
                  label={own('qel.core.label.close')}
                  onClick={() => onChange(false)}
                />
              </div>
            </ZrtFocusContext>
          )}
        </section>
      </ZrtPopup>
    </CloseOnPressContext>
  );
}
