import type { LazyloadDetail } from '@vandrel/framework/hosted-component';

/**
 * Loads test components for `lazyload` events. Each component logs its calls, refuses to unload if
 * it is in `stay`, and shows its `markup`. The component "broken" fails to load until `fixed` is
 * set.
 */
export function hostTestComponents(root: EventTarget = document.body) {
  const log: string[] = [];
  const stay = new Set<string>();
  const markup: Record<string, string> = {};
  const page = {
    log,
    stay,
    markup,
    fixed: false,
    end: () => root.removeEventListener('lazyload', answer),
  };
  const answer = (event: Event) => {
    const { component, resolve, reject } = (event as CustomEvent<LazyloadDetail>).detail;
    event.preventDefault();
    if (component === 'broken' && !page.fixed) {
      reject(new Error('No answer'));
      return;
    }
    const element = Object.assign(document.createElement('section'), {
      id: component,
      async load(...args: unknown[]) {
        const definedArgs = args.filter((arg) => arg !== undefined);
        log.push(['load', component, ...definedArgs.map((arg) => JSON.stringify(arg))].join(' '));
        element.innerHTML = markup[component] ?? component;
      },
      async beforeunload() {
        log.push(`ask ${component}`);
        if (stay.has(component))
          throw Object.assign(new Error(`${component} stays`), { severity: 'NONE' });
      },
      async unload() {
        log.push(`unload ${component}`);
      },
    });
    resolve(element);
  };
  root.addEventListener('lazyload', answer);
  return page;
}
