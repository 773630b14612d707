import { promiseWithResolvers } from '@vandrel/core/promise-with-resolvers';
import { createRoot } from 'react-dom/client';
import { beforeEach, expect, test, vi } from 'vitest';
import { useController } from '../controller/controller';
import { namedError, RestOperationError } from '../errors/errors';
import { onEvent, tellChange } from '../eventing/eventing';
import { type ApplicationInfo, ClientSelectionItem, GlobalStateService, type StateDefinition } from '../global-state/global-state';
import { inject } from '../injector/injector';
import { LocalStorage } from '../local-storage/local-storage';
import { addManifests, lazyHostedComponent, lazyScreen, tile } from '../manifests/manifests';
import { PlaceContext } from '../place/place';
import { useCustomDashboard, useTile } from '../tile/tile';
import { TileHost } from './tile-host';

/** The responses of the tiles when they are loaded, by tile id. By default, the response is the id itself. */
let load: Record<string, (caid: string) => unknown>;
let steps: string[];
const loaded = vi.fn();

const tileOf = (id: string) =>
  lazyScreen(
    async () =>
      function SomeTile() {
        const shown = useTile({
          canDisplay: ({ caid }) => id !== 'B' || caid !== '2',
          load({ caid }) {
            steps.push(`load ${id} ${caid}`);
            return load[id] ? load[id](caid) : `${id} is here`;
          },
          follows: 'tiles changed',
        });
        return shown === undefined ? null : <p>{`${shown}`}</p>;
      },
  );

addManifests({
  tiles: {
    A: tile(tileOf('A'), { title: 'Title of A', on: ['TILES', 'FAR_TILE'], at: 1 }),
    B: tile(tileOf('B'), { title: '', on: ['TILES'], at: 2 }),
    PLAIN: tile(
      lazyScreen(async () => () => <p>PLAIN is here</p>),
      { title: '', on: ['TILES'] },
    ),
    FAR: tile(
      lazyScreen(async () => () => <p>FAR is here</p>),
      { title: '', on: ['FAR_TILE'] },
    ),
    HOSTED: tile(
      lazyHostedComponent(async () => () => null),
      { title: '', on: ['HOSTED_TILE'] },
    ),
    OWN: tile(
      lazyScreen(
        async () =>
          function OwnTile() {
            const dashboard = useCustomDashboard()!;
            const lifecycle = { id: 'OWN', load: () => steps.push('load OWN'), unload: () => steps.push('unload OWN') };
            useController(() => ({ connect: () => dashboard.attachTileController({}, lifecycle) }));
            return <p>OWN is here</p>;
          },
      ),
      { title: '', on: ['OWN_TILE'] },
    ),
    RARE: tile(tileOf('RARE'), { title: '', on: ['RARE_TILE'], at: 1, mayBeEmpty: true }),
    USUAL: tile(tileOf('USUAL'), { title: '', on: ['RARE_TILE'], at: 2 }),
    LATER: tile(tileOf('LATER'), { title: '', on: ['CHOSEN'], for: { apps: ['NOBODYS', 'SECOND'] } }),
    SOONER: tile(tileOf('SOONER'), { title: '', on: ['CHOSEN'], for: { apps: ['FIRST'], products: ['HR', 'PAYROLL'] } }),
    NOT_BOUGHT: tile(tileOf('NOT_BOUGHT'), { title: '', on: ['CHOSEN'], for: { products: ['HR'] } }),
    NOT_OFFERED: tile(tileOf('NOT_OFFERED'), { title: '', on: ['CHOSEN'], for: { apps: ['NOBODYS'] } }),
  },
});

const company = (caid: string) =>
  new ClientSelectionItem({
    displayId: caid,
    displayName: caid,
    configurations: [],
    securityRoles: [],
    clientPlatforms: [{ platform: 'QEL-SSO', caid, clientId: caid }],
    products: { PAYROLL: [] },
  });
const place = (id: string) => document.querySelector<HTMLElement>(`[grid-item-id=${id}]`)!;
/** Returns the visible text of an element. */
const read = (element: HTMLElement) =>
  [...element.querySelectorAll('p, h2')]
    .filter((one) => one.checkVisibility())
    .map((one) => one.textContent)
    .join();
const shows = (id: string) => read(place(id));

async function draw(id: string) {
  onEvent('VANDREL_TILE_LOAD_COMPLETED', loaded);
  const root = createRoot(document.body.appendChild(document.createElement('div')));
  const drawFor = async (caid: string) => {
    const clients = [company(caid)];
    await inject(GlobalStateService).setState({ clients });
    root.render(
      <PlaceContext value={{ id, company: clients[0] }}>
        <TileHost empty={<p>Nothing here</p>} />
      </PlaceContext>,
    );
    await expect.poll(() => document.querySelector('.qel-tiles')).not.toBeNull();
  };
  await drawFor('1');
  return { drawFor, unmount: () => root.unmount() };
}

beforeEach(() => {
  load = {};
  steps = [];
  loaded.mockClear();
});

test('tiles load side by side; one that fails does so alone, says which it is, and loads at the next try', async () => {
  const slow = promiseWithResolvers<string>();
  load = { A: () => Promise.reject(new Error('500')), B: () => slow.promise };
  const { unmount } = await draw('TILES');
  await expect.poll(() => shows('PLAIN')).toBe('PLAIN is here');
  await expect.poll(() => shows('A')).toContain('Title of A');
  expect(steps).toEqual(['load A 1', 'load B 1']);
  expect(shows('B')).toBe('');
  expect(place('B').ariaBusy).toBe('true');
  expect(loaded.mock.calls).toHaveLength(0);
  slow.resolve('B has come');
  await expect.poll(() => loaded).toHaveBeenCalledOnce();
  expect(shows('B')).toBe('B has come');
  load = {};
  place('A').querySelector<HTMLElement>('zrt-button')!.click();
  await expect.poll(() => shows('A')).toBe('A is here');
  unmount();
});

test.each([403, 404])('a tile that is closed to the user, or has no service, is not there, and has not failed: %i', async (status) => {
  load = { A: () => Promise.reject(Object.assign(new RestOperationError('Closed'), { causedBy: { status } })) };
  const { unmount } = await draw('TILES');
  await expect.poll(() => loaded).toHaveBeenCalledOnce();
  expect(place('A').hidden).toBe(true);
  expect(shows('B')).toBe('B is here');
  unmount();
});

test('no tile changes its place because another one turns out to have nothing to show', async () => {
  // The format that an older version of the portal may have saved.
  inject(LocalStorage).set('emptyTiles.RARE_TILE.1', {});
  const slow = promiseWithResolvers<undefined>();
  load = { RARE: () => slow.promise };
  const { unmount } = await draw('RARE_TILE');
  await expect.poll(() => place('USUAL').textContent).toBe('USUAL is here');
  const canBeSeen = () => place('USUAL').checkVisibility({ visibilityProperty: true });
  expect(canBeSeen()).toBe(false);
  slow.resolve(undefined);
  await expect.poll(canBeSeen).toBe(true);
  expect(place('RARE').hidden).toBe(true);
  unmount();

  // The next time, the tile has no place until it has content, and the other tiles don't wait for it.
  const next = promiseWithResolvers<string>();
  load = { RARE: () => next.promise };
  const { unmount: leave } = await draw('RARE_TILE');
  await expect.poll(() => place('USUAL').checkVisibility({ visibilityProperty: true })).toBe(true);
  expect(place('RARE').hidden).toBe(true);
  next.resolve('Something new');
  await expect.poll(() => shows('RARE')).toBe('Something new');
  leave();
});

test('another company: what was there goes at once, each tile loads anew, and one may have nothing for it', async () => {
  const late = promiseWithResolvers<string>();
  load = { A: (caid) => (caid === '1' ? late.promise : 'A of the second') };
  const { drawFor, unmount } = await draw('TILES');
  await expect.poll(() => shows('B')).toBe('B is here');
  steps = [];
  await drawFor('2');
  await expect.poll(() => loaded).toHaveBeenCalledOnce();
  late.resolve('A of the first');
  await late.promise;
  expect(steps).toEqual(['load A 2']);
  expect(shows('A')).toBe('A of the second');
  expect(place('B').hidden).toBe(true);
  expect(place('PLAIN').hidden).toBe(false);
  await drawFor('1');
  await expect.poll(() => shows('B')).toBe('B is here');
  unmount();
});

test('a change: the latest answer counts, also when the first is still out, and what was there stays when there is none', async () => {
  const answers: ReturnType<typeof promiseWithResolvers<string>>[] = [];
  load = {
    A() {
      answers.push(promiseWithResolvers());
      return answers.at(-1)!.promise;
    },
  };
  const change = () => {
    tellChange('tiles changed');
  };
  const { unmount } = await draw('TILES');
  await expect.poll(() => answers).toHaveLength(1);
  change();
  await expect.poll(() => answers).toHaveLength(2);
  answers[0]!.resolve('before the change');
  await expect.poll(() => shows('B')).toBe('B is here');
  expect(place('A').ariaBusy).toBe('true');
  answers[1]!.resolve('after the change');
  await expect.poll(() => shows('A')).toBe('after the change');
  change();
  answers[2]!.reject(new Error('500'));
  await answers[2]!.promise.catch(() => undefined);
  expect(shows('A')).toBe('after the change');
  unmount();
});

test('only tiles that can concern the user are there, in the order of their applications', async () => {
  const offered = [
    { id: 'SECOND', displaySequence: 20 },
    { id: 'FIRST', displaySequence: 10 },
  ] as ApplicationInfo[];
  const definition: Partial<StateDefinition> = {
    key: 'app',
    promise: Promise.resolve(),
    // The applications are only known for the company that is being selected.
    available: ({ clients }) => (clients.length > 0 ? offered : []),
    validator: () => true,
    isEqual: () => true,
    shouldExecuteHandlers: () => false,
  };
  inject(GlobalStateService).registerStateDefinition(definition as StateDefinition);
  const { unmount } = await draw('CHOSEN');
  expect([...document.querySelectorAll('.qel-tile')].map((one) => one.getAttribute('grid-item-id'))).toEqual(['SOONER', 'LATER']);
  unmount();
});

test('what nobody can see is not loaded yet', async () => {
  const far = Object.assign(document.createElement('style'), { textContent: '[grid-item-id=FAR] { margin-top: 3000px }' });
  document.body.append(far);
  const { unmount } = await draw('FAR_TILE');
  await expect.poll(() => loaded).toHaveBeenCalledOnce();
  expect(shows('FAR')).toBe('');
  place('FAR').scrollIntoView();
  await expect.poll(() => shows('FAR')).toBe('FAR is here');
  await expect.poll(() => loaded).toHaveBeenCalledTimes(2);
  unmount();
});

test('a tile with a lifecycle of its own is told when to load, and when it goes', async () => {
  const { unmount } = await draw('OWN_TILE');
  await expect.poll(() => shows('OWN')).toBe('OWN is here');
  unmount();
  expect(steps).toEqual(['load OWN', 'unload OWN']);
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
  const { unmount } = await draw('HOSTED_TILE');
  await expect.poll(() => read(document.body)).toBe('Nothing here');
  expect(given).toHaveBeenCalledExactlyOnceWith('1');
  document.removeEventListener('lazyload', answer);
  unmount();
});
