import './tree.css';
import { isRTL } from '@vandrel/zarnet/locale-utils';
import { observer } from 'mobx-react-lite';
import {
  type KeyboardEvent,
  type ReactNode,
  useEffectEvent,
  useId,
  useLayoutEffect,
  useMemo,
  useRef,
  useState,
} from 'react';
import { useController } from '../controller/controller';
import { useText } from '../locale/locale';
import { useNarrow } from '../narrow/narrow';
import { isBranch, type Option, type OptionRow } from '../options/options';
import { type KitProps, outerProps } from './kit-props';
import { SelectorController, type SelectorSettings } from './selector-controller';
import { SelectorList } from './selector-list';
import { BackLink } from './unified-header';

type Id = Option['id'];

export interface QelTreeProps extends Omit<KitProps, 'children'> {
  /** The name of the whole tree. A text key, or the text itself. */
  label: string;
  options: readonly Option[];
  /** The option that was last opened or saved. Its parents are expanded. */
  value?: Id;
  /** True if `options` are search results. All of them are then expanded. */
  isFound?: boolean;
  /** True if all options are expanded at first, for small trees. */
  isUnfolded?: boolean;
  renderItem?(option: Option): ReactNode;
  renderTools?(option: Option): ReactNode;
  onOpen(option: Option): void;
  /**
   * Called on narrow screens when the user moves to the children of an option, or with undefined at
   * the top level. If this id is passed as `value`, the tree opens at the same level.
   */
  onLevel?(id: Id | undefined): void;
}

const nameOf = ({ displayName = '' }: Option) => displayName;

/**
 * A tree of options that users can open. Only the visible rows are rendered, so thousands of them
 * are as fast as twenty. On narrow screens, it shows one level at a time, with a link back.
 */
export const QelTree = observer(function QelTree(props: QelTreeProps) {
  const {
    label,
    options,
    value,
    isFound = false,
    isUnfolded = false,
    renderItem,
    renderTools,
    onOpen,
    onLevel,
    ...outer
  } = props;
  const text = useText();
  const listId = useId();
  const element = useRef<HTMLDivElement>(null);
  const isByLevel = useNarrow(element) === true && !isFound;
  const [level, setLevel] = useState<Id>();
  /** The options from the top level down to the one whose children are shown. */
  const levelPath = useMemo(() => pathTo(options, level), [options, level]);
  const valuePath = useMemo(() => pathTo(options, value), [options, value]);
  const selector = useController(
    () => new SelectorController({ options, value: [], textOf: nameOf, onApply: () => undefined }),
  );

  const goTo = (next: Id | undefined, from?: Id) => {
    setLevel(next);
    onLevel?.(next);
    selector.write('');
    // Going back, the option that the user came from is active again.
    if (from !== undefined)
      selector.makeActive({ key: next === undefined ? `/${from}` : `/${next}/${from}` });
    document.getElementById(listId)?.focus({ preventScroll: true });
  };
  const branch = levelPath.at(-1);
  const parent = levelPath.at(-2);
  const goBack = () => goTo(parent?.id, branch?.id);
  const settings: SelectorSettings = {
    options: isByLevel ? levelOf(options, branch) : options,
    value: valuePath.slice(-1),
    collapsed: !isFound && !isByLevel && !isUnfolded,
    textOf: nameOf,
    onExpand: ({ id }) => goTo(id),
    onApply([option]) {
      // The focus has to return here after the opened screen is closed.
      document.getElementById(listId)?.focus({ preventScroll: true });
      onOpen(option!);
    },
  };
  selector.settings = settings;
  const { rows, active } = selector.computeRows();

  useLayoutEffect(() => selector.write(''), [selector, isFound, isByLevel]);
  const reveal = useEffectEvent(() => {
    if (valuePath.length === 0) return;
    setLevel(valuePath.findLast(isBranch)?.id);
    const isVisible = rows.some(({ option }) => option.id === value);
    if (isVisible) return;
    const parents = valuePath.slice(0, -1);
    selector.open(parents, true);
  });
  // The option may be loaded later, or move to another parent.
  const valuePathIds = valuePath.map(({ id }) => id).join('/');
  useLayoutEffect(() => reveal(), [valuePathIds]);

  const press = (event: KeyboardEvent) => {
    // Without an active row, the keys start at the first row, which is shown as active.
    if (active < 0) selector.makeActive(rows[0]);
    if (event.ctrlKey || event.metaKey || event.altKey || (event.repeat && event.key === 'Enter'))
      return;
    const expandKey = isRTL(event.currentTarget) ? 'ArrowLeft' : 'ArrowRight';
    if (selector.pressKey(event.key, false, expandKey)) event.preventDefault();
  };
  const toggle = (row: OptionRow) => {
    if (isByLevel && row.isOpen) return goBack();
    selector.makeActive(row);
    selector.toggle(row);
  };
  return (
    <div {...outerProps('qel-tree', outer)} ref={element} data-narrow={isByLevel || undefined}>
      {isByLevel && branch && <BackLink text={parent?.displayName ?? label} onClick={goBack} />}
      <SelectorList
        id={listId}
        label={text(label)}
        rows={rows}
        active={Math.max(active, 0)}
        isPicked={({ id }) => id === value}
        renderItem={renderItem ?? nameOf}
        renderTools={renderTools}
        onPress={(row) => selector.press(row)}
        onToggle={toggle}
        onKeyDown={press}
      />
    </div>
  );
});

/** Returns the options from the top level down to the given one, which is included. */
function pathTo(options: readonly Option[], id: Id | undefined): readonly Option[] {
  if (id === undefined) return [];
  for (const option of options) {
    if (option.id === id) return [option];
    const below = pathTo(option.children ?? [], id);
    if (below.length > 0) return [option, ...below];
  }
  return [];
}

/**
 * Returns an option with its direct children, or the top level. Options with children are
 * collapsed, and a click on them opens their level.
 */
function levelOf(options: readonly Option[], branch: Option | undefined): readonly Option[] {
  const collapsed = (option: Option) => {
    if (!isBranch(option)) return option;
    return { ...option, children: undefined, hasChildren: true, selectable: false };
  };
  if (!branch) return options.map(collapsed);
  return [{ ...branch, children: (branch.children ?? []).map(collapsed) }];
}
