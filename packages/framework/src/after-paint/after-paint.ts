/** Resolves after the browser has painted. Use it to delay work that the user doesn't wait for. */
export const afterPaint = () =>
  new Promise<void>((resolve) => requestAnimationFrame(() => setTimeout(resolve)));
