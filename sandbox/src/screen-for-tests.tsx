import '@vandrel/zarnet/styles/base.css';
import { GlobalStateService } from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import { DrawerArea } from '@vandrel/framework/kit/drawer-area';
import { type AppManifest, addManifests, findScreen } from '@vandrel/framework/manifests';
import { PlaceContext, placeOf } from '@vandrel/framework/place';
import { createRoot } from 'react-dom/client';
import { onTestFinished } from 'vitest';
import { signIn } from './for-tests';

/**
 * An application as its user finds it, over the sample services and with its drawers, until the test ends:
 *
 *     const { conditions } = await openApplication(manifest, 'GOALS');
 *     await page.getByRole('button', { name: 'Add a goal' }).click();
 */
export async function openApplication(manifest: AppManifest, id: string, username = 'admin', caid?: string) {
  const visitor = signIn(username);
  addManifests(manifest);
  const { clients } = visitor.user;
  await inject(GlobalStateService).setState({ app: id, clients: [clients.find((client) => client.caid === caid) ?? clients[0]!] });
  const Application = await findScreen('applications', id)!.load();
  const root = createRoot(document.body.appendChild(document.createElement('main')));
  onTestFinished(() => root.unmount());
  root.render(
    <PlaceContext value={placeOf(id)}>
      <Application />
      <DrawerArea />
    </PlaceContext>,
  );
  return visitor;
}
