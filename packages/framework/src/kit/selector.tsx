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
  /** Under this name `openSelector` opens it. */
  id?: string;
  /** What is chosen here: a key or a ready text. */
  header?: string;
  options: readonly Option[];
  value: readonly Option[];
  /** Several may be chosen, which are handed over on "Apply". A single one is as soon as it is picked. */
  multiple?: boolean;
  /** The control that opens it, or the text for one; null where only `openSelector` does. Left out, it shows the choice. */
  launcher?: ReactNode;
  /** Of the field in its form, which then knows of a new choice. */
  name?: string;
  disabled?: boolean;
  /** What was chosen is being stored: the field keeps the focus and does nothing. */
  waiting?: boolean;
  loading?: boolean;
  /** Where the page reports that the options cannot be loaded; another try calls `onOpen`. */
  errorDisplayId?: string;
  /** In place of an empty list. */
  empty?: ReactNode;
  /** What holds others is closed at first. */
  collapsed?: boolean;
  onOpen?(): void;
  /** What somebody searches for, as they type it. */
  onWrite?(text: string): void;
  /** Somebody ticks one of several; so many are chosen by now. */
  onTick?(option: Option, chosen: number): void;
  /** Whether one cannot be chosen beside another that is. */
  excludes?(option: Option, chosen: Option): boolean;
  onApply(selection: readonly Option[]): void;
  /** It was closed in any other way. */
  onCancel?(): void;
}

export interface QelOptionSelectorProps extends SelectorProps, Pick<Engine, 'all' | 'renderItem'> {
  /** The member that names an option. */
  displayMember?: string;
}

/** For options that are all here: it searches them itself. */
export function QelOptionSelector({ displayMember = 'displayName', ...props }: QelOptionSelectorProps) {
  return <Selector {...props} isComplete textOf={(option) => String(option[displayMember] ?? '')} />;
}

const openers = new NamedRegistry<() => void>();

/** Opens a selector from elsewhere. One that is only just being drawn opens as soon as it is there. */
export function openSelector(id: string): void {
  const open = () => void setTimeout(() => openers.get(id)?.());
  when(() => openers.get(id) !== undefined, open, { timeout: 1000, onError: () => undefined });
}

interface Engine extends SelectorProps {
  /** The options that are here are all that there are. */
  isComplete?: boolean;
  search?: SelectorSearch;
  hasMore?: boolean;
  onLoadMore?(): void;
  /** Loads what an option holds, and more of it; the option opens at once, and closes again when that fails. */
  onExpand?(option: Option): unknown;
  /** Offers to choose all at once. */
  all?: boolean;
  renderItem?(option: Option): ReactNode;
  textOf(option: Option): string;
}

/** What all selectors have in common. */
export function Selector({ id, header, launcher, name, disabled, autoId, className, hidden, ...props }: Engine) {
  const { value, errorDisplayId, onOpen, onApply, onCancel } = props;
  const translate = useText();
  const [isOpen, setIsOpen] = useState(false);
  const place = useRef<HTMLSpanElement>(null);
  const field = useRef<HTMLInputElement>(null);
  // A click on its place is what the launcher itself would raise.
  const open = useEffectEvent(() => isOpen || place.current?.click());
  useLayoutEffect(() => (id === undefined ? undefined : openers.add(id, () => void open())), [id]);

  const change = (next: boolean) => {
    if (next === isOpen) return;
    setIsOpen(next);
    if (!next) return onCancel?.();
    // What failed the last time is being tried again.
    if (errorDisplayId) inject(ErrorHandler).hideErrorComponent(errorDisplayId);
    onOpen?.();
  };
  const apply = (selection: readonly Option[]) => {
    setIsOpen(false);
    if (field.current) setValueAndFireChange(field.current, idsOf(selection));
    onApply(selection);
  };
  return (
    <>
      {name && <input ref={field} type="hidden" name={name} value={idsOf(value)} />}
      <PopupPanel
        autoId={autoId}
        className={className ? `qel-selector ${className}` : 'qel-selector'}
        hidden={hidden}
        isOpen={isOpen}
        onChange={change}
        launcher={launcher === undefined ? <Choice header={header} disabled={disabled} {...props} /> : launcher}
        launcherRef={place}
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
          onCancel={() => change(false)}
        />
      </PopupPanel>
    </>
  );
}

const idsOf = (options: readonly Option[]) => options.map(({ id }) => id).join();

/** What is chosen, as the button that opens the choice. */
function Choice({ header, value, disabled, waiting, textOf }: Pick<Engine, 'header' | 'value' | 'disabled' | 'waiting' | 'textOf'>) {
  const translate = useText();
  const own = useOwnText();
  const [first] = value;
  const several = value.length > 1 && own('qel.core.selector.count', countText(value.length));
  const shown = several || (first ? textOf(first) : own('qel.core.label.select'));
  return (
    <ZrtButton
      className="qel-selector-field"
      disabled={disabled}
      aria-busy={waiting || undefined}
      aria-label={header && `${translate(header)}: ${shown}`}
    >
      <span data-empty={!first || undefined}>{shown}</span>
      <QelIcon name="arrow-solid-down" />
    </ZrtButton>
  );
}
