import type { LazyloadDetail } from '@vandrel/framework/hosted-component';

/** Answers for the page: every component of the gallery is a card that says its name and what it was loaded with. */
export function answerWithCard(event: Event): void {
  event.preventDefault();
  const { component, resolve, reject } = (event as CustomEvent<LazyloadDetail>).detail;
  if (component === 'slow') return;
  if (component === 'broken') {
    reject(new Error('No answer'));
    return;
  }
  const card = Object.assign(document.createElement('section'), { className: 'zrt-container zrt-container-content' });
  const load = async (context?: unknown) => {
    card.textContent = [component, context && JSON.stringify(context)].filter(Boolean).join(' ');
  };
  resolve(Object.assign(card, { load, beforeunload: async () => undefined, unload: async () => undefined }));
}
