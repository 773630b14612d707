const escapes: Record<string, string> = { '&': '&amp;', '"': '&quot;', '<': '&lt;', '>': '&gt;' };

/** Adds attributes to the outermost element of the markup. They replace existing ones. */
export function attributeMarkup(markup: string, attributes: Record<string, string>): string {
  const added = Object.entries(attributes).map(
    ([name, value]) => ` ${name}="${value.replace(/[&"<>]/g, (sign) => escapes[sign]!)}"`,
  );
  return markup.replace(/<[\w-]+/, (start) => start + added.join(''));
}

export const toggleAttribute = (element: Element, name: string, force: boolean) =>
  element.toggleAttribute(name, force);

/** Copies the value of an attribute to another element. Null and undefined remove it. */
export function reflectToTarget(
  attribute: string,
  value: string | boolean | null | undefined,
  target: Element,
): void {
  if (value === null || value === undefined) target.removeAttribute(attribute);
  else target.setAttribute(attribute, value === true ? '' : String(value));
}

/** Sets an attribute, such as `role` or `tabindex`, unless the page has already set it. */
export function setDefaultAttribute(host: Element, name: string, value: string): void {
  if (!host.hasAttribute(name)) host.setAttribute(name, value);
}

/**
 * Tells screen readers that a control is disabled. An `aria-disabled` that the page has set itself
 * isn't removed.
 */
export function mirrorDisabled(
  host: Element & { disabled: boolean },
  changedProperties: Map<PropertyKey, unknown>,
): void {
  if (host.disabled) host.ariaDisabled = 'true';
  else if (changedProperties.get('disabled')) host.ariaDisabled = null;
}

export function counter(): () => number {
  let last = 0;
  return () => ++last;
}
