import { observer } from 'mobx-react-lite';
import { createRoot } from 'react-dom/client';
import { onTestFinished, vi } from 'vitest';
import { useController } from '../controller/controller';
import { FormManager } from '../forms/forms';
import { type ApplicationInfo, GlobalStateService } from '../global-state/global-state';
import { inject, provide } from '../injector/injector';
import { DrawerArea } from '../kit/drawer-area';
import { QelForm } from '../kit/form';
import { addManifests, type LazyScreen, lazyScreen } from '../manifests/manifests';
import { askBeforeStateChanges, type DrawerLifecycle, DrawerManager, useDrawer } from './drawers';

interface Drawers {
  /** Additional lifecycle steps for a drawer, by its id. */
  steps?: Record<string, Partial<DrawerLifecycle>>;
  /** Delays loading the code of a drawer until this resolves, by the drawer's id. */
  code?: Record<string, () => unknown>;
  /** Additional drawers by id. */
  screens?: Record<string, LazyScreen>;
  /** Shows the question about unsaved changes on the page. Otherwise `user.leaves` answers it. */
  asksOnPage?: boolean;
}

/**
 * For tests: draws a page with the drawers "a" to "d". Each has a form, asks about its unsaved
 * changes, and logs what happens to it.
 */
export async function drawTestDrawers({
  steps = {},
  code = {},
  screens = {},
  asksOnPage,
}: Drawers = {}) {
  const log: string[] = [];
  const user = { leaves: true };
  const ask = vi.fn(async () => {
    log.push(user.leaves ? 'leave' : 'stay');
    return user.leaves;
  });
  const forms = new FormManager(asksOnPage ? undefined : ask);
  provide(FormManager, forms);
  const drawers = inject(DrawerManager);

  class Controller {
    constructor(private readonly id: string) {}
    connect() {
      const { id } = this;
      void drawers.registerDrawer(this, {
        id,
        navigateCheck: () => forms.dirtyPrompt(`form of ${id}`),
        unload: () => void log.push(`${id} unloaded`),
        ...steps[id],
      });
    }
  }
  function View() {
    const { id } = useDrawer()!;
    useController(() => new Controller(id));
    return (
      <>
        <h2>Drawer {id}</h2>
        <QelForm id={`form of ${id}`}>
          <input name="note" aria-label={`Note ${id}`} />
        </QelForm>
        {/* `QelLoad` renders such an element around its content. */}
        <div tabIndex={-1}>
          <button type="button">Next of {id}</button>
        </div>
      </>
    );
  }
  const screen = (id: string) =>
    lazyScreen(async () => {
      await code[id]?.();
      return View;
    });
  addManifests({
    drawers: { a: screen('a'), b: screen('b'), c: screen('c'), d: screen('d'), ...screens },
  });

  const globalState = inject(GlobalStateService);
  const app = (id: string): ApplicationInfo => ({
    id,
    name: id,
    launchType: 'COMPONENT',
    availableDevices: ['all'],
  });
  await globalState.setState({ app: app('HOME') });
  askBeforeStateChanges();

  // Errors that a boundary catches are shown on the page, so the console doesn't need to repeat
  // them.
  const root = createRoot(document.body.appendChild(document.createElement('div')), {
    onCaughtError: () => undefined,
  });
  const Frame = observer(() => (
    <>
      <main inert={drawers.isOpen}>
        <button type="button">Opener</button>
      </main>
      <DrawerArea />
    </>
  ));
  root.render(<Frame />);
  onTestFinished(() => root.unmount());
  await vi.waitFor(() => {
    if (!document.querySelector('.qel-drawers')) throw new Error('No area yet.');
  });
  /** Opens the drawers one above the other, each with unsaved changes. */
  const stack = async (...ids: string[]) => {
    for (const id of ids) {
      await drawers.pushDrawer(id, 'appDrawer');
      forms.setDirty(`form of ${id}`);
    }
    log.length = 0;
    ask.mockClear();
  };
  const open = () => drawers.stacks.appDrawer.map(({ id }) => id).join('');
  return { drawers, forms, globalState, app, log, user, ask, stack, open, root };
}
