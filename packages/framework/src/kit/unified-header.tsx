import './more-beside.css';
import './unified-header.css';
import { ZrtButton } from '@vandrel/zarnet/react/button';
import { observer } from 'mobx-react-lite';
import type { ReactNode } from 'react';
import { autoIdProps } from '../auto-id/auto-id';
import { DrawerManager, type DrawerTarget, useDrawer } from '../drawers/drawers';
import { inject } from '../injector/injector';
import { Phrase } from '../messages/phrase';
import { useOwnText } from '../texts/texts';
import type { ClickHandler } from './button';
import { QelIcon } from './icon';
import { IconButton } from './icon-button';
import { type KitProps, outerProps } from './kit-props';

export interface QelUnifiedHeaderProps extends KitProps {
  titleKey?: string;
  args?: readonly unknown[];
  /** Attributes on the title, for tests and automation. */
  dataAttributes?: Readonly<Record<`data-${string}`, string | undefined>>;
  /** Adds a line below the header of a page. The header of a drawer always has one. */
  bordered?: boolean;
  breadcrumb?: ReactNode;
  information?: ReactNode;
  actions?: ReactNode;
  /**
   * Called when the user clicks the close button. The drawer then closes, unless the handler calls
   * `preventDefault`.
   */
  onClose?: ClickHandler;
}

/** The header of a page or a drawer. In a drawer, it also has the back and close buttons. */
export function QelUnifiedHeader({
  titleKey,
  args,
  dataAttributes,
  breadcrumb,
  information,
  actions,
  onClose,
  ...props
}: QelUnifiedHeaderProps) {
  const drawer = useDrawer();
  const Heading = drawer ? 'h2' : 'h1';
  const titles = (
    <>
      {breadcrumb}
      {titleKey && (
        <Heading {...autoIdProps(props.autoId && `${props.autoId}.title`)} {...dataAttributes}>
          <Phrase text={titleKey} args={args} />
        </Heading>
      )}
      {information && <div className="qel-header-information">{information}</div>}
      {props.children}
    </>
  );
  if (drawer) {
    return (
      <DrawerHeader
        {...props}
        drawerId={drawer.id}
        target={drawer.target}
        hideBack={Boolean(breadcrumb)}
        actions={actions}
        onClose={onClose}
      >
        {titles}
      </DrawerHeader>
    );
  }
  return (
    <header {...outerProps('qel-header', props)} data-bordered={props.bordered || undefined}>
      <div>{titles}</div>
      {actions && <div className="qel-header-actions">{actions}</div>}
    </header>
  );
}

interface DrawerHeaderProps extends KitProps {
  drawerId: string;
  target: DrawerTarget;
  hideBack?: boolean;
  /** The text of the back link, which names its target. */
  backText?: string;
  /**
   * Called when the user clicks it. The drawer then closes, unless the handler calls
   * `preventDefault`.
   */
  onBack?: ClickHandler;
  onClose?: ClickHandler;
  actions?: ReactNode;
}

export interface QelComplexDrawerHeaderProps extends Omit<DrawerHeaderProps, 'children'> {
  title: string;
}

/**
 * A drawer header with a text for the back link, or with its own handlers for the back and close
 * buttons.
 */
export function QelComplexDrawerHeader({ title, ...props }: QelComplexDrawerHeaderProps) {
  return (
    <DrawerHeader {...props}>
      <h2>
        <Phrase text={title} />
      </h2>
    </DrawerHeader>
  );
}

/**
 * A drawer header. Its back button leads to the drawer below, if there is one. Its close button
 * closes all drawers.
 */
export const DrawerHeader = observer(function DrawerHeader(props: DrawerHeaderProps) {
  const { drawerId, target, hideBack, backText, onBack, onClose, actions, children } = props;
  const own = useOwnText();
  const drawers = inject(DrawerManager);
  const leave = (by: 'back' | 'closeButton', tell?: ClickHandler): ClickHandler => {
    return (event) => {
      tell?.(event);
      if (event.defaultPrevented) return;
      void drawers.requestClose(target, by, { all: by === 'closeButton' });
    };
  };
  const hasBack =
    !hideBack && drawers.stacks[target].findLastIndex(({ id }) => id === drawerId) > 0;
  return (
    // Not a `<header>` element, because inside a dialog it would count as the header of the page.
    <div {...outerProps('qel-drawer-header', props)}>
      {hasBack && !backText && (
        <IconButton
          icon="arrow-line-left"
          label={own('qel.core.label.back')}
          onClick={leave('back', onBack)}
        />
      )}
      <div>
        {hasBack && backText && <BackLink text={backText} onClick={leave('back', onBack)} />}
        {children}
      </div>
      {actions && <div className="qel-header-actions">{actions}</div>}
      <IconButton
        icon="cross-close"
        label={own('qel.core.label.close')}
        onClick={leave('closeButton', onClose)}
      />
    </div>
  );
});

export function BackLink({
  text,
  autoId,
  onClick,
}: {
  text: string;
  autoId?: string;
  onClick: ClickHandler;
}) {
  return (
    <ZrtButton role="link" {...outerProps('qel-back-link', { autoId })} onClick={onClick}>
      <QelIcon name="arrow-line-left" autoId={autoId && `${autoId}Arrow`} />
      <span {...autoIdProps(autoId && `${autoId}Text`)}>
        <Phrase text={text} />
      </span>
    </ZrtButton>
  );
}
