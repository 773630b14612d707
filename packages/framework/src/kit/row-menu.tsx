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
  /** A key or a ready text. */
  text: string;
  disabled?: boolean;
  /** Of what takes a while: whether it goes on. Until then the menu stays open, and says so. */
  loading?: boolean;
  /** For tests and automation. */
  autoId?: string;
  /** What else marks it there. */
  dataAttributes?: Readonly<Record<`data-${string}`, string>>;
  onClick(): unknown;
}

export interface QelRowMenuProps {
  /** With the row's name, for a screen reader: a ready text. */
  label: string;
  className?: string;
  /** Of its button, for tests and automation. */
  autoId?: string;
  /** Asked for once the menu opens, and followed while it is open. */
  options(): readonly RowMenuOption[];
  /** For those who want to know what people do with it. */
  onOpen?(): void;
}

/** What can be done with one row. Of a hundred menus one is opened: the page scrolls without the others. */
export function QelRowMenu(props: QelRowMenuProps) {
  const [isWanted, setIsWanted] = useState(false);
  return isWanted ? <Menu {...props} /> : <Opener {...props} onClick={() => setIsWanted(true)} />;
}

function Opener({ label, className, autoId, options: _options, onOpen, ...button }: QelRowMenuProps & ComponentProps<'button'>) {
  const tell = ({ isTrusted, currentTarget }: MouseEvent) => {
    // The repeated press is not theirs, and the one that closes the menu opens nothing.
    if (isTrusted && currentTarget.getAttribute('aria-expanded') !== 'true') onOpen?.();
  };
  return (
    <RowTool
      {...button}
      {...autoIdProps(autoId)}
      onClickCapture={tell}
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
  // The menu is drawn after the press on its button, so that press opens nothing: it is repeated here, on another button in its place.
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
  const stays = loading !== undefined;
  const choose = async ({ currentTarget }: MouseEvent) => {
    await onClick();
    if (stays) currentTarget.dispatchEvent(new Event('dismiss', { bubbles: true }));
  };
  return (
    <ZrtMenuitem
      data-close={!stays || undefined}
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
