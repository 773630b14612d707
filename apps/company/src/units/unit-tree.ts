import type { OrganizationSummary, OrganizationUnit } from '@vandrel/company/organizations';
import { textMatcher } from '@vandrel/core/search-text';
import type { Option } from '@vandrel/framework/kit/selector';
import { compact, sortBy, sumBy } from 'es-toolkit';
import { dateStatusOf, type dateStatusTexts } from '../charges/job-or-assignment-form';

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
  const numericValue = (unit: OrganizationUnit) => Number.parseFloat(numberOf(unit)) || 0;
  return sortBy(units, first && numberOf(first) ? [numericValue, 'name'] : ['name']);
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
export function pathTo(nodes: readonly UnitNode[], id: string | undefined): readonly UnitNode[] {
  for (const node of nodes) {
    if (node.id === id) return [node];
    const below = pathTo(node.children, id);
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
  statuses: readonly (keyof typeof dateStatusTexts)[],
  now: string,
): readonly UnitNode[] {
  const matchesText = textMatcher(text);
  const matching = (all: readonly UnitNode[]): readonly UnitNode[] =>
    all.flatMap((node) => {
      const children = matching(node.children);
      const hasStatus = statuses.length === 0 || statuses.includes(dateStatusOf(node.unit, now));
      const isMatch = hasStatus && matchesText(node.displayName);
      return isMatch || children.length > 0 ? { ...node, children } : [];
    });
  return matching(nodes);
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
  const namedLevels = new Set(types.map(({ level }) => level));
  const withPossibleChildren = (node: UnitNode, level: number): readonly UnitNode[] => {
    if (!namedLevels.has(level + 1) || dateStatusOf(node.unit, now) === 'ended') return [];
    const children = node.children.flatMap((child) => withPossibleChildren(child, level + 1));
    return [{ ...node, children }];
  };
  const [company] = withPossibleChildren(root, 0);
  // The company is a separate entry above its units. The units are collapsed at first.
  return company ? [{ ...company, children: [] }, ...company.children] : [];
}
