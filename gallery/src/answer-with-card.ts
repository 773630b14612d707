import type { LazyloadDetail } from '@vandrel/framework/hosted-component';

/**
 * Handles requests for components in the gallery. Each component is a card that shows its name and
 * its context.
 */
export function answerWithCard(event: Event): void {
  event.preventDefault();
  const { component, resolve, reject } = (event as CustomEvent<LazyloadDetail>).detail;
  if (component === 'slow') return;
  if (component === 'broken') {
    reject(new Error('No answer'));
    return;
  }
  const card = Object.assign(document.createElement('section'), {
    className: 'zrt-container zrt-container-content',
  });
  const load = async (context?: unknown) => {
    card.textContent = context ? `${component} ${JSON.stringify(context)}` : component;
  };
  resolve(
    Object.assign(card, {
      load,
      beforeunload: async () => undefined,
      unload: async () => undefined,
    }),
  );
}
