import './time-import.css';
import { error, ignore, rethrow } from '@vandrel/core/errors';
import { type GlobalState, workingCompany } from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import { bilingual, LocaleService, translator } from '@vandrel/framework/locale';
import type { ImportContext, ImportHost } from '@vandrel/payroll/launch';
import { quon } from '@vandrel/quon/quon';
import { withLazyloadBoundary } from '@vandrel/quon/view/lazyload-boundary';
import type { ReactNode } from 'react';
import { type ImportProps, unsavedHoursExtent } from './import-controller';
import { ImportView } from './import-view';
import type { Key } from './texts/en';

const textOf = translator<Key>();

/** These texts are separate, as the dashboard doesn't need them. */
const texts = bilingual({ en: () => import('./texts/en'), es: () => import('./texts/es') });

/** `host` is the payroll that embeds the import, and that the user returns to. */
async function propsOf(
  state: GlobalState,
  context: ImportContext | undefined,
  host: ImportHost,
): Promise<ImportProps> {
  await inject(LocaleService).ready([texts]);
  const client = workingCompany(state);
  if (!client) throw error('There is no company to import hours for.');
  const { launchSource, hasMinutesTimePreference } = context ?? {};
  return { ...host, client, caid: client.caid, launchSource, hasMinutesTimePreference };
}

async function onDirtyPrompt() {
  const unsaved = await unsavedHoursExtent();
  if (unsaved === 'none') return;
  const { launchDirtyPrompt, SYSTEM_DIALOG_RESULTS } = quon.api.dialogs;
  const prefix = 'timeImport.dirtyPrompt';
  const question =
    unsaved === 'all'
      ? { title: textOf(`${prefix}.title`), body: textOf(`${prefix}.body`) }
      : { title: textOf(`${prefix}.someTitle`), body: textOf(`${prefix}.someBody`) };
  const answer = await launchDirtyPrompt(question);
  if (answer === SYSTEM_DIALOG_RESULTS.primary)
    throw error('User chose to stay in Intelligent Time Tracking', ignore());
}

const Frame = ({ children }: { children?: ReactNode }) => (
  <div className="time-import">{children}</div>
);

/** Imports hours from a file instead of typing them. The payroll embeds it. */
export const IntelligentTimeTrackingStandalone = withLazyloadBoundary(ImportView, {
  Frame,
  mapLoadToProps: propsOf,
  onError: rethrow({ component: 'IntelligentTimeTrackingStandalone' }),
  onDirtyPrompt,
});
