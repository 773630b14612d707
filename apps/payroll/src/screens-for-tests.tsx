import { draw } from '@vandrel/framework/fixtures';
import { inject } from '@vandrel/framework/injector';
import { DrawerArea } from '@vandrel/framework/kit/drawer-area';
import { addManifests } from '@vandrel/framework/manifests';
import { PlaceContext, placeOf } from '@vandrel/framework/place';
import type { ReactNode } from 'react';
import { onTestFinished } from 'vitest';
import { manifest } from './manifest';
import { loadTexts } from './payroll-for-tests';
import { CheckUtility } from './services/check-utility';
import { PayrollDrawerHelper } from './services/payroll-drawer-helper';

/**
 * Renders a screen of a payroll opened with `openPayroll`. It asks about unsaved checks, like the
 * real page.
 */
export async function showScreen(screen: ReactNode): Promise<void> {
  await loadTexts();
  draw(<PlaceContext value={placeOf('PAYROLL_HTML')}>{screen}</PlaceContext>);
  onTestFinished(inject(CheckUtility).connect());
}

/** Renders the drawers of a payroll opened with `openPayroll`, without a screen below them. */
export function showDrawers(): PayrollDrawerHelper {
  addManifests(manifest);
  draw(<DrawerArea />);
  return inject(PayrollDrawerHelper);
}
