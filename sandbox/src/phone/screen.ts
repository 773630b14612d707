const element = <Name extends keyof HTMLElementTagNameMap>(
  name: Name,
  members: Partial<HTMLElementTagNameMap[Name]> = {},
  ...children: (Node | string)[]
): HTMLElementTagNameMap[Name] => {
  const created = Object.assign(document.createElement(name), members);
  created.append(...children);
  return created;
};

/** Dialogs and windows that the phone shows in front of the app. */
export class PhoneScreen {
  private readonly open: { sheet: HTMLElement; close: (button: number) => void }[] = [];

  constructor(private readonly root: HTMLElement) {}

  /**
   * Shows a question. Returns the number of the clicked button, beginning with 1, or 0 if it was
   * closed.
   */
  ask(
    title: string,
    message: string,
    buttons: readonly string[],
    content?: HTMLElement,
  ): Promise<number> {
    const sheet = element(
      'section',
      { className: content ? 'sheet whole' : 'sheet' },
      element('h2', { textContent: title }),
    );
    sheet.setAttribute('role', 'dialog');
    sheet.setAttribute('aria-label', title);
    if (message) sheet.append(element('p', { textContent: message }));
    if (content) sheet.append(content);
    const choices = buttons.map((name) => element('button', { type: 'button', textContent: name }));
    sheet.append(element('footer', {}, ...choices));
    this.root.append(sheet);
    return new Promise((resolve) => {
      const entry = {
        sheet,
        close: (button: number) => {
          sheet.remove();
          this.open.splice(this.open.indexOf(entry), 1);
          resolve(button);
        },
      };
      this.open.push(entry);
      for (const [index, choice] of choices.entries())
        choice.addEventListener('click', () => entry.close(index + 1));
    });
  }

  /** Shows a question with two buttons. Returns whether the user has clicked the first one. */
  async confirm(
    title: string,
    message: string,
    buttons: readonly [confirm: string, cancel: string],
  ): Promise<boolean> {
    const clickedButton = await this.ask(title, message, buttons);
    return clickedButton === 1;
  }

  /** Closes the top dialog, or the one with this content. Returns false if there is none. */
  close(content?: HTMLElement): boolean {
    const entry = content
      ? this.open.find(({ sheet }) => sheet.contains(content))
      : this.open.at(-1);
    entry?.close(0);
    return entry !== undefined;
  }

  /** Removes all dialogs without an answer, as the app that asked has closed. */
  clear(): void {
    for (const { sheet } of this.open.splice(0)) sheet.remove();
    for (const frame of this.root.querySelectorAll('iframe')) frame.remove();
  }

  /** Creates a frame for a page. Only a hidden one is already added to the phone. */
  createFrame(address: string, isHidden = false): HTMLIFrameElement {
    const frame = element('iframe', {
      src: address,
      title: isHidden ? 'Out of sight' : address,
      hidden: isHidden,
    });
    if (isHidden) this.root.append(frame);
    return frame;
  }
}
