const element = <K extends keyof HTMLElementTagNameMap>(
  tag: K,
  textContent: string,
  className = '',
) => Object.assign(document.createElement(tag), { textContent, className });

/**
 * Replaces the page by a message with a button. It uses only DOM functions, because other code may
 * be missing.
 */
export function fullPageNotice(
  title: string,
  text: string,
  button: string,
  press: () => unknown,
): HTMLElement {
  const pressed = element('button', button, 'primary');
  pressed.addEventListener('click', async () => {
    if (pressed.hasAttribute('aria-busy')) return;
    pressed.setAttribute('aria-busy', 'true');
    await press();
    pressed.removeAttribute('aria-busy');
  });
  const notice = element('div', '', 'full-page-notice');
  notice.setAttribute('role', 'alert');
  notice.append(element('h1', title), element('p', text), pressed);
  const main = element('main', '');
  main.append(notice);
  return main;
}
