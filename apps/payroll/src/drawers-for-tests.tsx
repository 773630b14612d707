import '@vandrel/zarnet/styles/base.css';
import { inject } from '@vandrel/framework/injector';
import { DrawerArea } from '@vandrel/framework/kit/drawer-area';
import { addManifests } from '@vandrel/framework/manifests';
import { createRoot } from 'react-dom/client';
import { onTestFinished } from 'vitest';
import { manifest } from './manifest';
import { PayrollDrawerHelper } from './services/payroll-drawer-helper';

/** The drawers of a payroll that `openPayroll` has opened, without the screen below them. */
export function showDrawers(): PayrollDrawerHelper {
  addManifests(manifest);
  const root = createRoot(document.body.appendChild(document.createElement('main')));
  onTestFinished(() => root.unmount());
  root.render(<DrawerArea />);
  return inject(PayrollDrawerHelper);
}
