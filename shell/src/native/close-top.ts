/** By Escape, which all that can be closed listens for. The field that has the focus doesn't hear it: some take back what was typed. */
export function closeTop(): boolean {
  const dialog = [...document.querySelectorAll('zrt-dialog[open]')].at(-1)?.firstElementChild;
  const layer = dialog ?? document.activeElement?.closest('aside, nav') ?? document.body;
  return !layer.dispatchEvent(new KeyboardEvent('keydown', { key: 'Escape', bubbles: true, composed: true, cancelable: true }));
}
