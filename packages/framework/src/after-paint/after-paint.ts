/** Settles when what has been drawn can be seen: the moment for work that nobody waits for yet. */
export const afterPaint = () => new Promise<void>((resolve) => requestAnimationFrame(() => setTimeout(resolve)));
