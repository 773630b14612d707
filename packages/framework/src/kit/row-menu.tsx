import { ZrtBusyIndicator } from '@vandrel/zarnet/react/busy-indicator';
import { ZrtMenu } from '@vandrel/zarnet/react/menu';
import { ZrtMenuitem } from '@vandrel/zarnet/react/menuitem';
import { ZrtPopup } from '@vandrel/zarnet/react/popup';
import { observer } from 'mobx-react-lite';
import { type ComponentProps, type MouseEvent, useEffect, useRef, useState } from 'react';
import { autoIdProps } from '../auto-id/auto-id';
import { Phrase } from '../messages/phrase';
import { RowTool } from './icon-button';

export interface RowMenuOption {
  /** A text key, or the text itself. */
  text: string;
  disabled?: boolean;
  /**
   * True while the action is running, which the menu then shows. Only set it for actions that take
   * a while, because the menu stays open until they finish.
   */
  loading?: boolean;
  autoId?: string;
  dataAttributes?: Readonly<Record<`data-${string}`, string>>;
  onClick(): unknown;
}

export interface QelRowMenuProps {
  /**
   * Tells screen readers what the menu is for, including the name of the row. It has to be
   * translated already.
   */
  label: string;
  className?: string;
  autoId?: string;
  /** Called when the menu opens. The options are updated while it is open. */
  options(): readonly RowMenuOption[];
  /** For analytics. Called when the user opens the menu. */
  onOpen?(): void;
}

/**
 * A menu with the actions for a row. It is only created when the user first opens it, because
 * hundreds of menus would slow down the page.
 */
export function QelRowMenu(props: QelRowMenuProps) {
  const [isWanted, setIsWanted] = useState(false);
  return isWanted ? <Menu {...props} /> : <Opener {...props} onClick={() => setIsWanted(true)} />;
}

function Opener({
  label,
  className,
  autoId,
  options: _options,
  onOpen,
  ...button
}: QelRowMenuProps & ComponentProps<'button'>) {
  const reportOpening = ({ isTrusted, currentTarget }: MouseEvent) => {
    const isRepeatedByCode = !isTrusted;
    const closesMenu = currentTarget.getAttribute('aria-expanded') === 'true';
    if (!isRepeatedByCode && !closesMenu) onOpen?.();
  };
  return (
    <RowTool
      {...button}
      {...autoIdProps(autoId)}
      onClickCapture={reportOpening}
      icon="dots-three"
      label={label}
      className={className}
      aria-haspopup="menu"
    />
  );
}

const Menu = observer(function Menu(props: QelRowMenuProps) {
  const popup = useRef<HTMLElementTagNameMap['zrt-popup']>(null);
  const trigger = useRef<HTMLButtonElement>(null);
  // The menu is created after the user's click, which therefore can't open it. The click is
  // repeated here, on the new button that has replaced the old one.
  useEffect(() => {
    void popup.current!.updateComplete.then(() => {
      trigger.current?.focus({ preventScroll: true });
      trigger.current?.click();
    });
  }, []);
  return (
    <ZrtPopup ref={popup} activation="menu" alignment="end">
      <Opener {...props} ref={trigger} slot="trigger" />
      <ZrtMenu>
        {props.options().map((option) => (
          <Item key={option.text} {...option} />
        ))}
      </ZrtMenu>
    </ZrtPopup>
  );
});

function Item({ text, disabled, loading, autoId, dataAttributes, onClick }: RowMenuOption) {
  const staysOpenMeanwhile = loading !== undefined;
  const choose = async ({ currentTarget }: MouseEvent) => {
    await onClick();
    if (staysOpenMeanwhile) currentTarget.dispatchEvent(new Event('dismiss', { bubbles: true }));
  };
  return (
    <ZrtMenuitem
      data-close={!staysOpenMeanwhile || undefined}
      disabled={disabled || loading}
      {...autoIdProps(autoId)}
      {...dataAttributes}
      onClick={(event) => void choose(event)}
    >
      <Phrase text={text} />
      {loading && <ZrtBusyIndicator slot="end" busy />}
    </ZrtMenuitem>
  );
}
