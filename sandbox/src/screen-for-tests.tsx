import { draw } from '@vandrel/framework/fixtures';
import { GlobalStateService } from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import { DrawerArea } from '@vandrel/framework/kit/drawer-area';
import { type AppManifest, addManifests, findScreen } from '@vandrel/framework/manifests';
import { PlaceContext, placeOf } from '@vandrel/framework/place';
import { SubappManager } from '@vandrel/framework/subapps';
import { type HostedElement, hostComponent } from '@vandrel/quon/answer-lazyload';
import { flushSync } from 'react-dom';
import { onTestFailed, onTestFinished } from 'vitest';
import { signInToSandbox } from './for-tests';

export { button, menuitem } from '@vandrel/framework/fixtures';

/**
 * Opens an application with its drawers until the test ends. The sample services answer its
 * requests:
 *
 *     const { conditions } = await openApplication(manifest, 'GOALS');
 *     await button('Add a goal').click();
 *
 * `context` is what another application passes when it opens this one. The buttons of a dialog
 * aren't inside its role, so search for them in the whole page: `button('Delete').last()`.
 */
export async function openApplication(
  manifest: AppManifest,
  id: string,
  username = 'admin',
  { caid, context }: { caid?: string; context?: object } = {},
) {
  const visitor = signInToSandbox(username);
  addManifests(manifest);
  const { clients } = visitor.user;
  const client = clients.find((one) => one.caid === caid) ?? clients[0]!;
  const globalState = inject(GlobalStateService);
  const stateBefore = globalState.getState();
  await globalState.setState({ app: id, clients: [client] });
  const Application = await findScreen('applications', id)!.load();
  flushSync(() =>
    draw(
      <PlaceContext value={placeOf(id)}>
        <Application />
        <DrawerArea />
      </PlaceContext>,
    ),
  );
  // The stage does the same when an application is shown.
  const subapps = inject(SubappManager);
  await subapps.find(id)?.load({ current: stateBefore, proposed: globalState.getState() }, context);
  // True if the application hasn't registered itself. This is fine for a part of an application,
  // which isn't loaded by the stage.
  const isUnregistered = subapps.isAwaited(id);
  onTestFailed(() => {
    if (isUnregistered)
      console.error(
        `${id} has not registered, so that it was never loaded, and the portal would wait for it: see useSubappRegistration().`,
      );
  });
  return visitor;
}

/**
 * Loads a micro-application as another page would, until the test ends: `await (await
 * hosted('PolicyCoverageStandalone')).load({ state: 'Ohio' })`.
 */
export async function openHostedComponent(
  id: string,
  kind: 'applications' | 'components' | 'tiles' = 'components',
): Promise<HostedElement> {
  const component = await findScreen(kind, id)!.load();
  const element = document.body.appendChild(hostComponent(component, id));
  onTestFinished(async () => {
    await element.unload();
    element.remove();
  });
  return element;
}
