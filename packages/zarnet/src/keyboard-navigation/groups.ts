/**
 * Splits a flat list of elements into the groups between which Page Up and Page Down move.
 * Separators and group elements only mark boundaries and never appear in the result.
 */
export const GROUP_ELEMENT = 'fieldset,[role="group"]';
export const GROUP_START_ELEMENT = `hr,[role="separator"],${GROUP_ELEMENT}`;

/**
 * Splits items into groups. `elements` contains the items and the elements that start groups, in
 * document order.
 */
export function groupItems(elements: readonly Element[]): Element[][] {
  const enclosing = elements.filter((element) => element.matches(GROUP_ELEMENT));
  // An enclosing group counts only if it is in `elements`, so a fieldset around the whole list has
  // no effect.
  const isInGroup = (item: Element | undefined) => {
    const group = item?.closest(GROUP_ELEMENT);
    return Boolean(group && enclosing.includes(group));
  };
  const groupReducer = (groups: Element[][], element: Element) => {
    const group = groups.at(-1);
    // Leaving a fieldset has no marker of its own, so it is noticed when the previous item was in
    // a group and this one isn't.
    if (element.matches(GROUP_START_ELEMENT)) groups.push([]);
    else if (!group || (isInGroup(group.at(-1)) && !isInGroup(element))) groups.push([element]);
    else group.push(element);
    return groups;
  };
  // A separator directly before a fieldset leaves an empty group, which is dropped here.
  return elements.reduce(groupReducer, []).filter((group) => group.length > 0);
}
