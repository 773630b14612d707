import axe from 'axe-core';
import { expect } from 'vitest';

/**
 * Waits until all color transitions have ended. In the middle of a transition, texts have too
 * little contrast.
 */
export async function expectAccessible(): Promise<void> {
  const animations = document.getAnimations();
  const transitions = animations.filter((animation) => animation instanceof CSSTransition);
  await Promise.allSettled(transitions.map(({ finished }) => finished));
  const { violations } = await axe.run(document, {
    resultTypes: ['violations'],
    rules: { region: { enabled: false } },
  });
  expect(violations.map(({ id, nodes }) => `${id}: ${nodes[0]!.html}`)).toEqual([]);
}
