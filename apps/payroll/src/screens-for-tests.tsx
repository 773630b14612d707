import '@vandrel/zarnet/styles/base.css';
import { inject } from '@vandrel/framework/injector';
import { DrawerArea } from '@vandrel/framework/kit/drawer-area';
import { addManifests } from '@vandrel/framework/manifests';
import { PlaceContext, placeOf } from '@vandrel/framework/place';
import type { ReactNode } from 'react';
import { createRoot } from 'react-dom/client';
import { onTestFinished } from 'vitest';
import { manifest } from './manifest';
import { loadTexts } from './payroll-for-tests';
import { CheckUtility } from './services/check-utility';
import { PayrollDrawerHelper } from './services/payroll-drawer-helper';

/** A screen of a payroll that `openPayroll` has opened, with the guard of its unsaved checks. */
export async function showScreen(screen: ReactNode): Promise<void> {
  await loadTexts();
  const root = createRoot(document.body.appendChild(document.createElement('main')));
  const end = inject(CheckUtility).connect();
  onTestFinished(() => {
    end();
    root.unmount();
  });
  root.render(<PlaceContext value={placeOf('PAYROLL_HTML')}>{screen}</PlaceContext>);
}

/** The drawers of a payroll that `openPayroll` has opened, without the screen below them. */
export function showDrawers(): PayrollDrawerHelper {
  addManifests(manifest);
  const root = createRoot(document.body.appendChild(document.createElement('main')));
  onTestFinished(() => root.unmount());
  root.render(<DrawerArea />);
  return inject(PayrollDrawerHelper);
}
