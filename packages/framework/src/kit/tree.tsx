import './tree.css';
import { isRTL } from '@vandrel/zarnet/locale-utils';
import { observer } from 'mobx-react-lite';
import { type KeyboardEvent, type ReactNode, useEffectEvent, useId, useLayoutEffect, useMemo, useRef, useState } from 'react';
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
  /** What all of it is called: a key or a ready text. */
  label: string;
  options: readonly Option[];
  /** The one that was opened last, or has just been saved. What leads to it opens. */
  value?: Id;
  /** These are what somebody has looked for: all of them show. */
  isFound?: boolean;
  /** There are few: what belongs to them shows at first. */
  isUnfolded?: boolean;
  renderItem?(option: Option): ReactNode;
  /** What can be done with one, such as a `QelRowMenu`. */
  renderTools?(option: Option): ReactNode;
  onOpen(option: Option): void;
  /** Where it goes level by level, somebody has gone to what belongs to this one, or to the top. Handed back as `value`, it opens there. */
  onLevel?(id: Id | undefined): void;
}

const nameOf = ({ displayName = '' }: Option) => displayName;

/**
 * What belongs to what, each of which can be opened; thousands cost no more than twenty. Where there is little room it goes level by
 * level, with a way back.
 */
export const QelTree = observer(function QelTree(props: QelTreeProps) {
  const { label, options, value, isFound = false, isUnfolded = false, renderItem, renderTools, onOpen, onLevel, ...outer } = props;
  const text = useText();
  const listId = useId();
  const place = useRef<HTMLDivElement>(null);
  const isByLevel = useNarrow(place) === true && !isFound;
  const [level, setLevel] = useState<Id>();
  const above = useMemo(() => pathTo(options, level), [options, level]);
  const way = useMemo(() => pathTo(options, value), [options, value]);
  const selector = useController(() => new SelectorController({ options, value: [], textOf: nameOf, onApply: () => undefined }));

  const goTo = (next: Id | undefined, from?: Id) => {
    setLevel(next);
    onLevel?.(next);
    selector.write('');
    // Whoever comes back goes on where they were.
    if (from !== undefined) selector.reach({ key: next === undefined ? `/${from}` : `/${next}/${from}` });
    document.getElementById(listId)?.focus({ preventScroll: true });
  };
  const goBack = () => goTo(above.at(-2)?.id, above.at(-1)?.id);
  const offer: SelectorSettings = {
    options: isByLevel ? levelOf(options, above.at(-1)) : options,
    value: way.slice(-1),
    collapsed: !isFound && !isByLevel && !isUnfolded,
    textOf: nameOf,
    onExpand: ({ id }) => goTo(id),
    onApply([option]) {
      // The focus comes back here.
      document.getElementById(listId)?.focus({ preventScroll: true });
      onOpen(option!);
    },
  };
  selector.settings = offer;
  const { rows, active } = selector.look();

  useLayoutEffect(() => selector.write(''), [selector, isFound, isByLevel]);
  const reveal = useEffectEvent(() => {
    if (way.length === 0) return;
    setLevel(way.findLast(isBranch)?.id);
    if (!rows.some(({ option }) => option.id === value)) selector.open(way.slice(0, -1), true);
  });
  // It may come later, or belong to another one by now.
  const wayThere = way.map(({ id }) => id).join('/');
  useLayoutEffect(() => reveal(), [wayThere]);

  const press = (event: KeyboardEvent) => {
    // The keys begin at the first one, which shows.
    if (active < 0) selector.reach(rows[0]);
    if (event.ctrlKey || event.metaKey || event.altKey || (event.repeat && event.key === 'Enter')) return;
    if (selector.pressKey(event.key, false, isRTL(event.currentTarget) ? 'ArrowLeft' : 'ArrowRight')) event.preventDefault();
  };
  const toggle = (row: OptionRow) => {
    if (isByLevel && row.isOpen) return goBack();
    selector.reach(row);
    selector.toggle(row);
  };
  return (
    <div {...outerProps('qel-tree', outer)} ref={place} data-narrow={isByLevel || undefined}>
      {isByLevel && above.length > 0 && <BackLink text={above.at(-2)?.displayName ?? label} onClick={goBack} />}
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

/** From the top down to an option, with it. */
function pathTo(options: readonly Option[], id: Id | undefined): readonly Option[] {
  if (id === undefined) return [];
  for (const option of options) {
    if (option.id === id) return [option];
    const below = pathTo(option.children ?? [], id);
    if (below.length > 0) return [option, ...below];
  }
  return [];
}

/** A branch with what belongs right to it, or the top. What holds others leads on. */
function levelOf(options: readonly Option[], branch: Option | undefined): readonly Option[] {
  const closed = (option: Option) => (isBranch(option) ? { ...option, children: undefined, hasChildren: true, selectable: false } : option);
  return branch ? [{ ...branch, children: (branch.children ?? []).map(closed) }] : options.map(closed);
}
