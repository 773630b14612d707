import { promiseWithResolvers } from '@vandrel/core/promise-with-resolvers';
import { createRoot } from 'react-dom/client';
import { beforeEach, expect, test, vi } from 'vitest';
import { useController } from '../controller/controller';
import { namedError, RestOperationError } from '../errors/errors';
import { onEvent, tellChange } from '../eventing/eventing';
import {
  type ApplicationInfo,
  ClientSelectionItem,
  GlobalStateService,
  type StateKeyDefinition,
} from '../global-state/global-state';
import { inject } from '../injector/injector';
import { LocalStorage } from '../local-storage/local-storage';
import { addManifests, lazyHostedComponent, lazyScreen, tile } from '../manifests/manifests';
import { PlaceContext } from '../place/place';
import { useCustomDashboard, useTile } from '../tile/tile';
import { DashboardTiles } from './dashboard-tiles';

/**
 * The responses of the tiles when they are loaded, by tile id. By default, the response is the id
 * itself.
 */
let responses: Record<string, (caid: string) => unknown>;
let tileCalls: string[];
const allTilesLoaded = vi.fn();

const tileOf = (id: string) =>
  lazyScreen(
    async () =>
      function SomeTile() {
        const value = useTile({
          canDisplay: ({ caid }) => id !== 'B' || caid !== '2',
          load({ caid }) {
            tileCalls.push(`load ${id} ${caid}`);
            return responses[id] ? responses[id](caid) : `${id} is here`;
          },
          follows: 'tiles changed',
        });
        return value === undefined ? null : <p>{`${value}`}</p>;
      },
  );

addManifests({
  tiles: {
    A: tile(tileOf('A'), { title: 'Title of A', pages: ['TILES', 'FAR_TILE'], position: 1 }),
    B: tile(tileOf('B'), { title: '', pages: ['TILES'], position: 2 }),
    PLAIN: tile(
      lazyScreen(async () => () => <p>PLAIN is here</p>),
      { title: '', pages: ['TILES'] },
    ),
    FAR: tile(
      lazyScreen(async () => () => <p>FAR is here</p>),
      { title: '', pages: ['FAR_TILE'] },
    ),
    HOSTED: tile(
      lazyHostedComponent(async () => () => null),
      { title: '', pages: ['HOSTED_TILE'] },
    ),
    OWN: tile(
      lazyScreen(
        async () =>
          function OwnTile() {
            const dashboard = useCustomDashboard()!;
            const lifecycle = {
              id: 'OWN',
              load: () => tileCalls.push('load OWN'),
              unload: () => tileCalls.push('unload OWN'),
            };
            useController(() => ({ connect: () => dashboard.attachTileController({}, lifecycle) }));
            return <p>OWN is here</p>;
          },
      ),
      { title: '', pages: ['OWN_TILE'] },
    ),
    RARE: tile(tileOf('RARE'), { title: '', pages: ['RARE_TILE'], position: 1, mayBeEmpty: true }),
    USUAL: tile(tileOf('USUAL'), { title: '', pages: ['RARE_TILE'], position: 2 }),
    LATER: tile(tileOf('LATER'), {
      title: '',
      pages: ['CHOSEN'],
      requires: { apps: ['NOBODYS', 'SECOND'] },
    }),
    SOONER: tile(tileOf('SOONER'), {
      title: '',
      pages: ['CHOSEN'],
      requires: { apps: ['FIRST'], products: ['HR', 'PAYROLL'] },
    }),
    NOT_BOUGHT: tile(tileOf('NOT_BOUGHT'), {
      title: '',
      pages: ['CHOSEN'],
      requires: { products: ['HR'] },
    }),
    NOT_OFFERED: tile(tileOf('NOT_OFFERED'), {
      title: '',
      pages: ['CHOSEN'],
      requires: { apps: ['NOBODYS'] },
    }),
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
const tileElement = (id: string) => document.querySelector<HTMLElement>(`[grid-item-id=${id}]`)!;
/** Returns the visible text of an element. */
const visibleText = (element: HTMLElement) =>
  [...element.querySelectorAll('p, h2')]
    .filter((one) => one.checkVisibility())
    .map((one) => one.textContent)
    .join();
const tileText = (id: string) => visibleText(tileElement(id));

async function drawDashboard(id: string) {
  onEvent('VANDREL_TILE_LOAD_COMPLETED', allTilesLoaded);
  const root = createRoot(document.body.appendChild(document.createElement('div')));
  const drawFor = async (caid: string) => {
    const clients = [company(caid)];
    await inject(GlobalStateService).setState({ clients });
    root.render(
      <PlaceContext value={{ id, company: clients[0] }}>
        <DashboardTiles empty={<p>Nothing here</p>} />
      </PlaceContext>,
    );
    await expect.poll(() => document.querySelector('.qel-tiles')).not.toBeNull();
  };
  await drawFor('1');
  return { drawFor, unmount: () => root.unmount() };
}

beforeEach(() => {
  responses = {};
  tileCalls = [];
  allTilesLoaded.mockClear();
});

test('Tiles load in parallel, and a tile that fails shows its title and can be retried', async () => {
  const slow = promiseWithResolvers<string>();
  responses = { A: () => Promise.reject(new Error('500')), B: () => slow.promise };
  const { unmount } = await drawDashboard('TILES');
  await expect.poll(() => tileText('PLAIN')).toBe('PLAIN is here');
  await expect.poll(() => tileText('A')).toContain('Title of A');
  expect(tileCalls).toEqual(['load A 1', 'load B 1']);
  expect(tileText('B')).toBe('');
  expect(tileElement('B').ariaBusy).toBe('true');
  expect(allTilesLoaded.mock.calls).toHaveLength(0);
  slow.resolve('B has come');
  await expect.poll(() => allTilesLoaded).toHaveBeenCalledOnce();
  expect(tileText('B')).toBe('B has come');
  responses = {};
  tileElement('A').querySelector<HTMLElement>('zrt-button')!.click();
  await expect.poll(() => tileText('A')).toBe('A is here');
  unmount();
});

test.each([403, 404])(
  'A tile that the user can’t access or that has no service is hidden without an error: %i',
  async (status) => {
    responses = {
      A: () =>
        Promise.reject(Object.assign(new RestOperationError('Closed'), { causedBy: { status } })),
    };
    const { unmount } = await drawDashboard('TILES');
    await expect.poll(() => allTilesLoaded).toHaveBeenCalledOnce();
    expect(tileElement('A').hidden).toBe(true);
    expect(tileText('B')).toBe('B is here');
    unmount();
  },
);

test('Tiles don’t move when another tile turns out to be empty', async () => {
  // The format that an older version of the portal may have saved.
  inject(LocalStorage).set('emptyTiles.RARE_TILE.1', {});
  const slow = promiseWithResolvers<undefined>();
  responses = { RARE: () => slow.promise };
  const { unmount } = await drawDashboard('RARE_TILE');
  await expect.poll(() => tileElement('USUAL').textContent).toBe('USUAL is here');
  const canBeSeen = () => tileElement('USUAL').checkVisibility({ visibilityProperty: true });
  expect(canBeSeen()).toBe(false);
  slow.resolve(undefined);
  await expect.poll(canBeSeen).toBe(true);
  expect(tileElement('RARE').hidden).toBe(true);
  unmount();

  // The next time, the tile has no place until it has content, and the other tiles don't wait for
  // it.
  const next = promiseWithResolvers<string>();
  responses = { RARE: () => next.promise };
  const { unmount: leave } = await drawDashboard('RARE_TILE');
  await expect
    .poll(() => tileElement('USUAL').checkVisibility({ visibilityProperty: true }))
    .toBe(true);
  expect(tileElement('RARE').hidden).toBe(true);
  next.resolve('Something new');
  await expect.poll(() => tileText('RARE')).toBe('Something new');
  leave();
});

test('Switching to another company reloads the tiles and ignores late responses for the previous one', async () => {
  const late = promiseWithResolvers<string>();
  responses = { A: (caid) => (caid === '1' ? late.promise : 'A of the second') };
  const { drawFor, unmount } = await drawDashboard('TILES');
  await expect.poll(() => tileText('B')).toBe('B is here');
  tileCalls = [];
  await drawFor('2');
  await expect.poll(() => allTilesLoaded).toHaveBeenCalledOnce();
  late.resolve('A of the first');
  await late.promise;
  expect(tileCalls).toEqual(['load A 2']);
  expect(tileText('A')).toBe('A of the second');
  expect(tileElement('B').hidden).toBe(true);
  expect(tileElement('PLAIN').hidden).toBe(false);
  await drawFor('1');
  await expect.poll(() => tileText('B')).toBe('B is here');
  unmount();
});

test('After a change, a tile shows only the latest response, and keeps its content if reloading fails', async () => {
  const answers: ReturnType<typeof promiseWithResolvers<string>>[] = [];
  responses = {
    A() {
      answers.push(promiseWithResolvers());
      return answers.at(-1)!.promise;
    },
  };
  const change = () => {
    tellChange('tiles changed');
  };
  const { unmount } = await drawDashboard('TILES');
  await expect.poll(() => answers).toHaveLength(1);
  change();
  await expect.poll(() => answers).toHaveLength(2);
  answers[0]!.resolve('before the change');
  await expect.poll(() => tileText('B')).toBe('B is here');
  expect(tileElement('A').ariaBusy).toBe('true');
  answers[1]!.resolve('after the change');
  await expect.poll(() => tileText('A')).toBe('after the change');
  change();
  answers[2]!.reject(new Error('500'));
  await answers[2]!.promise.catch(() => undefined);
  expect(tileText('A')).toBe('after the change');
  unmount();
});

test('The dashboard shows only tiles for the available apps and products, in the order of the apps', async () => {
  const offered = [
    { id: 'SECOND', displaySequence: 20 },
    { id: 'FIRST', displaySequence: 10 },
  ] as ApplicationInfo[];
  const definition: Partial<StateKeyDefinition> = {
    key: 'app',
    promise: Promise.resolve(),
    // The applications are only known for the company that is being selected.
    available: ({ clients }) => (clients.length > 0 ? offered : []),
    validator: () => true,
    isEqual: () => true,
    shouldExecuteHandlers: () => false,
  };
  inject(GlobalStateService).registerStateKeyDefinition(definition as StateKeyDefinition);
  const { unmount } = await drawDashboard('CHOSEN');
  expect(
    [...document.querySelectorAll('.qel-tile')].map((one) => one.getAttribute('grid-item-id')),
  ).toEqual(['SOONER', 'LATER']);
  unmount();
});

test('A tile loads only when the user scrolls it into view', async () => {
  const far = Object.assign(document.createElement('style'), {
    textContent: '[grid-item-id=FAR] { margin-top: 3000px }',
  });
  document.body.append(far);
  const { unmount } = await drawDashboard('FAR_TILE');
  await expect.poll(() => allTilesLoaded).toHaveBeenCalledOnce();
  expect(tileText('FAR')).toBe('');
  tileElement('FAR').scrollIntoView();
  await expect.poll(() => tileText('FAR')).toBe('FAR is here');
  await expect.poll(() => allTilesLoaded).toHaveBeenCalledTimes(2);
  unmount();
});

test('A tile with its own lifecycle is told to load when it appears and to unload when it is removed', async () => {
  const { unmount } = await drawDashboard('OWN_TILE');
  await expect.poll(() => tileText('OWN')).toBe('OWN is here');
  unmount();
  expect(tileCalls).toEqual(['load OWN', 'unload OWN']);
});

test('If the only tile is a hosted component with nothing to show, the dashboard says that it is empty', async () => {
  const receiveWorker = vi.fn();
  const answer = (event: Event) => {
    event.preventDefault();
    const element = Object.assign(document.createElement('div'), {
      load: async (state: { clients: ClientSelectionItem[] }) => {
        receiveWorker(state.clients[0]?.caid);
        throw namedError('NotEligible', 'Nothing for this user', { severity: 'NONE' });
      },
    });
    (event as CustomEvent).detail.resolve(element);
  };
  document.addEventListener('lazyload', answer);
  const { unmount } = await drawDashboard('HOSTED_TILE');
  await expect.poll(() => visibleText(document.body)).toBe('Nothing here');
  expect(receiveWorker).toHaveBeenCalledExactlyOnceWith('1');
  document.removeEventListener('lazyload', answer);
  unmount();
});
