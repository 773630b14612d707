import { openDrawer } from '@vandrel/framework/drawers';
import { isOffered } from '@vandrel/framework/global-state';
import { QelButton } from '@vandrel/framework/kit/button';
import { findScreen, useManifests } from '@vandrel/framework/manifests';
import type { PersonKey } from '@vandrel/people/person';

const drawer = 'vandrel.app.docmanagement.drawers.peopleDocumentsListDrawer';

/** The way to somebody's documents, for those who look after the company's. */
export function DocumentsButton({ person: { ssoCaid, clientId, weid, workerId } }: { person: PersonKey }) {
  useManifests();
  if (!findScreen('drawers', drawer) || !isOffered('COMPANY_DOCS')) return null;
  return <QelButton kind="tertiary" text="people.documents" onClick={() => openDrawer(drawer, { ssoCaid, clientId, weid, workerId })} />;
}
