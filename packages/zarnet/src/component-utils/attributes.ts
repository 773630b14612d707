const escapes: Record<string, string> = { '&': '&amp;', '"': '&quot;', '<': '&lt;', '>': '&gt;' };

/** Adds attributes to the outermost element of a drawing; they win over its own. */
export function attributeMarkup(markup: string, attributes: Record<string, string>): string {
  const added = Object.entries(attributes).map(([name, value]) => ` ${name}="${value.replace(/[&"<>]/g, (sign) => escapes[sign]!)}"`);
  return markup.replace(/<[\w-]+/, (start) => start + added.join(''));
}

export const toggleAttribute = (element: Element, name: string, force: boolean) => element.toggleAttribute(name, force);

/** Copies an attribute to the element that a control acts through. */
export function reflectToTarget(attribute: string, value: string | boolean | null | undefined, target: Element): void {
  if (value === null || value === undefined) target.removeAttribute(attribute);
  else target.setAttribute(attribute, value === true ? '' : String(value));
}

/** Gives the host an attribute that its page has not set: a role, a place in the tab order. */
export function setDefaultAttribute(host: Element, name: string, value: string): void {
  if (!host.hasAttribute(name)) host.setAttribute(name, value);
}

/** Tells a screen reader that a control is disabled. What its page says with `aria-disabled` itself stays. */
export function mirrorDisabled(host: Element & { disabled: boolean }, changed: Map<PropertyKey, unknown>): void {
  if (host.disabled) host.ariaDisabled = 'true';
  else if (changed.get('disabled')) host.ariaDisabled = null;
}

/** Numbers from 1 on, for ids that must differ within the page. */
export function counter(): () => number {
  let last = 0;
  return () => ++last;
}
