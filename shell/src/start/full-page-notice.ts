const createElement = <K extends keyof HTMLElementTagNameMap>(
  tag: K,
  textContent: string,
  className = '',
) => Object.assign(document.createElement(tag), { textContent, className });

interface NoticeOptions {
  title: string;
  text: string;
  buttonText: string;
  onClick(): unknown;
}

/**
 * Replaces the page by a message with a button. It uses only DOM functions, because other code may
 * be missing.
 */
export function fullPageNotice({ title, text, buttonText, onClick }: NoticeOptions): HTMLElement {
  const button = createElement('button', buttonText, 'primary');
  button.addEventListener('click', async () => {
    if (button.hasAttribute('aria-busy')) return;
    button.setAttribute('aria-busy', 'true');
    await onClick();
    button.removeAttribute('aria-busy');
  });
  const notice = createElement('div', '', 'full-page-notice');
  notice.setAttribute('role', 'alert');
  notice.append(createElement('h1', title), createElement('p', text), button);
  const main = createElement('main', '');
  main.append(notice);
  return main;
}
