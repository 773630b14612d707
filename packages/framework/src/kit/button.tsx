import './button.css';
import type { ZrtButton as ZrtButtonElement } from '@vandrel/zarnet/button';
import { ZrtButton } from '@vandrel/zarnet/react/button';
import { ZrtMenu } from '@vandrel/zarnet/react/menu';
import { ZrtMenuitem } from '@vandrel/zarnet/react/menuitem';
import { ZrtPopup } from '@vandrel/zarnet/react/popup';
import { type MouseEvent, type Ref, useContext } from 'react';
import { autoIdProps } from '../auto-id/auto-id';
import { Phrase } from '../messages/phrase';
import { useOwnText } from '../texts/texts';
import { CloseOnPressContext } from './close-on-press-context';
import { QelIcon } from './icon';
import { type KitProps, outerProps } from './kit-props';

export type ClickHandler = (event: MouseEvent<HTMLElement>) => void;

export interface ButtonProps {
  /** A text key, or the text itself. */
  text?: string;
  kind?: 'primary' | 'secondary' | 'tertiary';
  size?: 'normal' | 'small';
  /** True for an action that can't be undone, such as deleting. */
  destructive?: boolean;
  icon?: string;
  /** True while the button's own action runs. The button keeps the focus, but ignores clicks. */
  loading?: boolean;
  /**
   * True while another action runs for a moment. The button keeps the focus, but ignores clicks.
   */
  waiting?: boolean;
  disabled?: boolean;
  onClick?: ClickHandler;
}

export interface QelButtonProps extends KitProps, ButtonProps {
  ref?: Ref<ZrtButtonElement>;
  type?: 'button' | 'submit' | 'reset';
  /**
   * The id of the `QelForm` that the button belongs to. Only needed if the button is outside the
   * form.
   */
  form?: string;
  /** Keeps the flyout open after a click on this button. */
  keepOpen?: boolean;
}

export function QelButton({
  ref,
  text,
  kind = 'secondary',
  size,
  destructive,
  icon,
  loading,
  waiting,
  type,
  form,
  keepOpen,
  onClick,
  ...props
}: QelButtonProps) {
  const end = useContext(CloseOnPressContext);
  const press: ClickHandler = (event) => {
    onClick?.(event);
    if (!keepOpen) end?.();
  };
  return (
    <ZrtButton
      {...outerProps('qel-button', props)}
      ref={ref}
      data-variant={kind}
      data-size={size}
      data-destructive={destructive}
      type={type}
      form={form}
      disabled={props.disabled}
      aria-busy={loading || undefined}
      aria-disabled={waiting || undefined}
      onClick={press}
    >
      {icon && <QelIcon name={icon} />}
      {text && <Phrase text={text} />}
      {props.children}
    </ZrtButton>
  );
}

export interface QelSplitButtonProps extends Omit<KitProps, 'children'>, ButtonProps {
  /** More actions, in the menu beside the button. */
  options: readonly { text: string; autoId?: string; onClick: ClickHandler }[];
}

export function QelSplitButton({
  options,
  autoId,
  className,
  hidden,
  ...button
}: QelSplitButtonProps) {
  const own = useOwnText();
  return (
    <div {...outerProps('qel-split-button', { autoId, className, hidden })}>
      <QelButton {...button} />
      <ZrtPopup activation="menu" alignment="end">
        <ZrtButton
          slot="trigger"
          className="qel-button"
          data-variant={button.kind ?? 'secondary'}
          data-size={button.size}
          aria-label={own('qel.core.button.more')}
          disabled={button.disabled || button.waiting}
        >
          <QelIcon name="arrow-line-down" />
        </ZrtButton>
        <ZrtMenu>
          {options.map((option) => (
            <ZrtMenuitem
              key={option.text}
              data-close
              {...autoIdProps(option.autoId)}
              onClick={option.onClick}
            >
              <Phrase text={option.text} />
            </ZrtMenuitem>
          ))}
        </ZrtMenu>
      </ZrtPopup>
    </div>
  );
}
