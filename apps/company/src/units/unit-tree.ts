import type { OrganizationSummary, OrganizationUnit } from '@vandrel/company/organizations';
import { textMatcher } from '@vandrel/core/search-text';
import type { Option } from '@vandrel/framework/kit/selector';
import { compact, sortBy, sumBy } from 'es-toolkit';
import { dateStatusOf, type dateStatusTexts } from '../charges/charge-form';

export interface UnitNode extends Option {
  id: string;
  displayName: string;
  unit: OrganizationUnit;
  /** The number of people in this unit and in all units below it. */
  peopleCount: number;
  children: readonly UnitNode[];
}

type Named = Partial<Pick<OrganizationUnit, 'number' | 'referenceNumber' | 'name'>>;
const numberOf = ({ number, referenceNumber }: Named) => number || referenceNumber || '';
/** Returns a text such as "10 Sales". */
export const nameOf = (unit: Named): string =>
  [numberOf(unit), unit.name].filter(Boolean).join(' ');

/**
 * Sorts units by number if the first one has a number, else by name. A number that can't be read
 * counts as 0.
 */
export function inOrder(units: readonly OrganizationUnit[]): OrganizationUnit[] {
  const [first] = units;
  const count = (unit: OrganizationUnit) => Number.parseFloat(numberOf(unit)) || 0;
  return sortBy(units, first && numberOf(first) ? [count, 'name'] : ['name']);
}

export function nodeOf(unit: OrganizationUnit): UnitNode {
  // A unit without an id can't be opened.
  const known = compact(unit.children ?? []).filter(({ primaryId }) => primaryId);
  const children = inOrder(known).map(nodeOf);
  const peopleCount = (unit.workerCount ?? 0) + sumBy(children, (child) => child.peopleCount);
  return { id: unit.primaryId.entityKey, displayName: nameOf(unit), unit, peopleCount, children };
}

export const withDescendants = (nodes: readonly UnitNode[]): UnitNode[] =>
  nodes.flatMap((node) => [node, ...withDescendants(node.children)]);

/** Returns the path from the top of the tree to the unit, including both. */
export function wayTo(nodes: readonly UnitNode[], id: string | undefined): readonly UnitNode[] {
  for (const node of nodes) {
    if (node.id === id) return [node];
    const below = wayTo(node.children, id);
    if (below.length > 0) return [node, ...below];
  }
  return [];
}

/**
 * Returns the units that match the text and have one of these statuses, and all units above them.
 */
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
      const isIt =
        (wanted.length === 0 || wanted.includes(dateStatusOf(node.unit, now))) &&
        isLike(node.displayName);
      return isIt || children.length > 0 ? { ...node, children } : [];
    });
  return look(nodes);
}

/**
 * Returns the units below which a new one can be added. The company must have a name for the next
 * level.
 */
export function possibleParents(
  root: UnitNode,
  types: OrganizationSummary['types'],
  now: string,
): readonly UnitNode[] {
  const levels = new Set(types.map(({ level }) => level));
  const choose = (node: UnitNode, level: number): readonly UnitNode[] =>
    levels.has(level + 1) && dateStatusOf(node.unit, now) !== 'ended'
      ? [{ ...node, children: node.children.flatMap((child) => choose(child, level + 1)) }]
      : [];
  // The company is a separate entry above its units. The units are collapsed at first.
  return choose(root, 0).flatMap((whole) => [{ ...whole, children: [] }, ...whole.children]);
}
