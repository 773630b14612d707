import './selector.css';
import { setValueAndFireChange } from '@vandrel/zarnet/component-utils';
import { ZrtButton } from '@vandrel/zarnet/react/button';
import { when } from 'mobx';
import { type ReactNode, useEffectEvent, useLayoutEffect, useRef, useState } from 'react';
import { ErrorHandler } from '../error-displays/error-displays';
import { inject } from '../injector/injector';
import { useText } from '../locale/locale';
import { countText } from '../money/money';
import { NamedRegistry } from '../named-registry/named-registry';
import type { Option } from '../options/options';
import { useOwnText } from '../texts/texts';
import { QelIcon } from './icon';
import type { KitProps } from './kit-props';
import { PopupPanel } from './popup-panel';
import { SelectorPanel } from './selector-panel';
import type { SelectorSearch } from './selector-search';

export type { Option };

export interface SelectorProps extends Omit<KitProps, 'children'> {
  /** Identifies the selector for `openSelector`. */
  id?: string;
  /** Tells the user what to choose. A text key, or the text itself. */
  header?: string;
  options: readonly Option[];
  value: readonly Option[];
  /**
   * Lets users select several options, which are applied with the "Apply" button. A single option
   * is applied as soon as it is selected.
   */
  multiple?: boolean;
  /**
   * The control that opens the selector, or the text of a button that does. By default, it is a
   * field with the selected options. Use null if only `openSelector` opens it.
   */
  launcher?: ReactNode;
  /** The name of the field in its form. With it, the form notices changes. */
  name?: string;
  disabled?: boolean;
  /** True while the selection is being saved. The field keeps the focus, but ignores clicks. */
  waiting?: boolean;
  loading?: boolean;
  /**
   * The id of the area in which the page shows that the options could not be loaded. A retry calls
   * `onOpen` again.
   */
  errorDisplayId?: string;
  empty?: ReactNode;
  /** True if options with children are collapsed at first. */
  collapsed?: boolean;
  onOpen?(): void;
  /** Called with the search text while the user types it. */
  onWrite?(text: string): void;
  /**
   * Called when the user ticks an option, with the number of options that are now selected. Only
   * for `multiple`.
   */
  onTick?(option: Option, chosen: number): void;
  /** Returns whether `option` can't be selected together with `chosen`. */
  excludes?(option: Option, chosen: Option): boolean;
  onApply(selection: readonly Option[]): void;
  /** Called when the selector is closed without applying a selection. */
  onCancel?(): void;
}

export interface QelOptionSelectorProps
  extends SelectorProps,
    Pick<CommonSelectorProps, 'all' | 'renderItem'> {
  /** The property of an option that contains its name. */
  displayMember?: string;
}

/** A selector for options that are all loaded. It searches them itself. */
export function QelOptionSelector({
  displayMember = 'displayName',
  ...props
}: QelOptionSelectorProps) {
  return (
    <Selector {...props} isComplete textOf={(option) => String(option[displayMember] ?? '')} />
  );
}

const openers = new NamedRegistry<() => void>();

/**
 * Opens the selector with this id from other code. If it isn't rendered yet, this waits for it for
 * up to a second.
 */
export function openSelector(id: string): void {
  const isRendered = () => openers.get(id) !== undefined;
  const open = () => void setTimeout(() => openers.get(id)?.());
  const giveUp = () => undefined;
  when(isRendered, open, { timeout: 1000, onError: giveUp });
}

interface CommonSelectorProps extends SelectorProps {
  isComplete?: boolean;
  search?: SelectorSearch;
  hasMore?: boolean;
  onLoadMore?(): void;
  /**
   * Loads the children of an option, or more of them. The option is expanded at once, and collapsed
   * again if this fails.
   */
  onExpand?(option: Option): unknown;
  /** Adds a button that selects all options. */
  all?: boolean;
  renderItem?(option: Option): ReactNode;
  textOf(option: Option): string;
}

/** The common part of all selectors. */
export function Selector({
  id,
  header,
  launcher,
  name,
  disabled,
  autoId,
  className,
  hidden,
  ...props
}: CommonSelectorProps) {
  const { value, errorDisplayId, onOpen, onApply, onCancel } = props;
  const translate = useText();
  const [isOpen, setIsOpen] = useState(false);
  const launcherElement = useRef<HTMLSpanElement>(null);
  const hiddenInput = useRef<HTMLInputElement>(null);
  const openFromCode = useEffectEvent(() => {
    // A click on the launcher's container has the same effect as a click on the launcher.
    if (!isOpen) launcherElement.current?.click();
  });
  useLayoutEffect(() => {
    if (id !== undefined) return openers.add(id, () => openFromCode());
  }, [id]);

  const open = () => {
    if (isOpen) return;
    setIsOpen(true);
    // The options are loaded again, so the earlier error is hidden.
    if (errorDisplayId) inject(ErrorHandler).hideErrorComponent(errorDisplayId);
    onOpen?.();
  };
  const cancel = () => {
    if (!isOpen) return;
    setIsOpen(false);
    onCancel?.();
  };
  const apply = (selection: readonly Option[]) => {
    setIsOpen(false);
    if (hiddenInput.current) setValueAndFireChange(hiddenInput.current, idsOf(selection));
    onApply(selection);
  };
  return (
    <>
      {name && <input ref={hiddenInput} type="hidden" name={name} value={idsOf(value)} />}
      <PopupPanel
        autoId={autoId}
        className={className ? `qel-selector ${className}` : 'qel-selector'}
        hidden={hidden}
        isOpen={isOpen}
        onChange={(shouldOpen) => (shouldOpen ? open() : cancel())}
        launcher={
          launcher === undefined ? (
            <SelectionButton header={header} disabled={disabled} {...props} />
          ) : (
            launcher
          )
        }
        launcherRef={launcherElement}
        disabled={disabled}
        title={header}
        closesOnTab={!props.multiple}
      >
        <SelectorPanel
          {...props}
          label={header && translate(header)}
          autoId={autoId}
          onRetry={onOpen}
          onApply={apply}
          onCancel={cancel}
        />
      </PopupPanel>
    </>
  );
}

const idsOf = (options: readonly Option[]) => options.map(({ id }) => id).join();

type SelectionButtonProps = Pick<
  CommonSelectorProps,
  'header' | 'value' | 'disabled' | 'waiting' | 'textOf'
>;

/** The default launcher: a button that shows the selected options. */
function SelectionButton({ header, value, disabled, waiting, textOf }: SelectionButtonProps) {
  const translate = useText();
  const own = useOwnText();
  const selectionText = () => {
    const [first, ...others] = value;
    if (!first) return own('qel.core.label.select');
    return others.length > 0
      ? own('qel.core.selector.count', countText(value.length))
      : textOf(first);
  };
  const text = selectionText();
  return (
    <ZrtButton
      className="qel-selector-field"
      disabled={disabled}
      aria-busy={waiting || undefined}
      aria-label={header && `${translate(header)}: ${text}`}
    >
      <span data-empty={value.length === 0 || undefined}>{text}</span>
      <QelIcon name="arrow-solid-down" />
    </ZrtButton>
  );
}
