import { emit } from '@vandrel/zarnet/runtime';
import { delay } from 'es-toolkit';
import { afterEach, beforeEach, expect, test } from 'vitest';
import { hostTestComponents } from '../lazyload/fixture';
import type { RouterNavigateDetail } from './router';
import './router';

let page: ReturnType<typeof hostTestComponents>;
beforeEach(() => {
  page = hostTestComponents();
});
afterEach(() => {
  page.end();
});

function open(hash = '#?app=PAYROLL&clients=A1') {
  history.replaceState(null, '', hash);
  document.body.innerHTML = `
    <quon-router>
      <quon-route-container route-id="main" mirrored></quon-route-container>
      <quon-route-container route-id="side" mirrored></quon-route-container>
    </quon-router>
  `;
  return document.querySelector('quon-router')!;
}
const regions = () =>
  [...document.querySelectorAll('quon-route-container')].map((region) => region.textContent.trim());
const show = (...texts: string[]) => expect.poll(regions).toEqual(texts);
const routes = () => new URLSearchParams(location.hash.slice(2)).getAll('route');

/** Requests a component in another container, as components do. */
const ask = (target: string, component: string | null, context?: unknown) =>
  new Promise<void>((resolve, reject) => {
    emit(document.querySelector('quon-route-container')!, 'navigate', {
      target,
      component,
      context,
      resolve,
      reject,
    });
  });

const onVote = (listener: (detail: RouterNavigateDetail) => void) =>
  document
    .querySelector('quon-router')!
    .addEventListener('quonEventRouterNavigate', ({ detail }) => listener(detail));

test('Simultaneous requests become one navigation, and the URL keeps its other parameters', async () => {
  open();
  const proposals: string[][] = [];
  onVote(({ proposed }) =>
    proposals.push(proposed.map(({ target, component }) => `${target}:${component}`)),
  );
  await Promise.all([ask('main', 'early'), ask('main', 'list', { page: 2 }), ask('side', 'help')]);
  await show('list', 'help');
  expect(proposals).toEqual([['main:list', 'side:help']]);
  expect(page.log).toEqual(['load list {"page":2}', 'load help']);
  expect(location.hash).toMatch(/^#\?app=PAYROLL&clients=A1&/);
  expect(routes()).toEqual(['main:list:{"page":2}', 'side:help']);
});

test('The Back button restores the earlier components, and loads only those that differ', async () => {
  open();
  await ask('main', 'list');
  await ask('side', 'help');
  await ask('main', 'detail', { id: 7, onClose: () => undefined });
  await show('detail', 'help');
  history.back();
  await show('list', 'help');
  history.go(-2);
  await show('', '');
  history.go(3);
  await show('detail', 'help');
  expect(page.log.filter((entry) => entry.startsWith('load'))).toEqual([
    'load list',
    'load help',
    'load detail {"id":7}',
    'load list',
    'load detail {"id":7}',
    'load help',
  ]);
  expect(location.hash).toMatch(/^#\?app=PAYROLL&clients=A1&/);
});

test('The page shows the components in its URL, and ignores anchors and other applications', async () => {
  open('#?app=PAYROLL&route=main:list&route=side:help');
  await show('list', 'help');
  location.hash = '#footer';
  location.hash = '#?route=main:%';
  location.hash = '#?app=TIME&route=main:other';
  location.hash = '#?app=TIME&route=main:detail&route=side:help';
  await show('detail', 'help');
  expect(page.log).not.toContain('load other');
});

test('Listeners vote one after another, and the first veto cancels the navigation', async () => {
  open();
  await ask('main', 'list');
  const votes: string[] = [];
  const veto = new Error('Not now');
  let late: RouterNavigateDetail['register'];
  onVote(({ register, proposed, current }) => {
    late = register;
    register(
      async () => {
        await delay(0);
        late(() => votes.push('late'));
        votes.push(`${current[0]!.component} → ${proposed[0]!.component}`);
      },
      () => {
        throw veto;
      },
      () => votes.push('after the veto'),
    );
  });
  await expect(ask('main', 'detail')).rejects.toBe(veto);
  expect(votes).toEqual(['list → detail']);
  expect(regions()).toEqual(['list', '']);
  expect(routes()).toEqual(['main:list']);
});

test('Components that would close are asked first, and any of them can cancel the navigation', async () => {
  open();
  page.markup['list'] = '<quon-route-container route-id="row"></quon-route-container>';
  await Promise.all([ask('main', 'list'), ask('row', 'editor'), ask('side', 'help')]);
  await show('editor', 'editor', 'help');
  page.log.length = 0;
  page.stay.add('list');
  await expect(ask('main', 'detail')).rejects.toThrow('list stays');
  expect(page.log).toEqual(['ask editor', 'ask list']);
  expect(regions()).toEqual(['editor', 'editor', 'help']);
  page.stay.clear();
  await ask('main', 'detail');
  await show('detail', 'help');
});

test('If the user goes back but then stays, another component can still open beside it', async () => {
  open();
  await ask('main', 'list');
  await ask('main', 'editor');
  page.stay.add('editor');
  history.back();
  await expect.poll(() => page.log).toContain('ask editor');
  await ask('side', 'help');
  expect(regions()).toEqual(['editor', 'help']);
  expect(routes()).toEqual(['main:editor', 'side:help']);
});

test('A request is rejected if a listener prevents it', async () => {
  const router = open();
  router.addEventListener('navigate', (event) => event.preventDefault(), { once: true });
  await expect(ask('main', 'list')).rejects.toMatchObject({
    message: 'Default `navigate` behavior prevented.',
    severity: 'NONE',
  });
  await ask('main', 'list');
  await show('list', '');
});

/** Delays all navigations at their vote until the test allows them. */
function holdVotes() {
  const votes: ((agreed: unknown) => void)[] = [];
  onVote(({ register }) => register(() => new Promise((resolve) => votes.push(resolve))));
  const reach = (vote: number) => expect.poll(() => votes).toHaveLength(vote);
  return { reach, agree: (vote: number) => reach(vote).then(() => votes[vote - 1]!(true)) };
}

test('A request that arrives during a navigation doesn’t undo it', async () => {
  open('#?route=main:old');
  await show('old', '');
  const votes = holdVotes();
  const first = ask('main', 'new');
  const second = ask('side', 'help');
  await first;
  await votes.reach(1);
  const third = ask('side', 'chat');
  await votes.agree(1);
  await votes.agree(2);
  await Promise.all([second, third]);
  await show('new', 'chat');
});

test('The user can go back while a request is pending, and the URL matches', async () => {
  open();
  await ask('main', 'list');
  await ask('main', 'detail');
  const votes = holdVotes();
  const request = ask('side', 'help');
  await votes.reach(1);
  history.back();
  await new Promise((resolve) => addEventListener('hashchange', resolve, { once: true }));
  await votes.agree(1);
  await request;
  await votes.agree(2);
  await show('list', '');
  expect(routes()).toEqual(['main:list']);
});

test('A component that fails to load rejects its request, and the next request works', async () => {
  open();
  const outcomes = await Promise.allSettled([ask('main', 'broken'), ask('side', 'help')]);
  expect(outcomes.map(({ status }) => status)).toEqual(['fulfilled', 'rejected']);
  expect(routes()).toEqual([]);
  await ask('main', 'list');
  await show('list', 'help');
});
