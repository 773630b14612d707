import { openDrawer } from '@vandrel/framework/drawers';
import { isAppAvailable } from '@vandrel/framework/global-state';
import { QelButton } from '@vandrel/framework/kit/button';
import { findScreen, useManifestUpdates } from '@vandrel/framework/manifests';
import type { PersonKey } from '@vandrel/people/person';

const drawer = 'vandrel.app.docmanagement.drawers.peopleDocumentsListDrawer';

export function DocumentsButton({
  person: { ssoCaid, clientId, weid, workerId },
}: {
  person: PersonKey;
}) {
  useManifestUpdates();
  if (!findScreen('drawers', drawer) || !isAppAvailable('COMPANY_DOCS')) return null;
  return (
    <QelButton
      kind="tertiary"
      text="people.documents"
      onClick={() => openDrawer(drawer, { ssoCaid, clientId, weid, workerId })}
    />
  );
}
