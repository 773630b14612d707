import type { OrganizationSummary, OrganizationUnit } from '@vandrel/company/organizations';
import { textMatcher } from '@vandrel/core/search-text';
import type { Option } from '@vandrel/framework/kit/selector';
import { compact, sortBy, sumBy } from 'es-toolkit';
import { dateStatusOf, type dateStatusTexts } from '../charges/charge-form';

/** A unit as it is drawn and chosen, with those below it. */
export interface UnitNode extends Option {
  id: string;
  displayName: string;
  unit: OrganizationUnit;
  /** In it and in all that belongs to it. */
  peopleCount: number;
  children: readonly UnitNode[];
}

type Named = Partial<Pick<OrganizationUnit, 'number' | 'referenceNumber' | 'name'>>;
const numberOf = ({ number, referenceNumber }: Named) => number || referenceNumber || '';
/** "10 Sales". */
export const nameOf = (unit: Named): string => [numberOf(unit), unit.name].filter(Boolean).join(' ');

/** By their numbers, where the first one has one; what is no number counts as 0. */
export function inOrder(units: readonly OrganizationUnit[]): OrganizationUnit[] {
  const [first] = units;
  const count = (unit: OrganizationUnit) => Number.parseFloat(numberOf(unit)) || 0;
  return sortBy(units, first && numberOf(first) ? [count, 'name'] : ['name']);
}

export function nodeOf(unit: OrganizationUnit): UnitNode {
  // Without an id it can’t be opened.
  const known = compact(unit.children ?? []).filter(({ primaryId }) => primaryId);
  const children = inOrder(known).map(nodeOf);
  const peopleCount = (unit.workerCount ?? 0) + sumBy(children, (child) => child.peopleCount);
  return { id: unit.primaryId.entityKey, displayName: nameOf(unit), unit, peopleCount, children };
}

export const withDescendants = (nodes: readonly UnitNode[]): UnitNode[] =>
  nodes.flatMap((node) => [node, ...withDescendants(node.children)]);

/** From the top down to a unit, with both. */
export function wayTo(nodes: readonly UnitNode[], id: string | undefined): readonly UnitNode[] {
  for (const node of nodes) {
    if (node.id === id) return [node];
    const below = wayTo(node.children, id);
    if (below.length > 0) return [node, ...below];
  }
  return [];
}

/** Those that are like the text and of these statuses, with all that they belong to. */
export function matchingNodes(
  nodes: readonly UnitNode[],
  text: string,
  wanted: readonly (keyof typeof dateStatusTexts)[],
  now: string,
): readonly UnitNode[] {
  const isLike = textMatcher(text);
  const look = (all: readonly UnitNode[]): readonly UnitNode[] =>
    all.flatMap((node) => {
      const children = look(node.children);
      const isIt = (wanted.length === 0 || wanted.includes(dateStatusOf(node.unit, now))) && isLike(node.displayName);
      return isIt || children.length > 0 ? { ...node, children } : [];
    });
  return look(nodes);
}

/** Below which a new one can stand: the company has a name for the level beneath. */
export function possibleParents(root: UnitNode, types: OrganizationSummary['types'], now: string): readonly UnitNode[] {
  const levels = new Set(types.map(({ level }) => level));
  const choose = (node: UnitNode, level: number): readonly UnitNode[] =>
    levels.has(level + 1) && dateStatusOf(node.unit, now) !== 'ended'
      ? [{ ...node, children: node.children.flatMap((child) => choose(child, level + 1)) }]
      : [];
  // The company itself stands above the others, which are closed at first.
  return choose(root, 0).flatMap((whole) => [{ ...whole, children: [] }, ...whole.children]);
}
