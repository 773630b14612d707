import '@vandrel/zarnet/styles/base.css';
import { createRoot } from 'react-dom/client';
import { beforeEach, expect, test, vi } from 'vitest';
import { useController } from '../controller/controller';
import { type DashboardTileLifecycle, useCustomDashboard } from '../dashboard-tiles/dashboard-tiles';
import { namedError } from '../errors/errors';
import { EventingService } from '../eventing/eventing';
import { ClientSelectionItem, GlobalStateService, workingCompany } from '../global-state/global-state';
import { inject } from '../injector/injector';
import { addManifests, component, page } from '../manifests/manifests';
import { TileHost } from './tile-host';

/** What each tile does when it is asked to load. */
let load: Record<string, () => unknown>;
let steps: string[];
const loaded = vi.fn();

const lifecycle = (id: string): DashboardTileLifecycle => ({
  id,
  title: `Title of ${id}`,
  canDisplay: () => id !== 'B' || workingCompany()?.caid !== '2',
  load: () => {
    steps.push(`load ${id} ${workingCompany()?.caid}`);
    return load[id]?.();
  },
  unload: () => void steps.push(`unload ${id}`),
  ...(id === 'A' && { reload: () => void steps.push(`reload ${id} ${workingCompany()?.caid}`) }),
});

const attached = (id: string) =>
  page(
    async () =>
      function AttachedTile() {
        const dashboard = useCustomDashboard();
        useController(() => ({ connect: () => dashboard?.attachTileController({}, lifecycle(id)) }));
        return <p>{id} is here</p>;
      },
  );

addManifests({
  tiles: {
    A: attached('A'),
    B: attached('B'),
    PLAIN: page(async () => () => <p>PLAIN is here</p>),
    FAR: page(async () => () => <p>FAR is here</p>),
    HOSTED: component(async () => () => null),
  },
});

const company = (caid: string) =>
  new ClientSelectionItem({
    displayId: caid,
    displayName: caid,
    configurations: [],
    securityRoles: [],
    clientPlatforms: [{ platform: 'QEL-SSO', caid, clientId: caid }],
  });
const place = (id: string) => document.querySelector<HTMLElement>(`[grid-item-id=${id}]`)!;
/** What somebody can read in an element. */
const read = (element: HTMLElement) =>
  [...element.querySelectorAll('p, h2')]
    .filter((one) => one.checkVisibility())
    .map((one) => one.textContent)
    .join();
const shows = (id: string) => read(place(id));

async function draw(tiles: readonly string[]) {
  await inject(GlobalStateService).setState({ clients: [company('1')] });
  inject(EventingService).subscribe('VANDREL_TILE_LOAD_COMPLETED', loaded);
  const root = createRoot(document.body.appendChild(document.createElement('div')));
  root.render(<TileHost tiles={tiles} empty={<p>Nothing here</p>} />);
  await vi.waitFor(() => expect(document.querySelector('.qel-tiles')).not.toBeNull());
  return root;
}

beforeEach(() => {
  load = {};
  steps = [];
  loaded.mockClear();
});

test('tiles load side by side; one that fails does so alone, says which it is, and loads at the next try', async () => {
  let finish = () => {};
  const slow = new Promise<void>((resolve) => {
    finish = resolve;
  });
  load = { A: () => Promise.reject(new Error('500')), B: () => slow };
  const root = await draw(['A', 'GONE', 'B', 'PLAIN']);
  await vi.waitFor(() => expect(shows('PLAIN')).toBe('PLAIN is here'));
  await vi.waitFor(() => expect(shows('A')).toContain('Title of A'));
  expect(steps.slice(0, 2)).toEqual(['load A 1', 'load B 1']);
  expect([shows('B'), place('B').ariaBusy, loaded.mock.calls.length]).toEqual(['', 'true', 0]);
  finish();
  await vi.waitFor(() => expect(loaded).toHaveBeenCalledOnce());
  expect(shows('B')).toBe('B is here');
  load = {};
  place('A').querySelector<HTMLElement>('zrt-button')!.click();
  await vi.waitFor(() => expect(shows('A')).toBe('A is here'));
  root.unmount();
  expect(steps.slice(-2).sort()).toEqual(['unload A', 'unload B']);
});

test('another company: what was there goes at once, each tile loads anew, and one may have nothing for it', async () => {
  const root = await draw(['A', 'B', 'PLAIN']);
  await vi.waitFor(() => expect(loaded).toHaveBeenCalledOnce());
  steps = [];
  await inject(GlobalStateService).setState({ clients: [company('2')] });
  await vi.waitFor(() => expect(loaded).toHaveBeenCalledTimes(2));
  expect(steps).toEqual(['reload A 2']);
  expect([place('A').hidden, place('B').hidden, place('PLAIN').hidden]).toEqual([false, true, false]);
  await inject(GlobalStateService).setState({ clients: [company('1')] });
  await vi.waitFor(() => expect(shows('B')).toBe('B is here'));
  root.unmount();
});

test('what nobody can see is not loaded yet', async () => {
  const far = Object.assign(document.createElement('style'), { textContent: '[grid-item-id=FAR] { margin-top: 3000px }' });
  document.body.append(far);
  const root = await draw(['A', 'FAR']);
  await vi.waitFor(() => expect(loaded).toHaveBeenCalledOnce());
  expect(shows('FAR')).toBe('');
  place('FAR').scrollIntoView();
  await vi.waitFor(() => expect(shows('FAR')).toBe('FAR is here'));
  await vi.waitFor(() => expect(loaded).toHaveBeenCalledTimes(2));
  root.unmount();
});

test('a component micro-application gets the state; with nothing to show it leaves its place, and the last one the dashboard', async () => {
  const given = vi.fn();
  const answer = (event: Event) => {
    event.preventDefault();
    const element = Object.assign(document.createElement('div'), {
      load: async (state: { clients: ClientSelectionItem[] }) => {
        given(state.clients[0]?.caid);
        throw namedError('NotEligible', 'Nothing for this user', { severity: 'NONE' });
      },
    });
    (event as CustomEvent).detail.resolve(element);
  };
  document.addEventListener('lazyload', answer);
  const root = await draw(['HOSTED']);
  await vi.waitFor(() => expect(read(document.body)).toBe('Nothing here'));
  expect(given).toHaveBeenCalledExactlyOnceWith('1');
  document.removeEventListener('lazyload', answer);
  root.unmount();
});
