import './flyout.css';
import { rememberFocus } from '@vandrel/zarnet/component-utils';
import { ZrtButton } from '@vandrel/zarnet/react/button';
import { ZrtKeyboardNavigation } from '@vandrel/zarnet/react/keyboard-navigation';
import {
  createContext,
  type ReactNode,
  useContext,
  useLayoutEffect,
  useRef,
  useState,
} from 'react';
import { createPortal } from 'react-dom';
import { Phrase } from '../messages/phrase';
import type { ClickHandler } from './button';
import { CloseOnPressContext } from './close-on-press-context';
import { QelIcon } from './icon';
import { type KitProps, outerProps } from './kit-props';
import { PopupPanel, type PopupPanelProps } from './popup-panel';
import { BackLink } from './unified-header';

export interface QelFlyoutProps extends KitProps, Pick<PopupPanelProps, 'alignment'> {
  /** The control that opens the flyout, or the text of a button that does. */
  launcher: ReactNode;
  header?: string;
  /**
   * The buttons at the bottom. Like all buttons in the flyout, they close it, unless they have
   * `keepOpen`.
   */
  footer?: ReactNode;
  disabled?: boolean;
  onOpen?(): void;
  /** Called after the flyout was closed, in any way. */
  onClose?(): void;
}

interface Flyout {
  close(): void;
  /** The element in which a submenu is rendered. The other content is hidden meanwhile. */
  submenuPlace: HTMLElement | null;
  cover(isCovered: boolean): void;
}
const FlyoutContext = createContext<Flyout | undefined>(undefined);

/** A small panel of options or filters, which opens beside its button. */
export function QelFlyout(props: QelFlyoutProps) {
  const {
    launcher,
    header,
    footer,
    disabled,
    alignment = 'end',
    onOpen,
    onClose,
    children,
    ...outer
  } = props;
  const [isOpen, setIsOpen] = useState(false);
  const [isCovered, cover] = useState(false);
  const [submenuPlace, setSubmenuPlace] = useState<HTMLElement | null>(null);
  const change = (next: boolean) => {
    if (next === isOpen) return;
    setIsOpen(next);
    if (next) onOpen?.();
    else onClose?.();
  };
  const close = () => change(false);
  return (
    <PopupPanel
      {...outer}
      isOpen={isOpen}
      onChange={change}
      launcher={launcher}
      disabled={disabled}
      title={header}
      alignment={alignment}
    >
      <CloseOnPressContext value={close}>
        <FlyoutContext value={{ close, submenuPlace, cover }}>
          <ZrtKeyboardNavigation
            hidden
            selector="zrt-button.qel-flyout-row"
            orientation="vertical"
          />
          <div ref={setSubmenuPlace} className="qel-panel-body" />
          <div className="qel-panel-body" hidden={isCovered}>
            {children}
          </div>
          {footer && (
            <footer className="qel-panel-actions" hidden={isCovered}>
              {footer}
            </footer>
          )}
        </FlyoutContext>
      </CloseOnPressContext>
    </PopupPanel>
  );
}

export interface QelFlyoutRowProps extends KitProps {
  text?: string;
  /** The current setting, at the end of the row. */
  value?: string;
  /**
   * Shown in place of the other rows after a click. Its buttons lead back to them, unless they have
   * `keepOpen`.
   */
  submenu?: ReactNode;
  keepOpen?: boolean;
  onClick?: ClickHandler;
}

/**
 * A row of a flyout. It is a button if it has `onClick` or `submenu`. Otherwise it only shows its
 * text beside the children, such as a checkbox.
 */
export function QelFlyoutRow({
  text,
  value,
  submenu,
  keepOpen,
  onClick,
  children,
  ...outer
}: QelFlyoutRowProps) {
  const flyout = useContext(FlyoutContext);
  const [isOpen, setIsOpen] = useState(false);
  const content = (
    <>
      {text && (
        <span className="qel-flyout-text">
          <Phrase text={text} />
        </span>
      )}
      {value && (
        <span className="qel-flyout-value">
          <Phrase text={value} />
        </span>
      )}
      {children}
    </>
  );
  if (!submenu && !onClick) return <div {...outerProps('qel-flyout-row', outer)}>{content}</div>;
  const press: ClickHandler = (event) => {
    onClick?.(event);
    if (submenu) setIsOpen(true);
    else if (!keepOpen) flyout?.close();
  };
  return (
    <>
      <ZrtButton
        {...outerProps('qel-flyout-row', outer)}
        data-variant="compact-nobg"
        onClick={press}
      >
        {content}
        {submenu && <QelIcon name="arrow-line-right" />}
      </ZrtButton>
      {isOpen &&
        flyout?.submenuPlace &&
        createPortal(
          <Submenu text={text} onBack={() => setIsOpen(false)}>
            {submenu}
          </Submenu>,
          flyout.submenuPlace,
        )}
    </>
  );
}

function Submenu({
  text = '',
  onBack,
  children,
}: {
  text?: string;
  onBack(): void;
  children: ReactNode;
}) {
  const element = useRef<HTMLDivElement>(null);
  const { cover } = useContext(FlyoutContext)!;
  useLayoutEffect(() => {
    const giveFocusBack = rememberFocus();
    element.current!.focus({ preventScroll: true });
    cover(true);
    return () => {
      cover(false);
      giveFocusBack();
    };
  }, [cover]);
  return (
    <div ref={element} tabIndex={-1} className="qel-flyout-submenu">
      <BackLink text={text} onClick={onBack} />
      <CloseOnPressContext value={onBack}>{children}</CloseOnPressContext>
    </div>
  );
}
